// Plays at random, to find what nobody thought of: taps what was tapped least, goes away, loses the connection, and
// ends the game without warning. Fails on a crash, a dead end, a fault of a scene, paid money that does not add up, or
// a save that does not come back as it was.
//   random_play [SEED] [MOVES] [new|rich] [FOLDER for a picture of each screen that it meets]
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <mutex>
#include <regex>

#include "backend/backend_store.h"
#include "backend/settings.h"
#include "economy/purse.h"
#include "engine/log.h"
#include "proofreader.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"
#include "records/shop_data.h"
#include "scratch_folder.h"
#include "start/game.h"
#include "start/player.h"
#include "tutorials/scripts.h"

namespace mirewell {
namespace {

constexpr int longestSilence = 900;  // seconds in which nothing can be tapped

class RandomPlayer {
 public:
  RandomPlayer(uint64_t seed, bool rich, std::string pictures)
      : chance_(seed), rich_(rich), pictures_(std::move(pictures)) {
    setLogEcho(false);
    setLogHook([this](LogLevel level, const std::string& line) {
      if (level == LogLevel::Error) note(line);
    });
    start();
  }
  ~RandomPlayer() {
    game_.reset();
    setLogHook(nullptr);
  }

  void move() {
    const int roll = chance_.between(1, 1000);
    if (roll <= 2 || world().quitting()) return start();
    if (roll <= 3) return sleepOnIt();
    if (roll <= 6) return goAway();
    if (roll <= 12) return troubleTheBackEnd();
    if (roll <= 30) return world().key(World::Key::Back);
    if (roll <= 45) return world().advance(15);
    touchSomething();
  }

  // True when nothing was wrong.
  bool report() {
    for (const auto& [line, count] : errors_) std::printf("%5d × %s\n", count, line.c_str());
    std::printf("%zu different things tapped in %.1f hours of play, %d faults\n", taps_.size(), played_ / 3600,
                faults_);
    return faults_ == 0;
  }

 private:
  World& world() { return game_->world(); }
  BackendStore backEnd() const { return BackendStore(backendFolder(folder_.path())); }

  template <class List>
  const typename List::value_type& anyOf(const List& list) {
    return *chance_.among(list);
  }

  void start() {
    open();
    if (rich_) makeRich();
    if (!saved<ShopData>().gs2AccountUserID.empty() && chance_.between(0, 1)) {
      backEnd().fillWallet("RainbowCrystal", saved<ShopData>().gs2AccountUserID, 0, {.paid = 150});
    }
  }

  void open() {
    if (game_) {
      now_ = world().clock.now();
      played_ += world().clock.realSeconds();
    }
    game_.reset();
    game_.emplace(Options{.saveFolder = folder_.path(), .seed = chance_.between(0, 1 << 30), .clock = now_},
                  Game::Mode::Driven);
    game_->open();
  }

  static std::map<std::string, std::string> records() {
    std::map<std::string, std::string> texts;
    for (const auto& record : SaveRecords::current()) texts[record->name()] = record->ExportJson();
    return texts;
  }

  // Nothing that honest play has written may need a repair at the next start.
  void sleepOnIt() {
    if (world().scene() != "MainScene") return;
    saveSoon();
    world().close();
    const auto before = records();
    open();
    for (const auto& [name, now] : records()) {
      const std::string& was = before.at(name);
      const auto place = static_cast<size_t>(std::ranges::mismatch(was, now).in1 - was.begin());
      if (now != was) fault(name + " came back changed, from " + was.substr(std::max<size_t>(place, 50) - 50, 60));
    }
  }

  void makeRich() {
    passAllTutorials();
    saved<DungeonAttackData>().highest_Reached_Floor = lastDungeonFloor;
    for (CharacterModel& character : saved<CharacterData>().CharacterDatas)
      character.is_Character_Get |= character.number % 5 != 0;
    for (const CurrencyRow& row : currencyTable()) {
      const bool plenty =
          row.currency == Currency::Gold || row.currency == Currency::Exp || row.currency == Currency::Stone;
      if (row.currency != Currency::MaxStamina) purse().earn(row.currency, plenty ? 2'000'000'000 : 20'000);
    }
  }

  void goAway() {
    world().toBackground();
    world().toFront(anyOf(std::array{5, 600, 4000, 90'000}));
  }

  void troubleTheBackEnd() {
    constexpr std::array operations{"connect",  "signIn",      "withdraw",      "readWallet",   "upload",
                                    "download", "readMessage", "deleteMessage", "listMessages", "returnUndelivered"};
    backEnd().failNext(anyOf(operations), anyOf(std::array{Trouble::Offline, Trouble::Refused, Trouble::Expired}));
  }

  void touchSomething() {
    std::vector<std::string> targets = Player(world()).tappable();
    for (int waited = 0; targets.empty() && !world().quitting(); targets = Player(world()).tappable()) {
      if (++waited > longestSilence) return deadEnd();
      world().advance(1);
    }
    if (targets.empty()) return;
    for (std::string& target : targets) target.erase(target.find(": "));
    const auto kind = [](const std::string& target) { return target.substr(0, target.find('#')); };
    const std::string* chosen = nullptr;
    for (int look = 0; look < 4; ++look) {
      const std::string& target = anyOf(targets);
      if (!chosen || taps_[kind(target)] < taps_[kind(*chosen)]) chosen = &target;
    }
    const bool first = taps_[kind(*chosen)]++ == 0;
    last_ = *chosen;
    try {
      chance_.between(1, 20) == 1 ? Player(world()).hold(last_, 1.3) : Player(world()).tap(last_);
      if (!first && chance_.between(1, 8) == 1) Player(world()).tap(last_);
    } catch (const NotPossible&) {
      // The second tap found its button gone.
    }
    world().advance(first ? 1.5 : chance_.between(0, 3) * 0.2);
    if (first && !pictures_.empty())
      takePicture(world(), game_->artwork(), pictures_ + "/" + kind(last_) + ".png", 405, 720);
    if (first || chance_.between(1, 10) == 1) {
      for (const std::string& remark : Proofreader::remarksOn(*game_)) note(remark);
    }
    checkBooks();
  }

  // What the game believes to be bought is never more than the back end holds.
  void checkBooks() {
    if (world().scene() != "MainScene" || world().tasks.busy() || chance_.between(1, 20) > 1) return;
    const int paid = backEnd().readWallet("RainbowCrystal", saved<ShopData>().gs2AccountUserID, 0).paid;
    if (saved<CurrencyExpData>().paid_RainbowCrystal > paid) fault("more paid crystals than were bought");
    for (const CurrencyRow& row : currencyTable()) {
      if (purse().balance(row.currency) < 0) fault(std::string(row.key) + " is below 0");
    }
  }

  void deadEnd() {
    fault("nothing can be tapped");
    if (!pictures_.empty()) takePicture(world(), game_->artwork(), pictures_ + "/dead_end.png", 405, 720);
    start();
  }

  void fault(const std::string& what) {
    ++faults_;
    ++errors_["FAULT after " + last_ + ": " + what];
  }

  void note(const std::string& line) {
    const std::lock_guard guard(lock_);
    if (line.find("[ACTION]") != std::string::npos || line.find("was told to fail") != std::string::npos) return;
    static const std::regex changing("[0-9a-f-]{36}|[0-9]+"),
        broken("エラー詳細|エラーが発生：|finds no|nothing offers|is called");
    const std::string plain = std::regex_replace(line, changing, "N");
    std::regex_search(line, broken) ? fault(plain) : void(++errors_[plain]);
  }

  Random chance_;
  bool rich_;
  std::string pictures_, last_;
  ScratchFolder folder_;
  Moment now_ = 1768478400LL * msPerSecond;
  double played_ = 0;
  std::optional<Game> game_;
  std::map<std::string, int> taps_, errors_;
  std::mutex lock_;
  int faults_ = 0;
};

}  // namespace
}  // namespace mirewell

int main(int count, char** words) {
  const auto word = [&](int place, const char* otherwise) {
    return std::string(place < count ? words[place] : otherwise);
  };
  mirewell::RandomPlayer player(std::stoull(word(1, "1")), word(3, "rich") == "rich", word(4, ""));
  for (int moves = std::stoi(word(2, "5000")); moves > 0; --moves) player.move();
  return player.report() ? 0 : 1;
}
