// Plays at random, to find what nobody thought of: taps what was tapped least, goes away, loses the connection, and
// kills the game. Fails on a crash, a dead end, a fault of a scene, paid money that does not add up, or
// a save that does not come back as it was.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <mutex>
#include <regex>

#include "backend/backend_store.h"
#include "backend/settings.h"
#include "economy/purse.h"
#include "engine/json.h"
#include "engine/log.h"
#include "kill.h"
#include "proofreader.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"
#include "records/shop_data.h"
#include "scratch_folder.h"
#include "start/game.h"
#include "start/player.h"
#include "start/program.h"
#include "tutorials/scripts.h"

namespace mirewell {
namespace {

constexpr const char* usage = R"(random_play [--seed N] [--moves N] [--new] [--pictures FOLDER]
  Taps at random while the back end fails and the game is killed, and reports what went wrong.
  --new       as a new player, not as one who has everything
  --pictures  takes one of each screen that it meets
)";

constexpr int longestSilence = 900;  // seconds in which nothing can be tapped
constexpr int longestMove = 120;     // seconds of the machine's time, after which the game hangs

struct Wish {
  uint64_t seed = 1;
  int moves = 5000;
  bool rich = true;
  std::string pictures;
};

// How often each thing has happened.
struct Tally {
  struct Line {
    std::string what;
    int count = 0;
  };
  std::vector<Line> lines;

  int& operator[](const std::string& what) {
    const auto place = std::ranges::lower_bound(lines, what, {}, &Line::what);
    return (place != lines.end() && place->what == what ? place : lines.insert(place, {what}))->count;
  }
};

// What the player remembers from one life of the game to the next.
struct Memory {
  int moves = 0, faults = 0;
  Moment now = 1768478400LL * msPerSecond;
  double played = 0;
  Tally taps, errors;
};

void fields(Fields& f, Tally::Line& line) {
  f("what", line.what);
  f("count", line.count);
}

void fields(Fields& f, Memory& memory) {
  f("moves", memory.moves);
  f("faults", memory.faults);
  f("now", memory.now);
  f("played", memory.played);
  f("taps", memory.taps.lines);
  f("errors", memory.errors.lines);
}

// Plays from one start of the game to its kill.
class RandomPlayer {
 public:
  RandomPlayer(const Wish& wish, std::string saveFolder, Memory memory)
      : wish_(wish),
        saveFolder_(std::move(saveFolder)),
        memory_(std::move(memory)),
        chance_(wish.seed << 32 | static_cast<uint64_t>(memory_.moves)) {
    setLogEcho(false);
    setLogHook([this](LogLevel level, const std::string& line) {
      if (level == LogLevel::Error) note(line);
    });
  }

  Memory play() {
    alarm(longestMove);
    start();
    do {
      alarm(longestMove);
      move();
    } while (++memory_.moves < wish_.moves && !stuck_ && !world().quitting() && chance_.between(1, 500) > 1);
    rememberTheTime();
    const std::lock_guard guard(lock_);
    return memory_;
  }

 private:
  World& world() { return game_->world(); }
  BackendStore backEnd() const { return BackendStore(backendFolder(saveFolder_)); }

  void move() {
    const int roll = chance_.between(1, 1000);
    if (roll <= 1) return sleepOnIt();
    if (roll <= 4) return goAway();
    if (roll <= 10) return troubleTheBackEnd();
    if (roll <= 28) return world().key(World::Key::Back);
    if (roll <= 43) return world().advance(15);
    touchSomething();
  }

  template <class List>
  const typename List::value_type& anyOf(const List& list) {
    return *chance_.among(list);
  }

  void start() {
    open();
    if (wish_.rich) makeRich();
    if (!saved<ShopData>().gs2AccountUserID.empty() && chance_.between(0, 1)) {
      backEnd().fillWallet("RainbowCrystal", saved<ShopData>().gs2AccountUserID, 0, {.paid = 150});
    }
  }

  void open() {
    game_.emplace(Options{.saveFolder = saveFolder_, .seed = chance_.between(0, 1 << 30), .clock = memory_.now},
                  Game::Mode::Driven);
    game_->open();
  }

  void rememberTheTime() {
    memory_.now = world().clock.now();
    memory_.played += world().clock.realSeconds();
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
    rememberTheTime();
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
      if (!chosen || memory_.taps[kind(target)] < memory_.taps[kind(*chosen)]) chosen = &target;
    }
    const bool first = memory_.taps[kind(*chosen)]++ == 0;
    last_ = *chosen;
    try {
      chance_.between(1, 20) == 1 ? Player(world()).hold(last_, 1.3) : Player(world()).tap(last_);
      if (!first && chance_.between(1, 8) == 1) Player(world()).tap(last_);
    } catch (const NotPossible&) {
      // The second tap found its button gone.
    }
    world().advance(first ? 1.5 : chance_.between(0, 3) * 0.2);
    if (first && !wish_.pictures.empty())
      takePicture(world(), game_->artwork(), wish_.pictures + "/" + kind(last_) + ".png", 405, 720);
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
    if (!wish_.pictures.empty()) takePicture(world(), game_->artwork(), wish_.pictures + "/dead_end.png", 405, 720);
    stuck_ = true;
  }

  void fault(const std::string& what) {
    ++memory_.faults;
    ++memory_.errors["FAULT after " + last_ + ": " + what];
  }

  void note(const std::string& line) {
    const std::lock_guard guard(lock_);
    if (line.find("[ACTION]") != std::string::npos || line.find("was told to fail") != std::string::npos) return;
    static const std::regex changing("[0-9a-f-]{36}|[0-9]+"),
        broken("エラー詳細|エラーが発生：|finds no|nothing offers|is called");
    const std::string plain = std::regex_replace(line, changing, "N");
    std::regex_search(line, broken) ? fault(plain) : void(++memory_.errors[plain]);
  }

  const Wish& wish_;
  const std::string saveFolder_;
  Memory memory_;
  Random chance_;
  std::string last_;
  bool stuck_ = false;
  std::mutex lock_;
  std::optional<Game> game_;
};

Wish read(const Words& words) {
  Wish wish;
  for (auto word = words.begin(); word != words.end(); ++word) {
    if (*word == "--seed") {
      wish.seed = numberIn(valueOf(word, words), 0);
    } else if (*word == "--moves") {
      wish.moves = static_cast<int>(numberIn(valueOf(word, words), 1));
    } else if (*word == "--new") {
      wish.rich = false;
    } else if (*word == "--pictures") {
      wish.pictures = valueOf(word, words);
    } else {
      throw Misuse("unknown option " + *word);
    }
  }
  return wish;
}

int run(const Words& words) {
  const Wish wish = read(words);
  const ScratchFolder saves;
  Memory memory;
  while (memory.moves < wish.moves) {
    std::optional<RandomPlayer> player;  // stands out here to be alive at the kill
    const std::string told = liveUntilKilled(
        [&](const LastWords& last) { last.tell(toJson(player.emplace(wish, saves.path(), memory).play())); });
    fromJson(told, memory);
  }
  for (const auto& [line, count] : memory.errors.lines) std::printf("%5d × %s\n", count, line.c_str());
  std::printf("%zu different things tapped in %.1f hours of play, %d faults\n", memory.taps.lines.size(),
              memory.played / 3600, memory.faults);
  return memory.faults == 0 ? 0 : 1;
}

}  // namespace
}  // namespace mirewell

int main(int count, char** words) { return mirewell::runProgram(count, words, mirewell::usage, mirewell::run); }
