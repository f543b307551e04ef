// Plays at random, to find what nobody thought of: taps what was tapped least, goes away, loses the connection, and
// kills the game. Fails on a crash, a hang, a dead end, a fault of a scene, paid money that does not add up, or a save
// that does not come back as it was. It can also start from a save that it has spoilt.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <regex>

#include "backend/backend_store.h"
#include "backend/cloud_save.h"
#include "backend/settings.h"
#include "backend/take_over.h"
#include "economy/purse.h"
#include "engine/json.h"
#include "engine/log.h"
#include "kill.h"
#include "proofreader.h"
#include "records/character_data.h"
#include "records/cloud_copy.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"
#include "records/others_data.h"
#include "records/party_member.h"
#include "records/player_data.h"
#include "records/shop_data.h"
#include "scratch_folder.h"
#include "spoiler.h"
#include "start/game.h"
#include "start/player.h"
#include "start/program.h"
#include "tutorials/scripts.h"

namespace mirewell {
namespace {

constexpr const char* usage = R"(random_play [--seed N] [--moves N] [--new] [--pictures FOLDER]
            [--from SAVE_FOLDER --clock "2026-06-13 23:00" [--spoil STARTS]]
  Taps at random while the back end fails and the game is killed, and reports what went wrong.
  --new       as a new player, not as one who has everything
  --pictures  takes one of each screen that it meets
  --from      plays on with a copy of these saves, at this time
  --spoil     starts so many times, each with the next seed and other fields spoilt: in the files for an odd seed, in a
              cloud copy that is taken over for an even one. Each start visits every mode, for 360 moves in all
)";

constexpr int longestSilence = 900;  // seconds in which nothing can be tapped
// Given to alarm(), which is set anew before each move. If it runs out, the signal ends the
// process.
constexpr int longestMove = 120;     // seconds of the machine's time, after which the game hangs
constexpr long mostMegabytes = 2000;

// The ways from the home screen into every mode. Chance alone would seldom find the far ones in a short life.
const std::vector<Words> tours{{"Open_Camp", "Button_OpenFoodProductionScreen"},
                               {"Open_Camp"},
                               {"artifactButton"},
                               {"artifactButton", "button_InversionMirewell"},
                               {"partyButton"},
                               {"partyButton", "Button_Open_Skill_Window"},
                               {"partyButton", "Button_OpenPotentialUnlockingScreen"},
                               {"partyButton", "Button_OpenEquipmentScreen"},
                               {"OpenModeSelectScreen", "ModeDetails"},
                               {"Open_TotalWarScreen"},
                               {"dungeonButton"},
                               {"changeDungeonButtonToRear", "rearDungeonButton"},
                               {"Open_Mission_Screen"},
                               {"button_OpenSkinGachaScreen"},
                               {"summonButton"},
                               {"shopButton"},
                               {"menuButton"},
                               {}};

// What the command line asks for. Zero moves mean that none were named, and read then fills in a
// default. A number of spoilt starts above zero makes run call startOften instead of liveOn.
struct Wish {
  uint64_t seed = 1;
  int moves = 0, spoiltStarts = 0;
  bool rich = true;
  std::string pictures, from;
  Moment clock = 1768478400LL * msPerSecond;
};

// How often each thing has happened.
struct Tally {
  struct Line {
    std::string what;
    int count = 0;
  };
  // Sorted by what. The lookup relies on this order and keeps it when it inserts, and a list that
  // was written as JSON comes back in the same order.
  std::vector<Line> lines;

  // A binary search finds the line or the place where it belongs. What was never counted is
  // entered there with 0, so even asking for a count adds a line.
  int& operator[](const std::string& what) {
    const auto place = std::ranges::lower_bound(lines, what, {}, &Line::what);
    return (place != lines.end() && place->what == what ? place : lines.insert(place, {what}))->count;
  }
};

// What the player remembers from one life of the game to the next.
struct Memory {
  // The moves are counted over all lives, and liveOn goes on until they reach the number wished
  // for.
  int moves = 0, faults = 0;
  Moment now = 0;
  double played = 0;
  Tally taps, errors, ends;
};

void fields(Fields& f, Tally::Line& line) {
  f("what", line.what);
  f("count", line.count);
}

// This list decides what outlives a kill, since the next life knows only what comes back as JSON.
// Without the moves, liveOn would never reach its end.
void fields(Fields& f, Memory& memory) {
  f("moves", memory.moves);
  f("faults", memory.faults);
  f("now", memory.now);
  f("played", memory.played);
  f("taps", memory.taps.lines);
  f("errors", memory.errors.lines);
  f("ends", memory.ends.lines);
}

// A limit on the address space would stop the address sanitizer, so this looks at the memory that is really used.
void watchMemory() {
  std::thread([] {
    // The second number in statm is the resident memory in pages. With pages of 4,096 bytes,
    // 512,000 of them make 2,000 megabytes and end the loop.
    for (long size = 0, used = 0; used * getpagesize() >> 20 < mostMegabytes;) {
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
      std::ifstream("/proc/self/statm") >> size >> used;
    }
    std::fputs("the game eats the memory\n", stderr);
    std::abort();
  }).detach();
}

// Plays from one start of the game to its kill.
class RandomPlayer {
 public:
  // The seed fills the upper half of the random seed and the moves so far the lower. Each life of
  // a run thus draws other numbers, yet the same seed repeats the whole run. The wish is kept by
  // reference and has to outlive the player.
  RandomPlayer(const Wish& wish, std::string saveFolder, Memory memory)
      : wish_(wish),
        saveFolder_(std::move(saveFolder)),
        memory_(std::move(memory)),
        chance_(wish.seed << 32 | static_cast<uint64_t>(memory_.moves)) {
    setLogEcho(false);
    // The hook holds a pointer to this player, which therefore has to live as long as anything can
    // still be logged.
    setLogHook([this](LogLevel level, const std::string& line) {
      if (level == LogLevel::Error) note(line);
    });
    alarm(longestMove);
    watchMemory();
  }

  // One life makes at least one move. After each, it ends with a chance of 1 in 500, or when the
  // moves are used up, nothing can be tapped any more, or the game quits. The memory it returns
  // carries the clock, so the next life goes on from that time.
  Memory play() {
    start();
    do {
      alarm(longestMove);
      move();
    } while (++memory_.moves < wish_.moves && !stuck_ && !world().quitting() && chance_.between(1, 500) > 1);
    rememberTheTime();
    return remembered();
  }

  // What is spoilt is written down first, since the game may not live to tell.
  Memory playSpoilt(const std::string& notes) {
    // The game is first opened with the saves as they are. Tutorials and terms are settled before
    // the records are exported, so that the spoilt copies already contain this.
    open();
    passAllTutorials();
    saved<OthersData>().is_AgreedTerms = true;
    const bool cloud = wish_.seed % 2 == 0;
    Spoiler spoiler(chance_);
    const auto writeDown = [&] { replaceFile(notes, spoiler.notes()); };
    const bool accepted = cloud ? takeOverSpoilt(spoiler, writeDown) : loadSpoilt(spoiler, writeDown);
    ++memory_.ends[std::string(cloud ? "cloud copies" : "saves") + (accepted ? " played" : " refused")];
    // The seed decides which way comes first, so starts with consecutive seeds begin in different
    // modes. A save that was refused is not played at all.
    for (size_t i = 0; accepted && !stuck_ && i < tours.size(); ++i) tour(tours[(i + wish_.seed) % tours.size()]);
    rememberTheTime();
    return remembered();
  }

 private:
  Memory remembered() {
    // note changes the errors under the same lock, so the copy cannot catch them half written.
    const std::lock_guard guard(lock_);
    return memory_;
  }

  // Without their backups, so that a record that cannot be mended is refused.
  bool loadSpoilt(Spoiler& spoiler, const std::function<void()>& writeDown) {
    std::vector<std::pair<RecordNames, std::string>> texts;
    // The texts are taken and spoilt while the game is still open. The files are written only
    // after it is closed and gone, so that nothing it saves on the way out can replace them.
    for (const auto& record : SaveRecords::current()) {
      texts.emplace_back(record->names(), spoiler.spoil(record->name(), record->ExportJson()));
    }
    writeDown();
    world().close();
    game_.reset();
    const SaveFiles files(saveFolder_);
    for (const auto& [names, text] : texts) {
      files.store(names.file, names.key, text);
      files.remove(std::string(names.file) + backupEnding);
    }
    open();
    world().advance(0.1);
    // A refusal is a good end as long as the title screen says so. Only a silent one is a fault.
    if (!PlayerDataManager::Instance().IsSaveCorruptionDetected()) return true;
    if (!Player(world()).shown("TitleSomeError")) fault("the save is refused without a word");
    return false;
  }

  bool takeOverSpoilt(Spoiler& spoiler, const std::function<void()>& writeDown) {
    const Account account{saved<ShopData>().gs2AccountUserID, saved<ShopData>().gs2AccountPass};
    // The spoilt copy is put under the player's own account, and the game then takes it over with
    // that account's name and password.
    backEnd().upload(automaticCopies.namespaceName, account.userId, automaticCopies.objectName,
                     spoiler.spoil("copy", CreateAllSaveDataInstance()));
    writeDown();
    // Kept to prove that a refused copy leaves every record exactly as it was.
    const auto before = records();
    Task<TakeOverResult> takeOver = Run_SaveDataDownload({account, std::nullopt});
    while (!takeOver.done()) world().step();
    const bool accepted = takeOver.take() == TakeOverResult::Done;
    if (!accepted && records() != before) fault("a copy that was refused has changed the game");
    return accepted;
  }

  // Each begins at the title, since a run or a battle that chance has begun need not end soon.
  void tour(const Words& way) {
    // What reopen returns is not compared here, unlike in sleepOnIt, since this only leads back to
    // the title.
    if (world().scene() != "TitleScene") reopen();
    passAllTutorials();
    saved<PartyMember>().is_RearPartyOpened = saved<OthersData>().is_RearMirewellOpened = false;  // as the ways expect
    world().openScene("MainScene");
    world().advance(1);
    for (const std::string& step : way) tapIfPossible(step);
    // The moves are shared out evenly: 360 over 18 ways give 20 to each. With fewer moves than
    // ways the share is 0, and only the ways themselves are walked.
    for (int left = wish_.moves / std::ssize(tours); left > 0 && !stuck_ && !world().quitting(); --left) {
      alarm(longestMove);
      chance_.between(1, 40) == 1 ? goAway() : touchSomething();
    }
  }

  void tapIfPossible(const std::string& target) {
    try {
      // last_ is set before the tap, so that a fault during the tap is reported with this target.
      Player(world()).tap(last_ = target);
    } catch (const NotPossible&) {
      // Counted but no fault, since a spoilt save may well have closed a mode.
      ++memory_.errors["the way was barred at " + target];
    }
    world().advance(1);
  }

  World& world() { return game_->world(); }
  BackendStore backEnd() const { return BackendStore(backendFolder(saveFolder_)); }

  void move() {
    // The limits have to ascend, since the first that fits decides. Of 1,000 moves, on average 1
    // reopens the game, 3 go away, 6 trouble the back end, 18 press Back, 15 wait, and the other
    // 957 tap something.
    const int roll = chance_.between(1, 1000);
    if (roll <= 1) return sleepOnIt();
    if (roll <= 4) return goAway();
    if (roll <= 10) return troubleTheBackEnd();
    if (roll <= 28) return world().key(World::Key::Back);
    if (roll <= 43) return world().advance(15);
    touchSomething();
  }

  // Returns a reference into the list, so a list made in the call may be used only within that
  // same expression.
  template <class List>
  const typename List::value_type& anyOf(const List& list) {
    return *chance_.among(list);
  }

  void start() {
    open();
    if (wish_.rich) makeRich();
    // Half of the starts with an account get paid crystals in the back end that the game has not
    // heard of yet.
    if (!saved<ShopData>().gs2AccountUserID.empty() && chance_.between(0, 1)) {
      backEnd().fillWallet("RainbowCrystal", saved<ShopData>().gs2AccountUserID, 0, {.paid = 150});
    }
  }

  void open() {
    // The game's seed is drawn from the player's own chance, so that the one seed of the run also
    // repeats what happens inside the game. emplace destroys the former game before it makes the
    // new one.
    game_.emplace(Options{.saveFolder = saveFolder_, .seed = chance_.between(0, 1 << 30), .clock = memory_.now},
                  Game::Mode::Driven);
    game_->open();
  }

  void rememberTheTime() {
    // To be called at most once for each world, or its seconds would be added to the hours played
    // a second time.
    memory_.now = world().clock.now();
    memory_.played += world().clock.realSeconds();
  }

  static std::map<std::string, std::string> records() {
    std::map<std::string, std::string> texts;
    for (const auto& record : SaveRecords::current()) texts[record->name()] = record->ExportJson();
    return texts;
  }

  // Gives the records as they were left.
  std::map<std::string, std::string> reopen() {
    // The records are read after closing, so that they include what closing itself changes, and
    // before opening, which loads them anew. The time is noted in between, or the new game would
    // start at an old clock.
    saveSoon();
    world().close();
    const auto left = records();
    rememberTheTime();
    open();
    return left;
  }

  // Nothing that honest play has written may need a repair at the next start.
  void sleepOnIt() {
    if (world().scene() != "MainScene") return;
    const auto before = reopen();
    for (const auto& [name, now] : records()) {
      const std::string& was = before.at(name);
      // The place of the first difference. The report shows up to 50 characters before it and 60
      // in all: a change at 200 shows 150 to 209, and one at 20 starts at the beginning.
      const auto place = static_cast<size_t>(std::ranges::mismatch(was, now).in1 - was.begin());
      if (now != was) fault(name + " came back changed, from " + was.substr(std::max<size_t>(place, 50) - 50, 60));
    }
  }

  void makeRich() {
    passAllTutorials();
    saved<DungeonAttackData>().highest_Reached_Floor = lastDungeonFloor;
    // Those whose number is a multiple of 5 are not given, so that there is still somebody to win.
    // Whoever has joined already stays.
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
    // A glance elsewhere, ten minutes, a little over an hour, and 25 hours, which is sure to cross
    // into another day.
    world().toFront(anyOf(std::array{5, 600, 4000, 90'000}));
  }

  void troubleTheBackEnd() {
    constexpr std::array operations{"connect",  "signIn",      "withdraw",      "readWallet",   "upload",
                                    "download", "readMessage", "deleteMessage", "listMessages", "returnUndelivered"};
    backEnd().failNext(anyOf(operations), anyOf(std::array{Trouble::Offline, Trouble::Refused, Trouble::Expired}));
  }

  void touchSomething() {
    std::vector<std::string> targets = Player(world()).tappable();
    // The screen is read again after each second, since a scene or an animation may bring the
    // buttons back. A game that is quitting need not offer any.
    for (int waited = 0; targets.empty() && !world().quitting(); targets = Player(world()).tappable()) {
      if (++waited > longestSilence) return deadEnd();
      world().advance(1);
    }
    if (targets.empty()) return;
    // Only the part before the colon is the name by which the button is tapped. stayInTheMode
    // needs it cut already, because its pattern has to match the whole name.
    for (std::string& target : targets) target.erase(target.find(": "));
    if (wish_.spoiltStarts > 0) stayInTheMode(targets);
    // Buttons that differ only after the # share one count, so "Item#1" and "Item#7" are both
    // "Item", and a long list does not look like many new things.
    const auto kind = [](const std::string& target) { return target.substr(0, target.find('#')); };
    const std::string* chosen = nullptr;
    // Of four random targets the one tapped least wins, and the earlier one on a tie. This leans
    // towards what is new without ruling out the rest.
    for (int look = 0; look < 4; ++look) {
      const std::string& target = anyOf(targets);
      if (!chosen || memory_.taps[kind(target)] < memory_.taps[kind(*chosen)]) chosen = &target;
    }
    // The count before this tap decides, so first is true only when nothing of this kind was
    // tapped in earlier lives either.
    const bool first = memory_.taps[kind(*chosen)]++ == 0;
    last_ = *chosen;
    try {
      chance_.between(1, 20) == 1 ? Player(world()).hold(last_, 1.3) : Player(world()).tap(last_);
      // A quick second tap finds what goes wrong when a button is pressed twice. It is left out
      // the first time, so that the picture shows what a single tap has opened.
      if (!first && chance_.between(1, 8) == 1) Player(world()).tap(last_);
    } catch (const NotPossible&) {
      // The second tap found its button gone.
    }
    // A new screen gets time to open before its picture is taken. Otherwise the wait is 0 to 0.6
    // seconds, so that taps also fall into the middle of a change.
    world().advance(first ? 1.5 : chance_.between(0, 3) * 0.2);
    if (first && !wish_.pictures.empty())
      takePicture(world(), game_->artwork(), wish_.pictures + "/" + kind(last_) + ".png", 405, 720);
    if (first || chance_.between(1, 10) == 1) {
      // note sorts these remarks by their words. A missing picture matches its pattern for faults,
      // while letters that are too small are only counted.
      for (const std::string& remark : Proofreader::remarksOn(*game_)) note(remark);
    }
    checkBooks();
  }

  static void stayInTheMode(Words& targets) {
    static const std::regex leaving(
        "(home|party|artifact|summon|shop|menu)Button|ReturnFromCamp|Button_CloseFoodProductionScreen");
    Words staying = targets;
    std::erase_if(staying, [](const std::string& target) { return std::regex_match(target, leaving); });
    // If every button leads out of the mode, all of them stay, so that this never causes a dead
    // end.
    if (!staying.empty()) targets = staying;
  }

  // What the game believes to be bought is never more than the back end holds.
  void checkBooks() {
    // Only at rest, since a purchase under way may have reached one side and not yet the other.
    // Fewer crystals in the game than in the back end are allowed, as a payment may still have to
    // be fetched.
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
    // Ends this life or the remaining tours, as more moves would only wait in vain again.
    stuck_ = true;
  }

  // The last target is part of the text, so the same fault after two different buttons gives two
  // lines. note calls this while it holds lock_, so it must not take the lock itself.
  void fault(const std::string& what) {
    ++memory_.faults;
    ++memory_.errors["FAULT after " + last_ + ": " + what];
  }

  void note(const std::string& line) {
    const std::lock_guard guard(lock_);
    if (line.find("[ACTION]") != std::string::npos || line.find("was told to fail") != std::string::npos) return;
    // Ids and numbers become N, so that lines which differ only in these are counted as one. The
    // second pattern marks the lines that are faults. It leaves out "no character ... is called",
    // which is only counted.
    static const std::regex changing("[0-9a-f-]{36}|[0-9]+"),
        broken("エラー詳細|エラーが発生：|finds no|nothing offers|no (?!character )[^:]*is called");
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
  // Declared last and so destroyed first, while the memory and the lock that the log hook uses are
  // still there.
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
    } else if (*word == "--from") {
      wish.from = valueOf(word, words);
      // A copied save is played as it is. Making it rich would hide what is in it.
      wish.rich = false;
    } else if (*word == "--clock") {
      if (!parseLocal(valueOf(word, words), wish.clock)) throw Misuse(*word + " is no time");
    } else if (*word == "--spoil") {
      wish.spoiltStarts = static_cast<int>(numberIn(valueOf(word, words), 1));
    } else {
      throw Misuse("unknown option " + *word);
    }
  }
  // Checked after the loop, so that the options may come in any order.
  if (wish.spoiltStarts > 0 && wish.from.empty()) throw Misuse("--spoil needs --from");
  if (wish.moves == 0) wish.moves = wish.spoiltStarts > 0 ? 360 : 5000;
  return wish;
}

void copySaves(const Wish& wish, const ScratchFolder& to) {
  if (!wish.from.empty()) std::filesystem::copy(wish.from, to.path(), std::filesystem::copy_options::recursive);
}

Memory liveOn(const Wish& wish) {
  // One folder for all lives, so that each goes on with the saves that the one before it left when
  // it was killed.
  const ScratchFolder saves;
  copySaves(wish, saves);
  Memory memory{.now = wish.clock};
  while (memory.moves < wish.moves) {
    std::optional<RandomPlayer> player;  // stands out here to be alive at the kill
    const std::string told = liveUntilKilled(
        [&](const LastWords& last) { last.tell(toJson(player.emplace(wish, saves.path(), memory).play())); });
    // Replaces the memory with what the life told at its end, and the next one starts from it. An
    // exception from a life is not caught here and ends the run, whereas startSpoilt counts it as
    // a fault.
    fromJson(told, memory);
  }
  return memory;
}

// A start knows nothing of those before it, so that its seed alone repeats it.
Memory startSpoilt(const Wish& wish) {
  const ScratchFolder saves;
  copySaves(wish, saves);
  const std::string notes = saves.path() + "/spoilt";
  // Created empty, so that there is a file to read even if the game dies before anything is
  // spoilt.
  replaceFile(notes, "");
  Memory memory{.now = wish.clock};
  try {
    std::optional<RandomPlayer> player;
    fromJson(liveUntilKilled([&](const LastWords& last) {
               last.tell(toJson(player.emplace(wish, saves.path(), memory).playSpoilt(notes)));
             }),
             memory);
  } catch (const std::exception& death) {
    // A start that died has told nothing, so the memory still holds its first values, and this
    // fault is all that is known of it.
    ++memory.faults;
    ++memory.errors[std::string("FAULT: ") + death.what()];
  }
  if (memory.faults == 0) return memory;
  // Gives the seed with a single start, which is enough to repeat this one without those before
  // it.
  std::printf("--seed %lu --spoil 1 fails with\n%s", wish.seed, readFile(notes).c_str());
  for (const auto& [line, count] : memory.errors.lines) {
    if (line.starts_with("FAULT")) std::printf("%s\n", line.c_str());
  }
  return memory;
}

// Takes its own copy of the wish, because it raises the seed from start to start.
Memory startOften(Wish wish) {
  Memory all;
  for (int start = 0; start < wish.spoiltStarts; ++start, ++wish.seed) {
    const Memory one = startSpoilt(wish);
    all.faults += one.faults;
    all.played += one.played;
    // Adds up the three tallies through pointers to members. The moves and the clock are not
    // summed, as run prints neither.
    for (const auto tally : {&Memory::taps, &Memory::errors, &Memory::ends}) {
      for (const auto& [what, count] : (one.*tally).lines) (all.*tally)[what] += count;
    }
  }
  return all;
}

int run(const Words& words) {
  const Wish wish = read(words);
  const Memory memory = wish.spoiltStarts > 0 ? startOften(wish) : liveOn(wish);
  for (const auto& [line, count] : memory.errors.lines) std::printf("%5d × %s\n", count, line.c_str());
  for (const auto& [end, count] : memory.ends.lines) std::printf("%d %s, ", count, end.c_str());
  std::printf("%zu different things tapped in %.1f hours of play, %d faults\n", memory.taps.lines.size(),
              memory.played / 3600, memory.faults);
  // Only faults make the program fail. Other lines from the log are printed but do not change the
  // result.
  return memory.faults == 0 ? 0 : 1;
}

}  // namespace
}  // namespace mirewell

int main(int count, char** words) { return mirewell::runProgram(count, words, mirewell::usage, mirewell::run); }
