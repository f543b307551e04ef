// Walks through the whole game from each given save, trying every kind of button, and takes a picture of each screen,
// page and window that it has not seen before. It prints the taps that lead to each, and what a proofreader would mark.
// It can also tap each button twice, to find what the second half of a double tap takes unseen.
#include <algorithm>
#include <array>
#include <cstdio>
#include <deque>
#include <filesystem>
#include <map>
#include <optional>
#include <regex>
#include <set>
#include <span>

#include "engine/dialog.h"
#include "engine/log.h"
#include "proofreader.h"
#include "records/save_record.h"
#include "scratch_folder.h"
#include "start/player.h"
#include "start/program.h"
#include "tutorials/scripts.h"

namespace mirewell {
namespace {

namespace fs = std::filesystem;

constexpr const char* usage =
    R"(album [--most PICTURES] [--twice] PICTURE_FOLDER SAVE_FOLDER "2026-03-31 08:00" [SAVE_FOLDER CLOCK ...]
  Takes a picture of every screen that the saves can reach at these times.
  --twice  also taps each button twice, and fails when the second tap takes or gives something that was not in sight for
           the first
)";

// A way through the game: buttons to tap, and now and then a wait for a fight or a show to end.
using Way = std::vector<std::string>;
const std::string waitForEnd = "…";
constexpr double afterTap = 2.0, longestWait = 240, betweenTaps = 0.15;
constexpr size_t longestWay = 14, rowsOfAKind = 3, tapsToPressOn = 40;
constexpr int pictureWidth = 360;
// Records of switches and choices, which a second tap turns back. All others hold what a player owns.
constexpr std::array choices{"DungeonAttackData", "LimitationData", "OthersData", "MenuData"};
constexpr float smallestPage = 0.2f * screenWidth * screenHeight;

std::string kindOf(const std::string& button) { return button.substr(0, button.find('#')); }

// The named things that fill a good part of the screen, each by its place in the tree.
void collectPages(const Object& object, const std::string& around, std::set<std::string>& pages) {
  if (!object.shown() || object.get<Pager>()) return;
  const bool page = !object.id().empty() && !object.children().empty() && object.box.w * object.box.h >= smallestPage;
  const std::string place = page ? around + "/" + object.id() : around;
  if (page) pages.insert(place);
  for (const auto& child : object.children()) collectPages(*child, place, pages);
}

// The words and pictures of an object, without its numbers: the next level of the same thing looks the same.
void collectLooks(const Object& object, std::string& looks) {
  if (!object.shown()) return;
  if (const auto* text = object.get<Text>()) looks += text->text() + ' ';
  if (const auto* picture = object.get<Picture>()) looks += picture->name() + ' ';
  for (const auto& child : object.children()) collectLooks(*child, looks);
}

// What a player sees where their finger is: the button, with the row of a list that it stands in.
std::string looksAt(World& world, Vec at) {
  const Touchable* touched = world.touchAt(at);
  if (!touched) return "nothing";
  const Object* seen = &touched->object();
  for (const Object* row = seen; row->parent() && !row->floats; row = row->parent()) {
    if (row->parent()->get<Rows>()) seen = row;
  }
  std::string looks;
  collectLooks(*seen, looks);
  static const std::regex number("[0-9][0-9.,]*(万|億|兆)?|\n");
  return std::regex_replace(looks, number, "");
}

class Album {
 public:
  Album(fs::path pictures, int64_t most, bool twice) : pictures_(std::move(pictures)), most_(most), twice_(twice) {}
  bool foundUnseen() const { return foundUnseen_; }

  // The shortest ways first.
  void fill(fs::path save, Moment clock) {
    save_ = std::move(save);
    clock_ = clock;
    tried_.clear();
    fs::create_directories(pictures_);
    for (ways_ = {{}}; !ways_.empty() && kept_ < most_; ways_.pop_front()) {
      try {
        visit(ways_.front());
      } catch (const NotPossible&) {
        // Chance has taken the button away.
      }
    }
  }

 private:
  // Each way is walked in a fresh copy of the save, so that none depends on what another has spent.
  struct Walk {
    Walk(const Album& album, std::span<const std::string> way) {
      fs::copy(album.save_, copy.path(), fs::copy_options::recursive);
      game.emplace(Options{.saveFolder = copy.path(), .seed = 1, .clock = album.clock_}, Game::Mode::Driven);
      game->open();
      passAllTutorials();  // each would stand before its screen; the menu's replays show them
      game->world().advance(afterTap);
      for (const std::string& step : way) take(step, game->world());
    }
    const ScratchFolder copy;
    std::optional<Game> game;
  };

  void visit(const Way& way) {
    if (twice_ && !way.empty() && way.back() != waitForEnd) tapTwice(way);
    Walk walk(*this, way);
    Game& game = *walk.game;
    const bool newPage = !std::ranges::includes(seen_, pagesOf(game.world()));
    if (newPage) keep(way, game);
    for (const std::string& remark : Proofreader::remarksOn(game)) {
      if (remarks_.insert(remark).second) std::printf("    %s:%s\n", remark.c_str(), spelt(way).c_str());
    }
    if (way.size() < longestWay) branch(way, game.world(), newPage);
    if (newPage) pressOn(way, game);
  }

  void tapTwice(const Way& way) {
    std::map<std::string, std::string> records[2];
    std::string looks[2];
    for (const size_t taps : {1, 2}) {
      Walk walk(*this, std::span(way).first(way.size() - 1));
      World& world = walk.game->world();
      const Vec at = Player(world).place(way.back());
      world.lookAround();
      for (size_t tap = 0; tap < taps; ++tap) {
        looks[tap] = looksAt(world, at);
        world.press(at);
        world.release(at);
        world.advance(betweenTaps);
      }
      world.advance(afterTap - static_cast<double>(taps) * betweenTaps);
      for (const auto& record : SaveRecords::current()) {
        if (std::ranges::count(choices, record->name()) == 0) records[taps - 1][record->name()] = record->ExportJson();
      }
    }
    if (looks[0] == looks[1] || records[0] == records[1]) return;
    foundUnseen_ = true;
    std::printf("    UNSEEN \"%s\" then \"%s\" changes", looks[0].c_str(), looks[1].c_str());
    for (const auto& [name, text] : records[0]) {
      if (records[1][name] != text) std::printf(" %s", name.c_str());
    }
    std::printf(":%s\n", spelt(way).c_str());
  }

  // Some pages come only after the same kind of button was tapped many times, as on a journey.
  void pressOn(Way way, Game& game) {
    for (size_t taps = 0; taps < tapsToPressOn; ++taps) {
      const auto before = pagesOf(game.world());
      take(way.emplace_back(firstStep(game.world())), game.world());
      const auto pages = pagesOf(game.world());
      // A page may have been there all along, under another: then its buttons tell that it is new.
      const std::string next = firstStep(game.world());
      const bool uncovered = pages != before && next != waitForEnd && !tried_.contains(kindOf(next));
      if (!uncovered && std::ranges::includes(seen_, pages)) continue;
      keep(way, game);
      branch(way, game.world(), true);
    }
  }

  static std::string firstStep(World& world) {
    const auto buttons = Player(world).tappable();
    return buttons.empty() ? waitForEnd : buttons.front().substr(0, buttons.front().find(": "));
  }

  static void take(const std::string& step, World& world) {
    if (step != waitForEnd) Player(world).tap(step);
    if (step == waitForEnd || step == "tapToStart") {
      const auto before = pagesOf(world);
      for (int waited = 0; waited < longestWait && pagesOf(world) == before; ++waited) world.advance(1);
    }
    world.advance(afterTap);
  }

  static std::set<std::string> pagesOf(World& world) {
    std::set<std::string> pages;
    world.layOut();
    collectPages(world.root(), "", pages);
    return pages;
  }

  void keep(const Way& way, Game& game) {
    seen_.merge(pagesOf(game.world()));
    const std::string number = std::to_string(1000 + ++kept_).substr(1);
    takePicture(game.world(), game.artwork(), pictures_ / (number + ".png"), pictureWidth, pictureWidth * 16 / 9);
    std::printf("%s:%s\n", number.c_str(), spelt(way).c_str());
  }

  // All modes ask in the same window, so its "yes" is another button after each question.
  void branch(const Way& way, World& world, bool newPage) {
    const auto goOn = [&](const std::string& step) { ways_.emplace_back(way).push_back(step); };
    for (std::string button : Player(world).tappable()) {
      button.erase(button.find(": "));
      auto& tried = tried_[button == "questionYes" ? kindOf(way.back()) + "?" : kindOf(button)];
      if (tried.size() < rowsOfAKind && tried.insert(button).second) goOn(button);
    }
    if (newPage && !way.empty()) goOn(waitForEnd);
  }

  static std::string spelt(const Way& way) {
    std::string words;
    for (const std::string& step : way) words += " " + step;
    return words;
  }

  const fs::path pictures_;
  const int64_t most_;
  const bool twice_;
  bool foundUnseen_ = false;
  fs::path save_;
  Moment clock_{};
  std::deque<Way> ways_;
  std::map<std::string, std::set<std::string>> tried_;
  std::set<std::string> seen_, remarks_;
  int kept_ = 0;
};

int run(const Words& words) {
  auto word = words.begin();
  int64_t most = 999;
  bool twice = false;
  for (; word != words.end() && word->starts_with("--"); ++word) {
    if (*word == "--most") {
      most = numberIn(valueOf(word, words), 1, most);
    } else if (*word == "--twice") {
      twice = true;
    } else {
      throw Misuse("unknown option " + *word);
    }
  }
  const auto left = words.end() - word;
  if (left < 3 || left % 2 == 0) throw Misuse("too few words");
  setLogEcho(false);
  Album album(*word, most, twice);
  for (++word; word != words.end(); word += 2) {
    Moment clock{};
    if (!parseLocal(word[1], clock)) throw Misuse(word[1] + " is no time");
    album.fill(word[0], clock);
  }
  return album.foundUnseen() ? 1 : 0;
}

}  // namespace
}  // namespace mirewell

int main(int count, char** words) { return mirewell::runProgram(count, words, mirewell::usage, mirewell::run); }
