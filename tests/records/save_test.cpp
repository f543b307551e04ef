// Saves must outlive crashes, damaged files and disks that refuse to write.
#include <random>

#include "economy/notice.h"
#include "engine/scene_singleton.h"
#include "game_test.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/menu_data.h"
#include "records/player_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

namespace fs = std::filesystem;

using Save = GameTest;

// --- crashes ---------------------------------------------------------------------------------------------------------

// Puts the same number into many places of the smallest and the largest record.
void write(int64_t state) {
  CurrencyExpData& currency = saved<CurrencyExpData>();
  currency.freeGold = currency.totalExp = currency.evilDragonScale = state;
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) character.totalConsumeExp = state;
}

// Needs at least one character. The first one's number stands for the record once all the others
// are found to agree with it.
int64_t charactersState() {
  const auto& characters = saved<CharacterData>().CharacterDatas;
  const int64_t state = characters.front().totalConsumeExp;
  EXPECT_TRUE(std::ranges::all_of(characters, [&](const auto& c) { return c.totalConsumeExp == state; }));
  return state;
}

int64_t currencyState() {
  const CurrencyExpData& currency = saved<CurrencyExpData>();
  EXPECT_TRUE(currency.totalExp == currency.freeGold && currency.evilDragonScale == currency.freeGold);
  return currency.freeGold;
}

// Saves one state after the other as fast as it can, and gives the last that was said to be saved. The kill comes after
// the first save, at a share of the time that it took.
int64_t killWhileSaving(const SaveRecords& records, int64_t state, double share) {
  // The endless loop ends only with the kill, so it runs in a process of its own. What that
  // process told before its end comes back as text, one mark for each finished save.
  const std::string marks = liveUntilKilled([&](const LastWords& last) {
    // No game runs in here, so the loop brings its own clock and tasks and steps them by hand
    // until the save is through.
    Clock clock(0);
    Tasks tasks(clock);
    const double began = stopwatchSeconds();
    for (int64_t next = state + 1;; ++next) {
      write(next);
      saveSoon();
      while (records.saving()) {
        clock.step();
        tasks.step();
      }
      // Told only once the records have stopped saving. The count can therefore lag behind the
      // disk but never promise too much.
      last.tell("+");
      // Set once, after the first save. If that took 10 ms and the share is 0.3, the kill comes 3
      // ms later, in the midst of a following save.
      if (next == state + 1) last.killIn((stopwatchSeconds() - began) * share);
    }
  });
  // From state 40 with three marks, 43 was the last reported.
  return state + std::ssize(marks);
}

TEST_F(Save, OutlivesBeingKilledAtAnyMoment) {
  start();
  advance(1);
  close();
  // A fixed seed gives the same shares in each run, though the exact moment of a kill still
  // depends on the machine.
  std::minstd_rand random(1);
  std::uniform_real_distribution<double> share;
  int64_t reported = 0;
  int cutShort = 0;
  for (int round = 0; round < 200 && !HasFailure(); ++round) {
    // Counted before the records are opened, because finishing the last save may clear these files
    // away.
    for (const auto& file : fs::directory_iterator(saveFolder())) {
      const std::string name = file.path().filename();
      if (name.ends_with("Temp") || name.ends_with(unfinishedEnding)) ++cutShort;
    }
    SaveRecords records(saveFolder());
    // Has to come before loading: a save cut off between two records is completed or dropped here,
    // and only then do both belong together.
    records.finishLastSave();
    ASSERT_EQ(record<CharacterData>().load(), PlayerDataBase::Loaded::Yes);
    ASSERT_EQ(record<CurrencyExpData>().load(), PlayerDataBase::Loaded::Yes);
    const auto [older, newer] = std::minmax({charactersState(), currencyState()});
    EXPECT_EQ(older, newer) << "records that were saved together";
    EXPECT_GE(older, reported);
    // One more than reported is allowed, since the kill may fall between the end of a save and its
    // mark. With 43 reported, 43 and 44 are both right, 42 is a lost save and 45 can't be.
    EXPECT_LE(newer, reported + 1);
    reported = killWhileSaving(records, newer, share(random));
  }
  // Without this the test would also pass if each kill missed, and would prove nothing.
  EXPECT_GT(cutShort, 0) << "no kill came in the midst of a save";
}

// Whoever asked for a save may be gone before its turn comes, as a screen that is closed at once.
TEST_F(Save, IsFinishedWhenThePlayerQuitsRightAfter) {
  start();
  for (const int64_t gold : {1, 2, 3}) {
    saved<CurrencyExpData>().freeGold = gold;
    // The task is destroyed at the end of each pass, with nobody having waited for it. The save
    // has to go on without its caller, and the last of the three values has to win.
    const Task<bool> givenUp = save();
  }
  close();
  start();
  EXPECT_EQ(saved<CurrencyExpData>().freeGold, 3);
}

// --- damage ----------------------------------------------------------------------------------------------------------

enum class Damage { None, Cut, Flipped, Emptied, Deleted };
constexpr std::array allDamages{Damage::None, Damage::Cut, Damage::Flipped, Damage::Emptied, Damage::Deleted};

// Cut keeps two thirds, Flipped changes one bit in the middle and leaves the length alone. Flipped
// needs content that isn't empty. Deleted changes nothing here, as the caller has to remove the
// file.
std::string damaged(std::string content, Damage damage) {
  if (damage == Damage::Cut) content.resize(content.size() * 2 / 3);
  if (damage == Damage::Flipped) content[content.size() / 2] ^= 1;
  if (damage == Damage::Emptied) content.clear();
  return content;
}

class DamagedSave : public GameTest {
 protected:
  static constexpr const char* key = "CurrencyExpKey";
  const std::string file = "CurrencyExpSavePath";

  std::string goldJson(int64_t gold) { return "{\"currencyExp\":{\"freeGold\":" + std::to_string(gold) + "}}"; }
  std::string path(const std::string& name) { return saveFolder() + "/" + name; }

  // The contents of the record's files, as far as they are there.
  std::map<std::string, std::string> contents() {
    // A missing file has no entry, so a file that comes or goes makes two of these maps differ as
    // much as a changed one.
    std::map<std::string, std::string> all;
    for (const std::string& name : {file, file + "Temp", file + ".bac"}) {
      if (fs::exists(path(name))) all[name] = readFile(path(name));
    }
    return all;
  }
};

// Also a record that was saved before and has no file left stops the game.
// A crash left a newer temporary file beside the main one; then each of the three comes to harm.
TEST_F(DamagedSave, GivesTheBestCopyLeftOrStopsTheGame) {
  struct Copy {
    std::string name;
    int64_t gold;
  };
  // In the order in which they are to be preferred. The amounts differ, so the gold after a start
  // tells which copy was read.
  const std::array<Copy, 3> copies{{{file, 20}, {file + "Temp", 30}, {file + ".bac", 10}}};
  constexpr size_t kinds = allDamages.size();
  // Three copies with five damages each make 125 combinations, read as a number with three digits
  // in base 5. Combination 7 has the digits 2, 1 and 0: the main file is flipped, the temporary
  // one cut and the backup whole, so 10 is expected.
  for (size_t combination = 0; combination < kinds * kinds * kinds; ++combination) {
    const SaveFiles files(saveFolder());
    int64_t best = 0;
    size_t rest = combination;
    for (const auto& [name, gold] : copies) {
      const Damage damage = allDamages[rest % kinds];
      rest /= kinds;
      files.store(name, key, goldJson(gold));
      if (damage == Damage::Deleted) {
        files.remove(name);
      } else {
        replaceFile(path(name), damaged(readFile(path(name)), damage));
      }
      // The first whole copy counts, not the newest: a sound main file with 20 wins over the
      // temporary one with 30.
      if (damage == Damage::None && best == 0) best = gold;
    }
    SCOPED_TRACE(combination);
    const auto before = contents();
    start();
    EXPECT_EQ(shown("TitleSomeError"), best == 0);
    if (shown("TitleSomeError")) {
      tap("Button_CloseWindow");
      tap("tapToStart");
      EXPECT_TRUE(shown("TitleSomeError")) << "a tap shows the panel again";
      // Even a save that is asked for must write nothing while the game is stopped, or an empty
      // record would replace what could still be rescued.
      saveSoon();
      advance(1);
      EXPECT_EQ(contents(), before) << "nothing is overwritten";
    } else {
      EXPECT_EQ(saved<CurrencyExpData>().freeGold, best);
      advance(0.1);
      EXPECT_TRUE(files.hasKey(file, key)) << "the main file is whole again";
    }
    close();
    if (HasFailure()) break;
  }
}

// The first kill came before its save counted, the second after one of two records had been put in place.
TEST_F(DamagedSave, IsNotHalfASaveWhenTheCommitFileIsBroken) {
  const SaveFiles files(saveFolder());
  // An empty file, one that ends before its content is complete, and one whose first line is
  // misspelt.
  for (const char* broken : {"", "entry records 9 9\nCurr", "entry recordz 0 0\n\n"}) {
    start();
    close();
    // There is no commit file beside this temporary one, so the next start has to drop it. If it
    // stayed, the broken commit file further down could bring it back to life.
    files.store("MenuSavePathTemp", "MenuKey", R"({"menuData":{"SEVolume":1}})");
    start();
    close();
    // The state after the second kill: one record is already in its place, the other still has 20
    // in the main file and 30 in the temporary one. As the first can't be undone, the 30 has to
    // follow it.
    files.store(file, key, goldJson(20));
    files.store("OthersSavePath", "OthersKey", R"({"othersData":{"restoreCount":1}})");
    files.store(file + "Temp", key, goldJson(30));
    replaceFile(path("Commit"), broken);
    start();
    EXPECT_FALSE(shown("TitleSomeError"));
    EXPECT_EQ(saved<OthersData>().restoreCount, 1);
    EXPECT_EQ(saved<CurrencyExpData>().freeGold, 30);
    EXPECT_NE(saved<MenuData>().SEVolume, 1) << "what never counted does not come along";
  }
}

TEST_F(DamagedSave, LosesNoReceipt) {
  start();
  advance(1);
  saved<ShopData>().deliveredWithdrawal = 1;
  saveSoon();
  close();
  // Only the main file is emptied. The copy that steps in must already know of the delivery, so
  // one from the save before would not do.
  replaceFile(path("ShopSavePath"), "");
  start();
  EXPECT_EQ(saved<ShopData>().deliveredWithdrawal, 1) << "or the back end returns the price of delivered goods";
}

TEST_F(DamagedSave, IsNeverReadAsSomethingElse) {
  const SaveFiles files(saveFolder());
  files.store(file, key, goldJson(20));
  const std::string whole = readFile(path(file));
  // Goes through each byte, those of the first line included. Loading may throw or give the true
  // content; any other content fails.
  for (size_t at = 0; at < whole.size(); ++at) {
    std::string content = whole;
    content[at] ^= 4;
    replaceFile(path(file), content);
    try {
      EXPECT_EQ(files.load(file, key), goldJson(20)) << "byte " << at;
    } catch (const std::runtime_error&) {
      // told from a good one
    }
  }
}

// What cannot be completed after reading is as good as unreadable.
TEST_F(DamagedSave, IsAlsoOneThatMakesNoSense) {
  start();
  advance(1);
  close();
  // The file itself is stored properly and can be read. The fault shows only later, when no
  // character of that name is found.
  SaveFiles(saveFolder()).store("CharacterSavePath", "CharacterKey", R"({"CharacterDatas":[{"characterName":"?"}]})");
  start();
  EXPECT_FALSE(shown("TitleSomeError")) << "there is a backup from the first save on";
  EXPECT_EQ(saved<CharacterData>().CharacterDatas.size(), characterTable().size());
  // The rejected file is put aside under another name instead of being lost when the main file is
  // written again.
  EXPECT_TRUE(fs::exists(path("CharacterSavePath.damaged")));
}

TEST_F(DamagedSave, IsNotOneThatCannotBeReadForNow) {
  start();
  close();
  // A first line of an unknown kind doesn't count as damage. The game stops here instead of
  // turning to the backup, which would cost the player the newer progress.
  replaceFile(path(file), "entry2 of a newer game\n");
  const auto before = contents();
  start();
  advance(1);
  EXPECT_TRUE(shown("TitleSomeError"));
  EXPECT_EQ(contents(), before) << "the older copy is not put over it";
}

TEST_F(DamagedSave, IsNotWhatADeletionLeftWhenItWasCutOff) {
  start();
  saved<OthersData>().is_AgreedTerms = true;
  saveSoon();
  close();
  // The mark of a deletion that has begun. Only two files are gone, and the others still hold the
  // agreed terms, so the start has to finish the deletion and not report a lost record.
  SaveFiles(saveFolder()).store("DeleteAll", "DeleteAll", "");
  for (const std::string& name : {file, file + ".bac"}) fs::remove(path(name));
  start();
  EXPECT_FALSE(shown("TitleSomeError"));
  EXPECT_FALSE(saved<OthersData>().is_AgreedTerms);
}

TEST_F(DamagedSave, IsNotOneWithFieldsOfAnotherVersion) {
  // The unknown members stand before and after the known one and hold nested values, so they have
  // to be skipped whole for freeGold to be found.
  SaveFiles(saveFolder()).store(file, key, R"({"currencyExp":{"pearls":{"white":[1,2]},"freeGold":7},"more":null})");
  start();
  EXPECT_FALSE(shown("TitleSomeError"));
  EXPECT_EQ(saved<CurrencyExpData>().freeGold, 7);
}

// --- writing that fails ----------------------------------------------------------------------------------------------

// A folder that is not empty stands where the file should go.
class BlockedSave : public DamagedSave {
 protected:
  // Gives the first save a second to finish, then puts the obstacle in place of the named file. It
  // only asks for the new save: the attempts come as the test advances the time.
  void startBlocked(const std::string& name) {
    start();
    advance(1);
    fs::remove(path(name));
    fs::create_directories(path(name) + "/obstacle");
    world().clock.setTimeScale(0);  // a game that stands still saves all the same
    saved<CurrencyExpData>().freeGold = 5;
    saveSoon();
  }
};

TEST_F(BlockedSave, IsTriedThreeTimesAndLeavesTheOldOne) {
  startBlocked(file + "Temp");
  const std::string old = readFile(path(file));
  // Late enough for the second attempt and too early for the third. The next 0.1 seconds bring
  // that one and the message that gives up.
  advance(0.15);
  EXPECT_EQ(logged("【CurrencyExpKey】セーブ失敗 (2/3)"), 1u);
  EXPECT_EQ(logged("【CurrencyExpKey】セーブ失敗 (3/3)"), 0u);
  advance(0.1);
  EXPECT_EQ(logged("CurrencyExpKeyの仮セーブが失敗しました。CurrencyExpSavePathTempを削除します。"), 3u);
  EXPECT_EQ(logged("【CurrencyExpKey】セーブ失敗：最大リトライ回数 (3) を超えました"), 1u);
  // Giving up costs neither side anything: the game goes on with 5, and the file still holds its
  // old content.
  EXPECT_EQ(saved<CurrencyExpData>().freeGold, 5);
  EXPECT_EQ(readFile(path(file)), old);

  EXPECT_EQ(Notices::Instance().waiting.size(), 1u) << "the player is told";

  fs::remove_all(path(file + "Temp"));
  advance(11);  // it is tried again by itself
  start();
  EXPECT_EQ(saved<CurrencyExpData>().freeGold, 5);
}

TEST_F(BlockedSave, IsFoundInTheTemporaryFile) {
  // Here the temporary file can be written and only the step to the main file fails, so the 5 is
  // on the disk all the same.
  startBlocked(file);
  advance(1);
  EXPECT_EQ(logged("[Save] CurrencyExpKey の本セーブが失敗しました。"), 3u);
  close();
  start();
  EXPECT_EQ(saved<CurrencyExpData>().freeGold, 5);
  EXPECT_EQ(logged("CurrencyExpKeyの本セーブが存在しなかったため、仮セーブからロードしました。"), 1u);
}

TEST_F(BlockedSave, DoesNoHarmWhenTheGameEndsFirst) {
  startBlocked(file + "Temp");
  // No time passes after the save was asked for, and its temporary file is blocked. The next start
  // has to open with the old amount, 0, and not with an error.
  start();
  EXPECT_EQ(saved<CurrencyExpData>().freeGold, 0);
}

// They would share their data.
TEST_F(Save, RefusesTwoRecordsWithOneNumber) {
  // The registration happens in the process that liveUntilKilled runs, so the false record doesn't
  // stay behind for the other tests. The message comes back as its last words.
  const std::string refusal = liveUntilKilled([this](const LastWords& last) {
    registerRecord({"GuestData", 10, "GuestKey", "GuestSavePath"}, nullptr);
    try {
      start();
    } catch (const std::exception& failure) {
      last.tell(failure.what());
    }
  });
  EXPECT_EQ(refusal, "ShopData and GuestData are both record 10");
}

TEST_F(Save, BelongsToOneRunningGame) {
  start();
  // The first game is still running on this folder. Two at once would overwrite each other's
  // files.
  EXPECT_THROW(Game({.saveFolder = saveFolder()}, Game::Mode::Driven), std::runtime_error);
}

}  // namespace
}  // namespace mirewell
