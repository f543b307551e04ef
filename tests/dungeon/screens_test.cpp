// The main dungeon as a player plays it: the window before a run, the fight, its result and the way home.
#include "game_test.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"
#include "records/limitation_data.h"
#include "records/menu_data.h"
#include "records/party_member.h"
#include "records/scarecrow_data.h"
#include "records/stamina_data.h"

namespace mirewell {
namespace {

// Plays the main dungeon through its screens: objects are found by name, tapped or slid, game time
// is moved on by hand, and the outcome is read from texts, sounds and saved records.
// openEntryWindow() starts the game and comes first, enter() sets the goal and begins a run, and
// waitFor() steps on to its result. In between, tests write stamina, speed or floors straight into
// the records, and the screens have to pick that up. A close() or killAfter() followed by a new
// start shows what was saved.
class DungeonScreens : public GameTest {
 protected:
  static DungeonAttackData& dungeon() { return saved<DungeonAttackData>(); }
  // A reference into the record, so a test can set the stamina as well as read it; exp() and
  // gold() return copies.
  static int& stamina() { return saved<StaminaNewData>().staminaCurrentValue; }
  static int64_t exp() { return saved<CurrencyExpData>().totalExp; }
  static int64_t gold() { return saved<CurrencyExpData>().freeGold; }

  // Starts a game each time, so it can follow close(). As it sets the experience to 0, tests that
  // look for saved experience call start() instead.
  void openEntryWindow() {
    startAndEnter();
    saved<ScarecrowNewData>().recoveryValuePerSeconds = 0;  // all experience comes from the run
    saved<CurrencyExpData>().totalExp = 0;
    tap("LetsGoToDungeon");
    advance(0.5);
  }
  void enter(int goal) {
    Player(world()).slide("floorSelect_Slider", goal);
    advance(0.5);
    tap("Run_Entry_The_Dungeon");
  }
  // Waits at most 100 × 0.5 = 50 seconds and returns 0 if nothing has been earned by then.
  int64_t firstExperience() {
    for (int i = 0; i < 100 && exp() == 0; ++i) advance(0.5);
    return exp();
  }
  // Steps until something is shown; a run that hangs fails the test.
  void waitFor(const std::string& target) {
    // At most 600 × 0.5 = 300 seconds. The target may have been there for up to half a second when
    // the loop notices it, which matters to tests that count seconds from here. A failed
    // ASSERT_TRUE leaves only this function, so the calling test goes on.
    for (int i = 0; i < 600 && !shown(target); ++i) advance(0.5);
    ASSERT_TRUE(shown(target)) << target;
  }
};

TEST_F(DungeonScreens, FromHomeThroughARunAndBackWithItsLoot) {
  openEntryWindow();
  const int before = stamina();
  enter(6);
  // A fifth of goal 6, rounded up, is 2.
  EXPECT_EQ(stamina(), before - 2);
  EXPECT_FALSE(shown("Under_Button_Canvas"));
  advance(2);
  EXPECT_EQ(text("Floor_Number_TMP"), "1");
  // Two taps go from ×1 over ×2 to ×5, the speed that the second game below still has to show.
  tap("Button_SpeedUP");
  tap("Button_SpeedUP");
  waitFor("ResultPanel");

  EXPECT_EQ(text("clearFloor"), "6層に到達");
  EXPECT_EQ(text("getExp_TMP"), std::to_string(exp()));
  EXPECT_EQ(text("dropGold_TMP"), std::to_string(gold()));
  EXPECT_GT(gold(), 0);
  EXPECT_EQ(std::ranges::count(sounds().played, "SE_BattleResult"), 1);
  EXPECT_FLOAT_EQ(sounds().volumes["BGM_BattleDungeon"], 0.06f) << "the music steps back for the fanfare";
  advance(7);
  EXPECT_FLOAT_EQ(sounds().volumes["BGM_BattleDungeon"], 0.6f) << "and returns while the result stays open";
  // Without stamina the next run is refused, and the result has to stay open beneath the refill
  // window, because the way home leads from it.
  stamina() = 0;
  tap("OneMoreEntreDungeon");
  EXPECT_TRUE(shown("stamina_Recovery_Parent")) << "the next run costs as much again";
  EXPECT_TRUE(shown("ResultPanel"));
  tap("Close_Stamina_Recovery_Window");
  tap("ReturnFromBattleResult");
  advance(0.5);
  EXPECT_TRUE(shown("HomeCanvas"));
  EXPECT_EQ(text("totalGoldText"), std::to_string(gold()));
  EXPECT_EQ(world().clock.timeScale(), 1);

  close();
  openEntryWindow();
  EXPECT_EQ(text("highest_Reached_Floor_TMP"), "6");
  stamina() = 1;
  enter(1);
  EXPECT_EQ(text("gameSpeed_TMP"), "×5") << "the speed is remembered";
}

TEST_F(DungeonScreens, StaminaIsInSightButNobodyBuysItBySlip) {
  openEntryWindow();
  stamina() = 1;
  // Enough crystals for a refill, so that a stray tap could really buy one and the check for 0
  // stamina below means something.
  saved<CurrencyExpData>().free_RainbowCrystal = 1000;
  enter(1);
  EXPECT_EQ(text("staminaInFight"), "0 / 50");
  EXPECT_FALSE(shown("Open_Stamina_Recovery_Window")) << "only once the fight is over";
  waitFor("ResultPanel");
  advance(1);
  EXPECT_EQ(text("staminaValue"), "0 / 50");
  // A reference to the text on the screen, so the later check sees its ink change once the stamina
  // covers the price again.
  const Text& price = part<Text>(*world().find("button_OnMoreEntryDungeon"), "priceAmount");
  EXPECT_EQ(price.writing().ink, *world().theme.colour("warning"));

  // The place is noted before the refill window opens. Pressing there again hits whatever now lies
  // under the finger, as a double tap would.
  const Vec finger = Player(world()).place("OneMoreEntreDungeon");
  tap("OneMoreEntreDungeon");
  advance(0.5);
  EXPECT_TRUE(shown("stamina_Recovery_Parent"));
  world().press(finger);
  world().release(finger);
  advance(0.5);
  EXPECT_EQ(stamina(), 0) << "a second tap in the same place";
  tap("Open_Stamina_Recovery_Window");
  advance(0.5);
  tap("Run_Stamina_Recovery");
  advance(0.1);
  EXPECT_EQ(text("staminaValue"), "50 / 50");
  EXPECT_NE(price.writing().ink, *world().theme.colour("warning"));
}

TEST_F(DungeonScreens, TheEntryWindowRefusesWhatCannotBe) {
  openEntryWindow();
  tap("DungeonSkipActive");
  EXPECT_TRUE(shown("entryAlert")) << "nothing to skip yet";
  tap("CloseAlertScreen");
  EXPECT_FALSE(dungeon().is_DungeonSkipActive);

  // The limitation puts the goal at 40 and the price at 40 / 5 = 8, the number that the refusal
  // names further down.
  saved<LimitationData>().return_Fix_Floor = 40;
  tap("Limitation_Check_Button");
  tap("Button_Floor_Plus");
  EXPECT_TRUE(shown("entryAlert")) << "the limitation fixes the goal";
  EXPECT_EQ(text("theGoalFloor_DungeonAttack_TMP"), "40");
  tap("CloseAlertScreen");

  // One below the price is refused and the price itself is enough. The window follows the record
  // while it is open, after a moment of game time.
  stamina() = dungeon().consume_Stamina_Value - 1;
  advance(0.5);
  EXPECT_FALSE(shown("button_EntryTheDungeon"));
  EXPECT_EQ(text("entryRefusal"), "女神の加護が足りません（必要 8） タップして回復する");
  ++stamina();
  advance(0.5);
  EXPECT_TRUE(shown("button_EntryTheDungeon"));
  // The second formation has nobody in it. The tap on the refusal then leads to the party's
  // screen, where that can be changed.
  tap("No2_Formation_Is_True_Button");
  advance(0.5);
  EXPECT_FALSE(shown("button_EntryTheDungeon")) << "an empty party";
  tap("MakeEntryPossible");
  EXPECT_TRUE(shown("PartyCanvas"));
}

TEST_F(DungeonScreens, TheEntryWindowLeadsToTheLimitationsSettings) {
  openEntryWindow();
  tap("Limitation_Check_Button");
  tap("Open_Limitation_Window");
  advance(0.5);
  EXPECT_TRUE(shown("Limitation_Parent"));
  EXPECT_FALSE(shown("main_Mission_Parent"));
  // Written to the record while the settings are open, so the entry window must take its goal anew
  // when it comes back.
  saved<LimitationData>().return_Fix_Floor = 130;
  tap("Close_Mission_Screen");
  advance(0.5);
  EXPECT_TRUE(shown("dungeon_Attack_Parent"));
  EXPECT_EQ(text("theGoalFloor_DungeonAttack_TMP"), "130");
}

TEST_F(DungeonScreens, TheFightsMusicBeginsWithTheRun) {
  openEntryWindow();
  // The window alone doesn't change the music; a second after it opens, the home music still
  // sounds.
  advance(1);
  EXPECT_TRUE(sounds().sounding("BGM_Home"));
  enter(1);
  advance(1);
  EXPECT_TRUE(sounds().sounding("BGM_BattleDungeon"));
  waitFor("ResultPanel");
  tap("ResultToDungeonAttackScreen");
  advance(1);
  EXPECT_TRUE(sounds().sounding("BGM_Home"));
}

TEST_F(DungeonScreens, TheSkipStartsAtTheHighestHundredOrTheOneBefore) {
  openEntryWindow();
  EXPECT_FALSE(shown("skipChangeButton"));
  // Changed while the window is open. The skip rounds 350 down to 300 and lifts the goal with it;
  // the change of its start goes one hundred lower, to 200.
  dungeon().highest_Reached_Floor = 350;
  EXPECT_NE(text("skipFloorMeaning"), "層から開始");
  tap("DungeonSkipActive");
  EXPECT_EQ(text("skipFloorMeaning"), "層から開始");
  EXPECT_EQ(text("skipFloorNumber_TMP"), "300");
  EXPECT_EQ(text("theGoalFloor_DungeonAttack_TMP"), "300");
  tap("ChangeDungeonSkipFloor");
  EXPECT_EQ(text("skipFloorNumber_TMP"), "200");
  // Exactly the price of goal 250, which is 250 / 5. The run then begins on floor 200, not on its
  // goal.
  stamina() = 50;
  enter(250);
  EXPECT_EQ(text("Floor_Number_TMP"), "200");
}

TEST_F(DungeonScreens, ARetreatKeepsTheExperienceAndNothingElse) {
  openEntryWindow();
  enter(50);
  firstExperience();
  tap("Button_OpenRetreatWindow");
  // Read with the retreat window open, when time in the fight has stopped, so 20 more seconds must
  // not change it. Closing the window lets the fight go on.
  const int64_t earned = exp();
  EXPECT_GT(earned, 0);
  advance(20);
  EXPECT_EQ(exp(), earned) << "the fight stands still";
  tap("Button_CloseRetreatWindow");
  advance(20);
  EXPECT_GT(exp(), earned);
  tap("Button_OpenRetreatWindow");
  tap("RetreatFromDungeon");
  advance(0.5);
  EXPECT_TRUE(shown("HomeCanvas"));
  EXPECT_EQ(world().clock.timeScale(), 1);
  EXPECT_EQ(gold(), 0);
  EXPECT_EQ(dungeon().highest_Reached_Floor, 0);
}

TEST_F(DungeonScreens, LevelsBoughtInTheMiddleOfAFightHelpAtOnce) {
  openEntryWindow();
  enter(200);
  saved<CurrencyExpData>().totalExp = 1'000'000'000;
  tap("Open_BattleGrowth");
  // The full hp before the levels. If the current hp climb above this number later, the running
  // fight has taken over the new maximum.
  const int hp = std::stoi(text("StatusPoint"));
  for (int i = 0; i < 30; ++i) tap("button_LevelUpHp");
  EXPECT_GT(std::stoi(text("StatusPoint")), 2 * hp);
  tap("Close_BattleGrowth");
  advance(20);
  EXPECT_GT(std::stoi(text("currentHP")), hp) << "there is more to heal";
}

TEST_F(DungeonScreens, TheFacesTellWhoIsHurtAndWhoHasFallenWhileOneGrows) {
  openEntryWindow();
  enter(200);
  tap("Open_BattleGrowth");
  // The bar and the mark are looked for inside the row, so that one elsewhere on the screen can't
  // stand in for them.
  Object& member = world().find("battleGrowth_Members")->get<Rows>()->row(0);
  ASSERT_TRUE(member.find("hpBar") && member.find("fallen")) << "on the face itself";
  const Object& fallen = part(member, "fallen");
  const Gauge& hp = part<Gauge>(member, "hpBar");
  advance(0.1);
  EXPECT_EQ(hp.share(), 1);
  // Steps of 0.1 seconds, at most 600 seconds in all, catch the member hurt but standing, before
  // the second loop waits for the fall. The growth window stays open and the fight goes on behind
  // it.
  for (int i = 0; i < 6000 && hp.share() == 1; ++i) advance(0.1);
  EXPECT_GT(hp.share(), 0);
  EXPECT_FALSE(fallen.shown());
  for (int i = 0; i < 6000 && hp.share() > 0; ++i) advance(0.1);
  EXPECT_TRUE(fallen.shown());
}

TEST_F(DungeonScreens, TheBackButtonClosesWhatLiesOverTheFightBeforeItLeaves) {
  openEntryWindow();
  int left = 0;
  world().onLeave = [&] { ++left; };
  // Checks that one press of Back closes the panel and doesn't leave the game. It needs left to be
  // 0 on entry.
  const auto backCloses = [&](const std::string& panel) {
    ASSERT_TRUE(shown(panel)) << panel;
    world().key(World::Key::Back);
    advance(0.5);
    EXPECT_FALSE(shown(panel) || left > 0) << panel;
  };
  backCloses("dungeon_Attack_Parent");
  tap("LetsGoToDungeon");
  enter(5);
  tap("Open_BattleGrowth");
  tap("Button_OpeEnergySavingWindow");
  // Closed in the reverse order of opening, as the energy saving screen lies over the growth
  // window.
  backCloses("energySaving_Parent");
  backCloses("battleGrowth");
  world().key(World::Key::Back);
  // Takes the count and sets it back to 0 at once, because the last backCloses() would fail on an
  // old 1.
  EXPECT_EQ(std::exchange(left, 0), 1);
  waitFor("ResultPanel");
  backCloses("ResultPanel");
}

TEST_F(DungeonScreens, LeavingARunSavesItsExperienceAtOnce) {
  // No close() comes before the next start(), so the experience must have been saved by the
  // retreat itself.
  killAfter([&] {
    openEntryWindow();
    enter(50);
    ASSERT_GT(firstExperience(), 0);
    tap("Button_OpenRetreatWindow");
    tap("RetreatFromDungeon");
    advance(0.5);
  });
  start();
  EXPECT_GT(exp(), 0);
}

TEST_F(DungeonScreens, ClosingTheGameInARunKeepsTheExperience) {
  openEntryWindow();
  enter(50);
  // Neither a retreat nor a result comes before close(), and the exact amount has to return:
  // nothing lost and nothing booked twice.
  const int64_t earned = firstExperience();
  close();
  start();
  EXPECT_EQ(exp(), earned);
}

TEST_F(DungeonScreens, TheAutoModeCountsOnceAndEndsWithTheStamina) {
  openEntryWindow();
  tap("Button_Run_AutoMode");
  // Enough for two runs at 1 each. The first result leaves 1, the automatic second run takes it,
  // and then the mode has to end by itself.
  stamina() = 2;
  enter(1);
  tap("Button_OpeEnergySavingWindow");
  advance(1);
  EXPECT_FALSE(shown("dungeonView"));
  tap("energySaving_Parent");
  waitFor("ResultPanel");
  EXPECT_EQ(stamina(), 1);
  // With up to half a second lost in waitFor(), 4 seconds are still within the countdown of five;
  // 1.1 more are past it.
  advance(4);
  EXPECT_TRUE(shown("autoModeTimer_TMP"));
  advance(1.1);
  EXPECT_FALSE(shown("ResultPanel")) << "the next run";
  EXPECT_EQ(stamina(), 0);

  tap("Button_OpeEnergySavingWindow");
  waitFor("EnergySavingMode_FinishAdventureIcon");
  tap("energySaving_Parent");
  EXPECT_TRUE(shown("theGoalFloor_Under"));
  EXPECT_FALSE(dungeon().is_AutoModeActive);
  close();
  start();
  EXPECT_FALSE(dungeon().is_AutoModeActive) << "it is saved, too";
}

TEST_F(DungeonScreens, AWipeOutLosesTheLootAndEndsTheAutoMode) {
  openEntryWindow();
  tap("Button_Run_AutoMode");
  // Set in the record in place of taps on the speed button. Floor 200 is too much for a new party.
  saved<OthersData>().gameSpeed = 20;
  enter(200);
  waitFor("ResultPanel");
  EXPECT_EQ(std::ranges::count(sounds().played, "SE_WipeOut"), 1);
  EXPECT_TRUE(shown("dungeonResult_Failed"));
  EXPECT_EQ(text("dropGold_TMP"), "0");
  EXPECT_TRUE(text("lostLoot").starts_with("ゴールド " + text("dropGold_Battle_TMP"))) << text("lostLoot");
  EXPECT_GT(exp(), 0);
  EXPECT_FALSE(shown("autoModeTimer_TMP"));
  tap("Open_AdventureRecordScreen#2");  // the result has its own
  const std::string record = text("adventureRecord_TMP");
  // If the wipe-out were missing, find() would return npos, the largest value, and the comparison
  // would fail. The line after it rules out the same for the fallen.
  EXPECT_LT(record.find("全滅してしまった"), record.find("は戦闘不能になった")) << "the newest first: " << record;
  EXPECT_NE(record.find("は戦闘不能になった"), std::string::npos);
  tap("Close_AdventureRecordScreen");
  advance(0.5);
  tap("Button_Run_AutoMode#2");
  // Longer than the countdown of five seconds: switching the mode on at an open result must not
  // start the next run.
  advance(6);
  EXPECT_TRUE(shown("ResultPanel"));
  EXPECT_TRUE(dungeon().is_AutoModeActive) << "from the next run on";
  tap("ResultToDungeonAttackScreen");
  advance(0.5);
  EXPECT_TRUE(shown("dungeon_Attack_Parent"));

  enter(1);
  tap("Open_AdventureRecordScreen");
  EXPECT_TRUE(shown("adventureRecord_Empty")) << "each run has its own";
}

TEST_F(DungeonScreens, TheAutoModeWaitsForWhoeverReadsTheRecordOrRefills) {
  openEntryWindow();
  tap("Button_Run_AutoMode");
  enter(1);
  tap("Open_AdventureRecordScreen");
  EXPECT_TRUE(dungeon().is_AutoModeActive) << "it outlives a game that ends here";
  waitFor("ResultPanel");
  advance(6);
  EXPECT_TRUE(shown("adventureRecord_Parent") && shown("ResultPanel"));
  tap("Close_AdventureRecordScreen");
  advance(2);
  // Opened 2 seconds into the countdown, which pauses and doesn't begin again: after closing, 4
  // seconds would be too few for a new five, but 2 + 4 are enough.
  world().find("stamina_Recovery_Parent")->show();
  advance(6);
  EXPECT_TRUE(shown("ResultPanel"));
  tap("Close_Stamina_Recovery_Window");
  advance(4);
  EXPECT_FALSE(shown("ResultPanel")) << "the next run";
}

TEST_F(DungeonScreens, ARecordThatOpensByItselfHoldsNobodyUp) {
  openEntryWindow();
  // The second flag keeps the auto mode alive after the wipe-out on floor 200. Unlike a record
  // that the player has opened, this one must not stop the countdown.
  saved<MenuData>().is_AdventureRecordOpen_Active = saved<MenuData>().is_FailedButAutoModeActive = true;
  // A run to floor 200 costs 40, so the stamina can't be what ends the auto mode here.
  stamina() = 1000;
  tap("Button_Run_AutoMode");
  saved<OthersData>().gameSpeed = 20;
  enter(200);
  waitFor("ResultPanel");
  EXPECT_TRUE(shown("adventureRecord_Parent"));
  advance(5.1);
  EXPECT_FALSE(shown("adventureRecord_Parent") || shown("ResultPanel")) << "the next run";
}

}  // namespace
}  // namespace mirewell
