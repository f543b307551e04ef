// Shows each tutorial when its time has come, one after the other, and again when the menu asks for it.
#include <algorithm>
#include <deque>
#include <optional>

#include "engine/world.h"
#include "records/others_data.h"
#include "records/party_member.h"
#include "tutorials/scripts.h"

namespace mirewell {
namespace {

constexpr const char* giftCue = "gift";

bool windowIsOpen(const Object& within) {
  const auto inChild = [](const auto& child) { return windowIsOpen(*child); };
  return within.shown() && (within.floats || std::ranges::any_of(within.children(), inChild));
}

// Which side of the party, with its dungeon, and of the well the player has turned to.
struct Sides {
  bool rearParty = false, rearWell = false;
};

// Gives the sides as they were.
Sides turnTo(Sides sides) {
  return {std::exchange(saved<PartyMember>().is_RearPartyOpened, sides.rearParty),
          std::exchange(saved<OthersData>().is_RearMirewellOpened, sides.rearWell)};
}

// Offers the `start` and the `replay` of every script as operations.
class TutorialDirector : public Component {
 public:
  const Actions& actions() const override {
    static const Actions all = [] {
      Actions list;
      for (const TutorialScript& script : tutorialScripts()) {
        list.push_back({script.start, [&](Component& self) { static_cast<TutorialDirector&>(self).offer(script); }});
        if (script.replay.empty()) continue;
        list.push_back({script.replay, [&](Component& self) { static_cast<TutorialDirector&>(self).replay(script); }});
      }
      return list;
    }();
    return all;
  }

  void start() override {
    world().listen(*this, {.quit = [this] { turnBack(); }});
    for (const TutorialScript& script : tutorialScripts()) {
      if (script.screen.empty()) continue;
      if (const Object* screen = world().find(script.screen)) watched_.push_back({&script, screen});
    }
  }

  // A tutorial waits until no window lies over its screen. One whose screen opens under the comic or another tutorial
  // is kept for the next time.
  void update() override {
    for (Watched& watched : watched_) {
      const bool wasOpen = std::exchange(watched.open, watched.screen->shown());
      if (watched.open != wasOpen) watched.waits = watched.open && isDue(*watched.script);
      if (!turns_.empty() || !saved<OthersData>().is_OpeningComicRead) watched.waits = false;
      if (!watched.waits || windowIsOpen(world().root())) continue;
      watched.waits = false;
      offer(*watched.script);
    }
  }

  void onDisable() override { turnBack(); }

 private:
  struct Turn {
    const TutorialScript* script;
    bool replay;
    const Object* over = nullptr;
  };
  struct Watched {
    const TutorialScript* script;
    const Object* screen;
    bool open = false, waits = false;
  };

  void offer(const TutorialScript& script) {
    if (!isDue(script)) return perform(script.releases);
    const Object* screen = script.screen.empty() ? nullptr : world().find(script.screen);
    if (turns_.empty() || !turns_.front().replay)
      enqueue({&script, false, screen && screen->shown() ? screen : nullptr});
  }

  void replay(const TutorialScript& script) { enqueue({&script, true}); }

  void enqueue(Turn turn) {
    if (std::ranges::count(turns_, turn.script, &Turn::script) > 0) return;
    turns_.push_back(turn);
    if (turns_.size() == 1) routine(playAll());
  }

  Task<> playAll() {
    co_await afterThis();  // the screen that asked finishes opening first
    for (; !turns_.empty(); turns_.pop_front()) {
      const auto [script, replay, over] = turns_.front();
      if (over && !over->shown()) continue;  // a quick second tap has closed it
      co_await logged(replay ? playAgain(*script) : playFirst(*script));
    }
  }

  Task<> playFirst(const TutorialScript& script) {
    Dialogue dialogue = dialogueOf(script);
    dialogue.closingCue = script.closingCue;
    dialogue.onCue = [&](const std::string& cue) { cue == giftCue ? handOver(script) : perform(cue); };
    co_await tell(std::move(dialogue));
    markRead(script);
    perform(script.releases);
  }

  Task<> playAgain(const TutorialScript& script) {
    if (script.frontSide) own_ = turnTo({});
    for (const std::string& operation : script.replayOpens) perform(operation);
    Dialogue dialogue = dialogueOf(script);
    dialogue.onCue = [&](const std::string& cue) {
      if (cue != giftCue) perform(cue);
    };
    co_await tell(std::move(dialogue));
    if (!script.replayOpens.empty()) perform("Open_MenuCanvas");
    turnBack();
  }

  void turnBack() {
    if (!own_) return;
    turnTo(*std::exchange(own_, std::nullopt));
    saveSoon();  // an autosave may have kept the front meanwhile
  }

  static Dialogue dialogueOf(const TutorialScript& script) {
    return {.lines = script.lines,
            .skippable = true,
            .overture = script.overture,
            .darkens = true,
            .guardsEveryLine = script.guardsEveryLine};
  }

  void handOver(const TutorialScript& script) {
    if (payGift(script)) world().sounds->play("SE_SellItem");
  }

  void perform(const std::string& operation) {
    if (operation.empty()) return;
    const size_t slash = operation.find('/');
    Object* target = slash == std::string::npos ? &object() : world().find(operation.substr(0, slash));
    if (!target) return world().report({"nothing offers the operation \"" + operation + "\""});
    target->act(operation.substr(slash + 1));
  }

  std::deque<Turn> turns_;  // the first one is being shown
  std::vector<Watched> watched_;
  std::optional<Sides> own_;  // the player's, while a replay shows the front
};
COMPONENT(TutorialDirector);

}  // namespace
}  // namespace mirewell
