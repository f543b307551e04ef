// The rear dungeon: where its run differs from the main one's, and how it is played on the same screens.
#include "display/pictures.h"
#include "dungeon/run/log_texts.h"
#include "dungeon/run/run_records.h"
#include "dungeon/run_test.h"
#include "economy/purse.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/main_mission_data.h"
#include "start/folders.h"

namespace mirewell {
namespace {

// Plays the rear dungeon twice over: first as bare runs whose monsters, loot, skips and bosses are
// compared with exact numbers, then through the game's screens with a saved game. The bare runs
// take the fixture's own copy of the rules, so a test can force or forbid luck by changing the
// odds before it builds a run. The played ones use the shared tables and are judged by what the
// screens show, what is saved and what is logged.
class RearRun : public RunTest {
 protected:
  DungeonRules rules = rearDungeon();

  static FigureValues immortal(const char* key, int attack = 1) {
    FigureValues figure = values(key, attack, {100, 1, 1, 1});
    figure.maxHp = {2'000'000'000, 0};
    return figure;
  }
  // Goal and start are the same floor, so everything below is skipped. The skip is settled while
  // the run is built: totals and events can be read without a single `advance`.
  DungeonRun skipTo(int floor, const RunArtifacts& artifacts = {}) {
    return {{.rules = &rules, .party = {immortal("Biscuit")}, .goal = floor, .skipFrom = floor, .artifacts = artifacts},
            Random(1)};
  }
  static const Enemy& boss(const DungeonRun& run) { return run.stage().enemies.front(); }
  // Counts from the beginning of the run, so rising counts continue one and the same fight.
  static std::vector<RunEvent> untilStrike(DungeonRun& run, int count) {
    std::vector<RunEvent> events;
    while (boss(run).state.strikes < count) std::ranges::copy(run.advance(), std::back_inserter(events));
    return events;
  }
};

TEST_F(RearRun, MonstersGrowFromTheirHundredsRow) {
  const struct {
    const char* key;
    int floor;
    int64_t hp, attack, defence, exp, gold;
  } cases[] = {{"BogWisp", 1, 150'000, 2800, 7000, 4000, 250},
               {"MireNewt", 2, 378'885, 2805, 7016, 4000, 250},
               {"FrostBat", 150, 661'371, 3596, 10'004, 4735, 285},
               {"VoidCat", 599, 2'620'356, 5878, 26'848, 7387, 379}};
  const auto valuesOf = [&](const char* key, int floor) {
    // The key must be in the table, since the result of the search is used unchecked.
    return monsterValues(rules.enemies, *std::ranges::find(rules.enemies.monsters, key, &MonsterRow::key), floor);
  };
  for (const auto& c : cases) {
    const auto [strengths, loot] = valuesOf(c.key, c.floor);
    EXPECT_EQ(std::tuple(strengths.maxHp, strengths.attack, strengths.defence, loot.exp, loot.gold),
              std::tuple(c.hp, c.attack, c.defence, c.exp, c.gold));
  }
  EXPECT_EQ(valuesOf("SpiritFox", 350).loot.gold, 287'575);
}

TEST_F(RearRun, TwelveEnterOneByOneAndReachTheLastFloor) {
  const char* party[] = {"Serine", "Schnee", "Roro", "Bell", "Noel", "Momo",
                         "Oriel",  "Hina",   "Suu",  "Maca", "Aira", "Nina"};
  RunSetup setup{.rules = &rules, .openFrames = 12, .goal = lastRearFloor, .speed = highestSpeed};
  // The attack is high enough to carry the party through each floor, which leaves the entering
  // order and the finds as what is tested.
  for (size_t i = 0; i < rearFrames; ++i) setup.party[i] = immortal(party[i], 50'000'000);
  DungeonRun run(setup, Random(3));
  const auto& figures = run.stage().party;
  EXPECT_EQ(figures[0].body.x, figures[11].body.x);
  // Each figure follows 0.15 seconds after the one before, so the twelfth comes after 1.65.
  EXPECT_EQ(figures[11].entered, ticks(11 * 0.15f));
  EXPECT_EQ(figures[5].reach, 1.25f) << "the second who shoots";
  EXPECT_EQ(figures[6].reach, 1.8f) << "the second who flies";

  const auto found = all<SpecialFound>(play(run));
  EXPECT_TRUE(run.cleared());
  // 99 floors in each of six hundreds, with three monsters each, make 1782. About 27 finds are
  // expected, and 15 either way are let pass.
  EXPECT_NEAR(std::ranges::count(found, 1, &SpecialFound::amount), 1782 * 0.015, 15);
  EXPECT_EQ(std::ranges::count_if(found, [](const SpecialFound& f) { return f.floor % 100 == 0; }), 6) << "every boss";
}

TEST_F(RearRun, EnemiesChooseByTheOpenFrames) {
  const Draw& monsters = rules.enemies.draw(rules.enemies.monsterLoop, 9);
  EXPECT_EQ(monsters.highest[3], 750);
  EXPECT_EQ(rules.enemies.draw(rules.enemies.boss(100)->loop, 8).highest[2], 669);
  Random random(1);
  // Twelve stand there but the draw was made for nine open frames, so places 9 to 11 must not come
  // up.
  for (int i = 0; i < 500; ++i) EXPECT_LT(monsters.place(12, random), 9u) << "more stand there than frames are open";
}

TEST_F(RearRun, ASkipPaysTheFloorsBelowItsHundred) {
  // Without luck on skipped monsters the special stones are those of the bosses and can be
  // compared exactly.
  rules.specialOdds.skippedMonster = 0;
  const auto totals = [&](int floor, const RunArtifacts& artifacts = {}) {
    const RunTotals t = skipTo(floor, artifacts).stage().totals;
    return std::array<int64_t, 4>{t.exp, t.gold, t.stone, t.special};
  };
  EXPECT_EQ(totals(100), (std::array<int64_t, 4>{1'248'525, 77'100, 0, 0}));
  // The boss of floor 100 is now among the skipped, which brings the first stones and the 4
  // special ones.
  EXPECT_EQ(totals(200), (std::array<int64_t, 4>{4'652'963, 644'475, 27'500, 4}));
  EXPECT_EQ(totals(100, {.Osiris = 1})[0], 2 * 1'248'525) << "of the first hundred the sum is raised";
  EXPECT_EQ(totals(600, {.Areion = 5})[3], 30) << "no artifact helps with blue stones";
  // A skip starts at the full hundred at or below the wish.
  EXPECT_EQ(skipTo(457).stage().floor, 400);

  // Copied, not referred to, because the run and the list of events end with this line.
  const Earned earned = all<Earned>(skipTo(600).stage().events).front();
  // The bosses of 100 to 500; the one of 600 is still to be fought, though the monsters up to 599
  // are paid.
  EXPECT_EQ(earned.bosses, 5);
  EXPECT_EQ(earned.monsters, 1782);
}

TEST_F(RearRun, SkippedFloorsHaveTheirLuckAndTellIt) {
  // The 30 from the bosses are fixed. The rest is luck, about 53 expected.
  EXPECT_NEAR(skipTo(600).stage().totals.special - 30, 1782 * 0.03, 20);
  // Odds as large as the numbers drawn from make each roll a find: 99 floors of three monsters are
  // 297, and numbers 0 to 2 belong to floor 1.
  rules.specialOdds.skippedMonster = rules.specialOdds.monsterNumbers;
  const auto found = all<SpecialFound>(skipTo(100).stage().events);
  ASSERT_EQ(found.size(), 297u);
  for (size_t i = 0; i < found.size(); ++i) EXPECT_EQ(found[i].floor, static_cast<int>(i) / 3 + 1);
  rules.rareStageOdds = 1;
  const DungeonRun run = skipTo(300);
  // Two hundreds give 99 rare stages each, so this is number 44, from 0, of the third hundred:
  // floor 201 + 44 = 245.
  const RareStageFound rare = all<RareStageFound>(run.stage().events)[2 * 99 + 44];
  EXPECT_EQ(adventureLine(rare, run.stage()),
            "245層  レアステージを発見した！ 碧霊石を99個手に入れた！\n ゴールドを252000手に入れた\n");
}

TEST_F(RearRun, ARareRollOnFloor99TakesTheBossesPlace) {
  // Makes each roll for a rare stage succeed, the one after floor 99 included.
  rules.rareStageOdds = 1;
  DungeonRun run({.rules = &rules, .party = {immortal("Serine", 50'000'000)}, .goal = 100, .speed = 20}, Random(1));
  const RareStageFound last = all<RareStageFound>(play(run)).back();
  EXPECT_EQ(adventureLine(last, run.stage()), "100層  レアステージを発見した！！ 碧霊石を33個手に入れた\n");
  // The boss was not fought, so his stones are not paid.
  EXPECT_EQ(run.stage().totals.stone, 0);
}

TEST_F(RearRun, BossesGrowAndHealAtTheirCountsAndBeginAnew) {
  const struct {
    int floor, step;
    int64_t heal;
    std::vector<std::pair<int, int>> buffsAt;
  } cases[] = {{100, 100, 0, {{19, 0}, {20, 1}, {980, 17}, {999, 17}, {1000, 18}}},
               {500, 400, 2'800'000, {{139, 2}, {140, 3}, {1120, 20}}},
               {600, 500, 3'000'000, {{129, 2}, {130, 3}, {199, 3}, {1040, 18}, {1060, 19}, {1170, 21}}}};
  // The counts are strikes and the buffs are totals. At strike 140 the boss of 500 has three, so
  // his attack is up by 1200 and his HP by 8,400,000.
  for (const auto& c : cases) {
    DungeonRun run = skipTo(c.floor);
    // The row's strengths, which stay as they were while the enemy on the stage grows.
    const EnemyStrengths& first = boss(run).boss->strengths;
    std::vector<RunEvent> events;
    for (const auto& [count, buffs] : c.buffsAt) {
      // Gathered over all counts, as the checks after the loop look at the fight as a whole.
      std::ranges::copy(untilStrike(run, count), std::back_inserter(events));
      EXPECT_EQ(boss(run)[Strength::Attack], first.attack + buffs * c.step) << c.floor << " at " << count;
      // The heal goes beyond the HP he began with, and a party with an attack of 1 takes nothing
      // off that would spoil the sum.
      EXPECT_EQ(boss(run).hp, first.maxHp + buffs * c.heal);
    }
    const auto moves = all<BossMoved>(events);
    EXPECT_EQ(std::ranges::count(moves, "trueShape", &BossMoved::effect), c.floor == 100 ? 0 : 1);
    EXPECT_EQ(std::ranges::count(moves, "strikeAll", &BossMoved::effect) > 0, c.floor != 600);
    // The party's huge HP lets the fight go on after this strike.
    EXPECT_EQ(std::ranges::count(all<FigureHit>(events), FigureHit::Way::Deadly, &FigureHit::way), 1);
  }
}

TEST_F(RearRun, EveryFloorOfBothDungeonsAndEveryTrueShapeHasItsPicture) {
  const Pictures pictures(gameFolder() + "/art");
  for (const DungeonRules* dungeon : {&mainDungeon(), &rearDungeon()}) {
    // Goes from the floor before the first to the one after the last. Neighbours must differ, or a
    // step forward would not be seen.
    for (int floor = 0; floor <= dungeon->lastFloor + 1; ++floor) {
      EXPECT_TRUE(pictures.has(floorPicture(*dungeon, floor))) << floor;
      EXPECT_NE(floorPicture(*dungeon, floor), floorPicture(*dungeon, floor + 1));
    }
  }
  // The boss of 100 has no true shape, as the fights above show with no such move.
  for (const BossRow& row : rules.enemies.bosses) EXPECT_TRUE(row.floor == 100 || pictures.has(row.picture + "_2"));
}

// --- played ----------------------------------------------------------------------------------------------------------

class RearScreens : public GameTest {
 protected:
  static DungeonAttackData& dungeon() { return saved<DungeonAttackData>(); }
  static int& stamina() { return saved<StaminaNewData>().staminaCurrentValue; }

  void open(float strength) {
    startAndEnter();
    // Saved values are set after the game has started and before the tap that opens the dungeon,
    // so that the screen finds them.
    dungeon().highest_Reached_Floor = lastDungeonFloor;
    saved<PartyMember>().is_RearPartyOpened = true;
    saved<OthersData>().rearDungeonSpeed = highestSpeed;
    // One strength for all stats of all characters decides the outcome: 50,000,000 clears the runs
    // here, 3000 fails at a goal of 50.
    for (CharacterModel& c : saved<CharacterData>().CharacterDatas) {
      for (Stat& stat : c.stats) stat.value = strength;
    }
    stamina() = 500;
    tap("LetsGoToDungeon");
    advance(0.5);
  }
  void enter(int goal) {
    Player(world()).slide("floorSelect_Slider", goal);
    advance(0.5);
    tap("Run_Entry_The_Dungeon");
  }
  void waitForResult() {
    // Waits up to 150 seconds of the game, in quarters. A failed assertion leaves this helper but
    // not the test that called it.
    for (int i = 0; i < 600 && !shown("ResultPanel"); ++i) advance(0.25);
    ASSERT_TRUE(shown("ResultPanel"));
    advance(0.5);  // the way to the next run rests at first
  }
};

TEST_F(RearScreens, ARunKeepsToItsOwnRecordAndKnowsNoLimitation) {
  open(50'000'000);
  // A limitation that would apply to the main dungeon, set to show that it has no say here.
  dungeon().is_Limitation_Enable = true;
  saved<LimitationData>().return_Fix_Floor = 40;
  EXPECT_FALSE(shown("limitationCard"));
  enter(100);
  EXPECT_EQ(stamina(), 500 - 60);
  EXPECT_TRUE(shown("blueSpritStoneFrame"));
  waitForResult();
  EXPECT_EQ(text("clearFloor"), "100層に到達");
  // The boss gives four; monsters may add some by luck.
  EXPECT_GE(purse().balance(Currency::BlueSpriteStone), 4);
  EXPECT_EQ(text("dropSpecial_TMP"), std::to_string(purse().balance(Currency::BlueSpriteStone)));
  EXPECT_EQ(dungeon().rearHighestReachedFloor, 100);
  // The goal and the mission belong to the main dungeon and must stay as they were.
  EXPECT_EQ(dungeon().the_Goal_Floor, DungeonAttackData{}.the_Goal_Floor);
  EXPECT_EQ(saved<MainMissionData>().reach_New_Floor_Count_Mission, 0);
  EXPECT_EQ(logged("裏ダンジョンの100層を初めてクリアしました"), 1u);
  tap("ReturnFromBattleResult");
  EXPECT_TRUE(shown("stoneFrame"));
  EXPECT_FALSE(shown("blueSpritStoneFrame"));
}

TEST_F(RearScreens, OneMoreRunFollowsAtEverySpeed) {
  open(50'000'000);
  enter(1);
  // Starts at the highest speed, as `open` saved it, and goes one lower with each new run.
  for (const char* speed : {"×20", "×5", "×2"}) {
    EXPECT_EQ(text("gameSpeed_TMP"), speed);
    waitForResult();
    tap("OneMoreEntreDungeon");
    tap("Button_SpeedDown");
  }
  waitForResult();
  tap("OneMoreEntreDungeon");
  tap("Button_Run_AutoMode");
  waitForResult();
  // Long enough for the auto mode to begin a run by itself. That is the sixth entry, at 3 stamina
  // each.
  advance(5.1);
  EXPECT_EQ(stamina(), 500 - 6 * 3);
  EXPECT_FALSE(dungeon().is_AutoModeActive) << "the main dungeon has its own";
}

TEST_F(RearScreens, AFrameShowsItsOwnLogAndAWipeOutPaysNothing) {
  open(3000);
  enter(50);
  const std::string second = *saved<PartyMember>().rearParty[1];
  const auto choose = [&](size_t frame) {
    world().find("rearFrames_Battle")->get<Rows>()->row(frame).get<Button>()->tap();
  };
  // Only frame 1 is expected to hold somebody; frame 5 shows the sign for an empty one.
  choose(5);
  EXPECT_TRUE(shown("noCharacterFrame"));
  choose(1);
  EXPECT_EQ(text("charaName_TMP"), second);
  waitForResult();
  EXPECT_TRUE(shown("dungeonResult_Failed"));
  EXPECT_EQ(dungeon().rearHighestReachedFloor, 0);
  tap("OneMoreEntreDungeon");
  EXPECT_EQ(text("charaName_TMP"), second) << "the choice stays";
  tap("button_RearGrowth");
  EXPECT_TRUE(shown("battleGrowth"));
}

TEST_F(RearScreens, ARunThatCannotStartLeadsHomeAndCostsNothing) {
  open(3000);
  auto& monsters = const_cast<DungeonRules&>(rearDungeon()).enemies.monsters;
  // Without monsters the run cannot be built. These are the shared tables, not a copy, so they are
  // put back right after the try.
  auto kept = std::exchange(monsters, {});
  enter(10);
  monsters = std::move(kept);
  EXPECT_TRUE(shown("HomeCanvas"));
  // Nothing may be taken for a run that did not begin.
  EXPECT_EQ(stamina(), 500);
  EXPECT_EQ(logged("[RearStageController.OnEnable] で致命的な例外が発生"), 1u);
}

}  // namespace
}  // namespace mirewell
