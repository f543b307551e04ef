// Whole runs through the main dungeon, without a screen.
#include "dungeon/run_test.h"

#include "dungeon/run/dungeon_entry.h"
#include "dungeon/run/log_texts.h"
#include "dungeon/run/run_records.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/main_mission_data.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

// Plays dungeon runs without a screen and checks what they yield, what reaches the saved records,
// what the entry rules allow and what the logs say. A RunSetup and a seeded Random go into a
// DungeonRun, whose advance() returns events; play() gathers them and all() picks out one kind.
// The Records tests take their setup from beginRun(), hand the events to credit() and close with
// creditResult(). Experience is booked with the events and gold with the result, so a run left
// before its result brings no gold. The Entry tests work on records of their own and need no run.
TEST_F(RunTest, MonstersGrowWithTheFloors) {
  const EnemyTable& enemies = mainDungeon().enemies;
  // Sprout and MushroomBoar on floor 50 differ in hp alone, 160 against 268, which tells a
  // monster's own row from the growth of the floor. Floors 99 and 101, on either side of a boss,
  // have the same strengths, while exp goes from 31 to 33 and gold from 54 to 55.
  struct {
    const char* key;
    int floor;
    int64_t hp, attack, defence, exp, gold;
  } const cases[] = {{"Sprout", 1, 68, 49, 62, 5, 35},
                     {"Sprout", 2, 69, 50, 65, 5, 35},
                     {"Sprout", 50, 160, 122, 209, 15, 45},
                     {"MushroomBoar", 50, 268, 122, 209, 15, 45},
                     {"Sprout", 99, 258, 220, 386, 31, 54},
                     {"CrystalHedgehog", 101, 258, 220, 386, 33, 55},
                     {"CrystalHedgehog", 150, 454, 318, 631, 56, 65},
                     {"GlassFairy", 850, 41070, 2489, 4872, 6590, 355}};
  for (const auto& c : cases) {
    const auto row = std::ranges::find(enemies.monsters, c.key, &MonsterRow::key);
    const MonsterValues values = monsterValues(enemies, *row, c.floor);
    EXPECT_EQ(values.strengths.maxHp, c.hp) << c.key << " on floor " << c.floor;
    EXPECT_EQ(values.strengths.attack, c.attack);
    EXPECT_EQ(values.strengths.magicDefence, c.defence);
    EXPECT_EQ(values.loot.exp, c.exp);
    EXPECT_EQ(values.loot.gold, c.gold);
  }
}

TEST_F(RunTest, EveryHundredFloorsHaveSomeoneSmallAndSomeoneBigAndABossAtTheirEnd) {
  const DungeonRules& rules = mainDungeon();
  for (int floor = 1; floor <= lastDungeonFloor; ++floor) {
    // With skipFrom equal to goal the run begins on the floor under test, so each floor is
    // populated without fighting up to it.
    DungeonRun run({.rules = &rules, .goal = floor, .skipFrom = floor}, Random(1));  // throws when nobody lives there
    if (floor % 100 == 0) {
      EXPECT_EQ(run.stage().enemies.front().boss->floor, floor);
    }
  }
  // Rare monsters don't count: a band needs a common small monster and a common big one, however
  // many rare ones it has.
  for (const Band& band : rules.enemies.bands) {
    for (const bool big : {false, true}) {
      EXPECT_TRUE(std::ranges::any_of(rules.enemies.monsters, [&](const MonsterRow& monster) {
        return monster.band == band.floor && monster.big == big && !monster.rare;
      })) << band.floor;
    }
  }
}

// The parameter is the game speed. Figures far too strong for the enemies, and the same seed each
// time, leave the speed as the one thing that differs between the runs.
class Speeds : public RunTest, public testing::WithParamInterface<int> {};
TEST_P(Speeds, LoseNobodyOnAThousandFloors) {
  RunSetup setup{.rules = &mainDungeon(), .goal = lastDungeonFloor, .speed = GetParam()};
  const char* party[] = {"Serine", "Noel", "Bell", "Schnee", "Suu", "Oriel"};
  for (size_t i = 0; i < std::size(party); ++i) setup.party[i] = values(party[i], 50'000'000, {100, 100, 1, 1});
  DungeonRun run(setup, Random(7));
  int floor = 1;
  while (!run.ended()) {
    // The counter moves with each event, so a floor reported twice, left out or out of order fails
    // at once, even if one advance() returns several.
    for (const FloorReached& reached : all<FloorReached>(run.advance())) EXPECT_EQ(reached.floor, ++floor);
  }
  EXPECT_TRUE(run.cleared());
  EXPECT_EQ(floor, lastDungeonFloor);
  for (const PartyFigure& figure : run.stage().party) {
    EXPECT_FALSE(figure.fallen);
    // A figure may still be one floor behind when the run ends, but no further.
    EXPECT_GE(figure.floor, lastDungeonFloor - 1) << figure.row().key;
    EXPECT_LE(std::abs(figure.body.x), 6);
  }
}
INSTANTIATE_TEST_SUITE_P(Run, Speeds, testing::Values(1, 2, 5, 20));

TEST_F(RunTest, APartyThatFallsAsItLeavesIsWipedOut) {
  for (const DungeonRules* rules : {&mainDungeon(), &rearDungeon()}) {
    const RunSetup setup{.rules = rules, .party = {values("Serine", 10'000'000, {100})}, .goal = 1};
    DungeonRun before(setup, Random(1));
    // Looks one step ahead: next is advanced and, as long as it has not ended, copied into before.
    // Afterwards before is the run just ahead of the advance() that finishes it. This needs a
    // copied run to go on by itself, without touching the one it came from.
    for (DungeonRun next = before; !next.ended(); next.advance()) before = next;
    // At strength 0 the one figure falls in the very step in which the party would have left floor
    // 1. The fall has to win, with a single RunEnded.
    before.update(0, values("Serine", 0));
    const auto ends = all<RunEnded>(before.advance());
    ASSERT_EQ(ends.size(), 1u);
    EXPECT_FALSE(ends[0].cleared);
  }
}

TEST_F(RunTest, ARareStagePaysAndReplacesTheBoss) {
  // A copy, so the shared rules of the main dungeon keep their odds. The run gets a pointer to it,
  // so the copy has to live as long as the run.
  DungeonRules rules = mainDungeon();
  rules.rareStageOdds = 1;  // every floor
  DungeonRun run({.rules = &rules, .party = {values("Serine", 1'000'000, {100})}, .goal = 100}, Random(1));
  const auto events = play(run);
  ASSERT_TRUE(run.cleared());
  // 98 floors with three finds each make 294, and at 35,000 gold apiece that is 10,290,000, the
  // least the total may be. Stone stays at 0 because the boss of floor 100, whose loot can hold
  // stone, gave way as well.
  EXPECT_EQ(all<RareStageFound>(events).size(), 98u * 3) << "the first two floors were made before the first draw";
  EXPECT_EQ(run.stage().totals.stone, 0);
  EXPECT_GE(run.stage().totals.gold, 98 * 3 * 35'000);
}

TEST(GameSpeed, HasFourSteps) {
  // Each list holds its start and four calls, one more than the way from end to end takes. The
  // repeated last value shows that neither direction leaves the range.
  std::vector<int> up{1}, down{20};
  for (int i = 0; i < 4; ++i) {
    up.push_back(fasterSpeed(up.back()));
    down.push_back(slowerSpeed(down.back()));
  }
  EXPECT_EQ(up, (std::vector{1, 2, 5, 20, 20}));
  EXPECT_EQ(down, (std::vector{20, 5, 2, 1, 1}));
  EXPECT_EQ(gameSpeed(0), 1) << "of a record that never had one";
  EXPECT_EQ(timeScale(20), 10);
}

// --- the records -----------------------------------------------------------------------------------------------------

class Records : public RunTest {
 protected:
  // Three floors of three monsters make 9 kills, which the sums below build on: 9 × 5 = 45
  // experience and 9 × 35 = 315 gold. Tests that need another outcome overwrite the goal or the
  // strength.
  Records() {
    dungeon().the_Goal_Floor = 3;
    makeStrong(1000);
  }
  static DungeonAttackData& dungeon() { return saved<DungeonAttackData>(); }
  static CurrencyExpData& balances() { return saved<CurrencyExpData>(); }
  // Overwrites the stats instead of adding to them, so the last call counts. A run already under
  // way doesn't notice until refreshParty() is called.
  static void makeStrong(float strength) {
    for (const std::string& name : firstCompanions()) {
      for (Stat& stat : saved<CharacterData>().GetCharacterDataWithName(name)->stats) stat.value = strength;
    }
  }
  // creditResult() has to come last, because it settles the run as a whole: it books the gold and
  // fills the flags of the RunResult.
  RunResult playAndCredit(int seed = 1) {
    DungeonRun run(beginRun(), Random(seed));
    for (const RunEvent& event : play(run)) credit(event);
    return creditResult(run);
  }
};

TEST_F(Records, OfAClearedRun) {
  const RunResult result = playAndCredit();
  EXPECT_TRUE(result.cleared);
  EXPECT_EQ(balances().totalExp, 9 * 5);
  EXPECT_EQ(balances().freeGold, 9 * 35);
  EXPECT_EQ(dungeon().highest_Reached_Floor, 3);
  EXPECT_EQ(saved<MainMissionData>().reach_New_Floor_Count_Mission, 3);
  EXPECT_EQ(saved<MainMissionData>().kill_Monster_Count_Mission, 9);
  // After close() and start() the records come from what was saved, so gold and floor must have
  // survived the restart and not just stayed in memory.
  saveSoon();
  advance(1);
  close();
  start();
  EXPECT_EQ(balances().freeGold, 9 * 35);
  EXPECT_EQ(dungeon().highest_Reached_Floor, 3);
}

TEST_F(Records, OfAWipeOutKeepTheExperienceAlone) {
  // 70 is too little for floor 100, so the party falls on the way. With is_FailedButAutoModeActive
  // set, the auto mode outlives that; once the flag is cleared, the second wipe-out ends the mode.
  makeStrong(70);
  dungeon().the_Goal_Floor = 100;
  dungeon().is_AutoModeActive = true;
  saved<MenuData>().is_FailedButAutoModeActive = true;
  const RunResult result = playAndCredit();
  EXPECT_FALSE(result.cleared);
  EXPECT_GT(result.totals.exp, 0);
  EXPECT_EQ(result.totals.gold, 0);
  EXPECT_EQ(balances().totalExp, result.totals.exp);
  EXPECT_EQ(balances().freeGold, 0);
  EXPECT_EQ(dungeon().highest_Reached_Floor, 0);
  EXPECT_TRUE(dungeon().is_AutoModeActive);
  saved<MenuData>().is_FailedButAutoModeActive = false;
  playAndCredit();
  EXPECT_FALSE(dungeon().is_AutoModeActive);
}

TEST_F(Records, OfARetreatKeepTheExperience) {
  DungeonRun run(beginRun(), Random(1));
  // Twenty seconds of game time are too short for three floors. As for a party that leaves early,
  // creditResult() is not called.
  for (const RunEvent& event : play(run, 20)) credit(event);
  ASSERT_FALSE(run.ended());
  EXPECT_GT(balances().totalExp, 0);
  EXPECT_EQ(balances().freeGold, 0);
}

TEST_F(Records, OfASkipPayTheFloorsBelow) {
  makeStrong(100'000);
  // From a best of 199 the skip starts at 100, the last full hundred. The 99 floors below count as
  // fought, 99 × 3 = 297 kills, and pay with the first advance(): experience goes straight to the
  // balance, gold waits in the totals.
  dungeon().highest_Reached_Floor = 199;
  dungeon().is_DungeonSkipActive = true;
  dungeon().the_Goal_Floor = 100;
  DungeonRun run(beginRun(), Random(1));
  EXPECT_EQ(run.stage().floor, 100);
  for (const RunEvent& event : run.advance()) credit(event);
  EXPECT_EQ(balances().totalExp, 4755) << "at once";
  EXPECT_EQ(run.stage().totals.gold, 13'245);
  EXPECT_EQ(saved<MainMissionData>().kill_Monster_Count_Mission, 297);
  EXPECT_TRUE(saved<OthersData>().mission(BookMission::RunSkipTo100Floor).cleared);
  // These events are not credited, so gold and stone can reach the balances only through the
  // totals that creditResult() books.
  play(run);
  const Loot& boss = mainDungeon().enemies.bosses.front().loot;
  EXPECT_EQ(creditResult(run).totals.gold, 13'245 + boss.gold);
  EXPECT_EQ(balances().totalStone, boss.stone);
}

TEST_F(Records, OfFloor1000EndTheAutoModeOnceForItsStory) {
  makeStrong(10'000'000);
  // Replaces the whole record, so fields not named here return to their defaults. The story stops
  // the auto mode once; with is_Floor1000StoryRead set, the same run leaves it on.
  dungeon() = {
      .highest_Reached_Floor = 1000, .the_Goal_Floor = 1000, .is_AutoModeActive = true, .is_DungeonSkipActive = true};
  EXPECT_TRUE(playAndCredit().startsStory);
  EXPECT_FALSE(dungeon().is_AutoModeActive);
  dungeon().is_AutoModeActive = dungeon().is_Floor1000StoryRead = true;
  EXPECT_FALSE(playAndCredit().startsStory);
  EXPECT_TRUE(dungeon().is_AutoModeActive);
}

TEST_F(Records, AskForAReviewAtANewHundred) {
  makeStrong(1'000'000);
  // Going from 150 to 200 completes another hundred. Going on to 210 is a new best as well, but
  // completes none.
  dungeon().the_Goal_Floor = 200;
  dungeon().highest_Reached_Floor = 150;
  EXPECT_TRUE(playAndCredit().asksForReview);
  dungeon().the_Goal_Floor = 210;
  EXPECT_FALSE(playAndCredit().asksForReview);
}

TEST_F(Records, OfALimitationMakeEnemiesStronger) {
  LimitationData& limits = saved<LimitationData>();
  // The first number is what gets added: 68 hp and 62 defence on floor 1 become 108 and 102, so
  // the one limitation raises both.
  limits.monster_Defense_UP = {40, 3};
  limits.monster_Attack_UP = {30.5f, 2};
  dungeon().is_Limitation_Enable = true;
  DungeonRun run(beginRun(), Random(1));
  EXPECT_EQ(run.stage().enemies[1][Strength::MaxHp], 68 + 40);
  EXPECT_EQ(run.stage().enemies[1][Strength::Defence], 62 + 40);
  // Clearing sets the recorded difficulty to the present total, so the same limitation is no
  // longer new the second time.
  const RunResult result = playAndCredit();
  EXPECT_TRUE(result.newDifficulty);
  EXPECT_EQ(limits.clear_Difficulty_Limitation, limits.total_Difficulty_Limitation());
  EXPECT_FALSE(playAndCredit().newDifficulty);
}

TEST_F(Records, LetAPlayerGrowStrongerInTheMiddleOfARun) {
  DungeonRun run(beginRun(), Random(1));
  const int64_t attack = run.stage().party[0][Strength::Attack];
  makeStrong(2000);
  refreshParty(run);
  // The 1 leaves room for rounding: an attack of 10.5 read as 11 doubles to 21, which is 2 × 11 -
  // 1.
  EXPECT_GE(run.stage().party[0][Strength::Attack], 2 * attack - 1);
}

// --- the entry -------------------------------------------------------------------------------------------------------

class Entry : public RunTest {
 protected:
  DungeonAttackData model{.highest_Reached_Floor = 350, .the_Goal_Floor = 120};
  LimitationData limitation;
  OthersData others;
  // Stands last because members are initialised in the order of their declaration and the entry is
  // built from the three above. What it decides shows up in model and others.
  DungeonEntry entry{model, limitation, others, mainDungeonOf(model, others)};
};

TEST_F(Entry, CostsAFifthOfTheGoal) {
  // A fifth, rounded up and at least 1: goal 6 costs 2, 996 costs 200, and 0 still costs 1.
  for (const auto& [goal, price] : {std::pair{0, 1}, {1, 1}, {5, 1}, {6, 2}, {995, 199}, {996, 200}, {1000, 200}}) {
    EXPECT_EQ(staminaPrice(mainDungeonOf(model, others), goal), price) << goal;
  }
  EXPECT_EQ(entry.chooseGoal(250), EntryAlert::None);
  EXPECT_EQ(model.the_Goal_Floor, 250);
  EXPECT_EQ(model.consume_Stamina_Value, 50);
  EXPECT_TRUE(others.mission(BookMission::ChangeGoalFloor).cleared);
}

TEST_F(Entry, ARunThatSkipsCannotEndBelowItsStart) {
  // With 350 reached, the skip starts at 300 and lifts the goal from 120 to it. A goal of 250 lies
  // below that start until switchSkipFloor() moves the start down to 200.
  EXPECT_EQ(entry.switchSkip(), EntryAlert::None);
  EXPECT_EQ(model.the_Goal_Floor, 300);
  EXPECT_EQ(entry.chooseGoal(250), EntryAlert::skipFloorAlert);
  EXPECT_EQ(model.the_Goal_Floor, 300);
  entry.switchSkipFloor();
  EXPECT_EQ(entry.chooseGoal(250), EntryAlert::None);
  // Below floor 100 there is no full hundred to start from.
  model.highest_Reached_Floor = 99;
  EXPECT_EQ(entry.switchSkip(), EntryAlert::button_SkipAttentionMessage);
  EXPECT_TRUE(model.is_DungeonSkipActive) << "the switch stays as it was";
}

TEST_F(Entry, SkipAndLimitationExcludeEachOtherAndARefusalChangesNothing) {
  entry.switchSkip();
  EXPECT_EQ(entry.switchLimitation(), EntryAlert::skipAndLimitationAlert);
  EXPECT_EQ(model.the_Goal_Floor, 300);
  EXPECT_FALSE(model.is_Limitation_Enable);
  // With the skip off, the limitation is accepted and sets its own floor, 100 here. From then on
  // it holds off the skip and other goals.
  entry.switchSkip();
  EXPECT_EQ(entry.switchLimitation(), EntryAlert::None);
  EXPECT_EQ(model.the_Goal_Floor, 100);
  EXPECT_EQ(entry.switchSkip(), EntryAlert::skipAndLimitationAlert);
  EXPECT_EQ(entry.chooseGoal(200), EntryAlert::fix_Floor_Alert);
  entry.switchSkipFloor();
  EXPECT_EQ(model.the_Goal_Floor, 100) << "which the limitation fixes";
}

TEST_F(Entry, NeedsStaminaAndSomeoneInTheParty) {
  // The empty first slot of one shows that the name need not stand in front. Stamina equal to the
  // price is enough.
  const FrontParty nobody{}, one{std::nullopt, "ロロ"};
  EXPECT_TRUE(canEnter(50, {.staminaCurrentValue = 50}, one));
  EXPECT_FALSE(canEnter(51, {.staminaCurrentValue = 50}, one));
  EXPECT_FALSE(canEnter(1, {.staminaCurrentValue = 50}, nobody));
}

TEST_F(RunTest, FiguresRegainNoMoreThanTheyHaveLost) {
  DungeonRun run({.rules = &mainDungeon(), .party = {values("Elena", 9'000), values("Suu", 9'000)}, .goal = 300},
                 Random(1));
  const auto events = play(run, 60);
  // The sums run over both figures. Healing that was reported in full although the hp were nearly
  // full would push regained above lost.
  int64_t lost = 0, regained = 0;
  for (const FigureHit& hit : all<FigureHit>(events)) lost += hit.loss;
  for (const FigureRegained& heal : all<FigureRegained>(events)) regained += heal.amount;
  EXPECT_GT(regained, 0);
  EXPECT_LE(regained, lost);
}

// --- words -----------------------------------------------------------------------------------------------------------

TEST_F(RunTest, TellsTheLogsWhatHappened) {
  const RunSetup setup{.rules = &mainDungeon(), .party = {values("Roro", 10), values("Elena", 10)}, .goal = 9};
  const DungeonRun run(setup, Random(1));
  const EnemyRow beast{"DemonicBeast", "デモニックビースト", "boss_700"};
  // The 0 given to battleLine() is the figure whose log is written, here ロロ, so the last event, a
  // hit on figure 1, gives an empty line. Two healed figures are both named; of three the first is
  // named and the rest counted, so index 2, which nobody in this party has, needs no name.
  const std::pair<RunEvent, std::string> battle[] = {
      {EnemyHit{.frame = 0, .enemy = &beast, .loss = 1234},
       "ロロはデモニックビーストに<color=#5BFFED>1234</color>のダメージを与えた\n"},
      {FigureHit{0, &beast, 7, FigureHit::Way::Deadly},
       "ロロは女神の加護の効力が弱まりデモニックビーストから<color=#FF7271>7</color>のダメージを受けた\n"},
      {FigureHit{0, &beast, 7, FigureHit::Way::Servant},
       "ロロは召喚された従僕から<color=#FF7271>7</color>のダメージを受けた\n"},
      {FigureHit{0, &beast, 0, FigureHit::Way::Servant, true}, "ロロは召喚された従僕からのダメージを無効化した\n"},
      {FigureHealed{0, {{1, 0}, 2}, 5, true}, "ロロはエレナとロロのHPを<color=#3FB84F>5</color>追加回復した\n"},
      {FigureHealed{0, {{1, 0, 2}, 3}, 5}, "ロロはエレナたち3人のHPを<color=#3FB84F>5</color>回復した\n"},
      {FigureSlowed{0, &beast, 30}, "デモニックビーストの全体攻撃により行動速度が30%下がった\n"},
      {ShieldHit{0, &beast, 40}, "デモニックビーストのシールドにヒビが入った\n"},
      {BossMoved{&beast, "shield", "{0}がシールドを展開した！"}, "デモニックビーストがシールドを展開した！\n"},
      {FigureHit{1, &beast, 7}, ""}};
  for (const auto& [event, line] : battle) EXPECT_EQ(battleLine(event, 0, run.stage()), line);

  // Floors are padded to three digits, 5 to 005, and gold is written in units of 10,000, so
  // 2,500,000 becomes 250万. FigureFell carries no floor; its line takes the stage's.
  const std::pair<RunEvent, std::string> adventure[] = {
      {SpecialFound{5, 4, true}, "005層  ロキのポーチの効果発動 虹結晶を4個手に入れた\n"},
      {RareStageFound{105, 99, 2'500'000},
       "105層  レアステージを発見した\n        虹結晶を99個手に入れた ゴールドを250万手に入れた\n"},
      {FigureFell{1}, "001層  エレナは戦闘不能になった\n"}};
  for (const auto& [event, line] : adventure) EXPECT_EQ(adventureLine(event, run.stage()), line);
}

TEST(RecordText, DropsWholeLines) {
  // The limit counts characters, not bytes: a line has 4 with its line break, so two make 8 and
  // fit, while three make 12 and cost the oldest line. In UTF-8 a single line would already fill
  // 10 bytes.
  RecordText text(10);
  text.add("あいう\n");
  text.add("えおか\n");
  EXPECT_EQ(text.text(), "えおか\nあいう\n");
  text.add("きくけ\n");
  EXPECT_EQ(text.text(), "きくけ\nえおか\n");
}

TEST(AutoMode, CountsFiveSecondsOnce) {
  AutoModeCountdown countdown;
  EXPECT_FALSE(countdown.advance()) << "it waits for its start";
  countdown.start();
  EXPECT_EQ(countdown.text(), "0:05");
  int starts = 0;
  // Five seconds are 300 calls at 60 a second. After 299 the text still says 0:01, as it rounds
  // up; the 300th call returns true and the 99 after it return false.
  for (int i = 0; i < 299; ++i) starts += countdown.advance();
  EXPECT_EQ(starts, 0);
  EXPECT_EQ(countdown.text(), "0:01");
  for (int i = 0; i < 100; ++i) starts += countdown.advance();
  EXPECT_EQ(starts, 1);
  EXPECT_EQ(countdown.bar(), 0);
}

TEST_F(RunTest, FiguresCanEnterOneAfterTheOther) {
  DungeonRules rules = mainDungeon();
  rules.secondsBetweenEntries = 0.5f;
  DungeonRun run({.rules = &rules, .party = {values("Roro", 99), values("Elena", 99)}, .goal = 9}, Random(1));
  // play() counts from the present time, so the two calls add up to 0.6 seconds, just past the 0.5
  // that the second figure waits.
  play(run, 0.4);
  EXPECT_FALSE(run.stage().party[1].stands());
  play(run, 0.2);
  EXPECT_TRUE(run.stage().party[1].stands());
}

TEST_F(RunTest, NamesThatNobodyHasAreNoParty) {
  // A filled slot is not enough; the name has to belong to a character.
  const FrontParty party{"だれでもない"};
  EXPECT_FALSE(canEnter(1, {}, party));
}

}  // namespace
}  // namespace mirewell
