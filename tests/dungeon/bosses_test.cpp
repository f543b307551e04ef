// What bosses do beside striking. The party of these tests cannot fall.
#include "dungeon/run_test.h"

namespace mirewell {
namespace {

// Starts a run right at a boss's floor, with a party that outlives it, and reads what the boss
// does from the events of the run. `meet` first adapts the fixture's rules, then builds the run on
// them; `strikes` and `play` move it on, by the boss's strikes or by seconds. What a call returns
// is gone for the next one, so the order of calls decides which events a check sees.
class Bosses : public RunTest {
 protected:
  // A copy, so that a test can change boss rows without touching the shared tables. Runs get a
  // pointer to it, so it has to outlive them.
  DungeonRules rules = mainDungeon();

  static FigureValues immortal(const char* key, int attack, const std::array<int, 4>& skills = {}) {
    FigureValues figure = values(key, attack, skills);
    figure.maxHp = {2'000'000'000, 0};
    return figure;
  }
  // The boss has HP for as long as a test wants.
  DungeonRun meet(int floor, std::initializer_list<FigureValues> party, int64_t hp = 1'000'000'000'000) {
    BossRow& boss = *std::ranges::find(rules.enemies.bosses, floor, &BossRow::floor);
    boss.strengths.maxHp = hp;
    // Puts the deadly strike out of reach of these fights.
    boss.loop.deadlyEvery = 1'000'000;
    RunSetup setup{.rules = &rules, .goal = floor, .skipFrom = floor};
    std::ranges::copy(party, setup.party.begin());
    return {setup, Random(1)};
  }
  static const Enemy& boss(const DungeonRun& run) { return run.stage().enemies.front(); }
  // Until so many single strikes have come.
  static std::vector<RunEvent> strikes(DungeonRun& run, int count) {
    // `count` is the boss's total since the run began, not a number of further strikes. After 99,
    // asking for 100 plays one more, and the events returned are those since the last call.
    std::vector<RunEvent> events;
    while (boss(run).state.strikes < count) std::ranges::copy(run.advance(), std::back_inserter(events));
    return events;
  }
};

TEST_F(Bosses, OfBothDungeonsMakeEachOfTheirMoves) {
  for (const DungeonRules* dungeon : {&mainDungeon(), &rearDungeon()}) {
    for (const BossRow& row : dungeon->enemies.bosses) {
      for (const BossMove& move : row.moves) {
        // Each move starts from fresh rules, because the lines below strip the boss down to that
        // one move.
        rules = *dungeon;
        BossRow& alone = *std::ranges::find(rules.enemies.bosses, row.floor, &BossRow::floor);
        alone.healPerSecond = 0;
        alone.moves = {move};
        alone.moves.front().every = 0;
        DungeonRun run = meet(row.floor, {immortal("Elena", 1)});
        run.setSpeed(highestSpeed);
        // Leaves room for a healing move, which could not show at full HP. Both values below are
        // read after this.
        const_cast<Enemy&>(boss(run)).hp /= 2;
        const int64_t attack = boss(run)[Strength::Attack], hp = boss(run).hp;

        const BossState& state = boss(run).state;
        // Overwritten at each step, so what stays are the events of the step that reaches the
        // move's moment. Six more seconds are added to show that it comes once.
        std::vector<RunEvent> events;
        while (state.strikes < move.strike || state.seconds < move.second) events = run.advance();
        std::ranges::copy(play(run, 6), std::back_inserter(events));
        const std::string which = row.key + " at " + std::to_string(std::max(move.strike, move.second));
        EXPECT_EQ(all<BossMoved>(events).size(), 1u) << which;
        EXPECT_EQ(boss(run)[Strength::Attack] - attack, move.attack) << which;
        EXPECT_EQ(boss(run).hp - hp, move.heal) << which;
      }
    }
  }
}

TEST_F(Bosses, GrowAtTheirStrikes) {
  DungeonRun run = meet(500, {immortal("Biscuit", 1)});
  const int64_t attack = boss(run)[Strength::Attack];
  // The rises are totals over the first attack, and the counts must ascend because `strikes` can
  // only go forward. Between 300 and 400 nothing is added.
  const std::pair<int, int64_t> rises[] = {{61, 0}, {62, 150}, {150, 350}, {300, 750}, {400, 750}};
  for (const auto& [count, rise] : rises) {
    strikes(run, count);
    EXPECT_EQ(boss(run)[Strength::Attack], attack + rise) << "after " << count;
  }
}

TEST_F(Bosses, StayBeatenWhenTheirHealComesInTheSameStep) {
  // Stops one step short of the heal, so that the next `advance` has to deal with both the heal
  // and the HP of 0.
  DungeonRun run = meet(900, {immortal("Biscuit", 1)});
  while (boss(run).state.nextHeal > run.stage().now + 1) run.advance();
  const_cast<Enemy&>(boss(run)).hp = 0;
  run.advance();
  EXPECT_TRUE(boss(run).dying);
}

TEST_F(Bosses, HealAsTheSecondsPass) {
  // One huge hit makes room for the heals. The attack then drops to 0, so that the HP changes by
  // healing alone: 10 times 20,000 in ten seconds.
  DungeonRun run = meet(900, {immortal("Clafouti", 10'000'000)});
  while (all<EnemyHit>(run.advance()).empty()) continue;
  const int64_t hp = boss(run).hp;
  run.update(0, immortal("Clafouti", 0));
  const std::vector<BossHealed> heals = all<BossHealed>(play(run, 10));
  EXPECT_EQ(boss(run).hp, hp + 200'000);
  EXPECT_EQ(std::ranges::count(heals, 20'000, &BossHealed::amount), 10);

  // Of a heal of 20,000 only 5,000 fit below the maximum.
  const_cast<Enemy&>(boss(run)).hp = boss(run)[Strength::MaxHp] - 5'000;
  const std::vector<BossHealed> last = all<BossHealed>(play(run, 1));
  ASSERT_EQ(last.size(), 1u);
  EXPECT_LT(last.front().amount, 6'000) << "only what it has regained is told";
}

TEST_F(Bosses, StrikeTheWholePartyWhenTheirPictureHasComeSoFar) {
  DungeonRun run = meet(400, {immortal("Elena", 1), immortal("Aira", 1), immortal("Suu", 1)});
  EXPECT_TRUE(all<BossMoved>(strikes(run, 99)).empty());
  EXPECT_EQ(all<BossMoved>(strikes(run, 100)).size(), 1u);
  std::array<int, 3> hits{};
  // The events of the 100th strike itself were returned above, so these are hits that land after
  // it.
  for (const FigureHit& hit : all<FigureHit>(play(run, 0.6))) ++hits[static_cast<size_t>(hit.frame)];
  for (const int count : hits) EXPECT_GE(count, 2);
}

TEST_F(Bosses, SendServants) {
  DungeonRun run = meet(600, {immortal("Elena", 1)});
  const auto servants = [](const std::vector<RunEvent>& events) {
    return std::ranges::count(all<FigureHit>(events), FigureHit::Way::Servant, &FigureHit::way);
  };
  EXPECT_EQ(servants(strikes(run, 39)), 0);
  strikes(run, 40);
  // Ten in five seconds is one every half second.
  EXPECT_EQ(servants(play(run, 5)), 10);
  strikes(run, 300);
  EXPECT_EQ(servants(play(run, 5)), 50) << "two of them, every fifth of a second";
}

TEST_F(Bosses, StandBehindAShieldWhoseBreakingSlowsTheParty) {
  DungeonRun run = meet(700, {immortal("Momo", 1000, {100}), immortal("Vavad", 1000, {100})});
  play(run, 15.1);
  const int64_t hp = boss(run).hp;
  const auto events = play(run, 44);
  const auto taken = all<ShieldHit>(events);
  ASSERT_EQ(taken.size(), 90u);
  EXPECT_EQ(taken.back().left, 0);
  EXPECT_LT(boss(run).hp, hp);
  EXPECT_EQ(all<FigureSlowed>(events).at(0).percent, 10);
  // There is such an event, or `at(0)` above would have thrown.
  const auto slowed =
      std::ranges::find_if(events, [](const RunEvent& event) { return std::holds_alternative<FigureSlowed>(event); });
  EXPECT_TRUE(std::holds_alternative<FigureHit>(*std::prev(slowed))) << "the log tells the blow first";
  EXPECT_FLOAT_EQ(run.stage().party[0].slowed, 0.1f);
}

TEST_F(Bosses, LiftTheSlowWhenTheyFall) {
  DungeonRun run = meet(700, {immortal("Momo", 1000, {100}), immortal("Vavad", 1000, {100})}, 100'000'000);
  play(run, 55);
  ASSERT_GT(run.stage().party[1].slowed, 0);
  // Ends the fight by changing the first figure. The second, whose slow is checked, is left alone,
  // so the boss's fall must be what lifts it.
  run.update(0, immortal("Momo", 2'000'000'000, {100}));
  play(run);
  EXPECT_TRUE(run.cleared());
  EXPECT_EQ(run.stage().party[1].slowed, 0);
  EXPECT_EQ(run.stage().party[1].stride, 1);
}

TEST_F(Bosses, LearnToResistMagic) {
  DungeonRun run = meet(800, {immortal("Clafouti", 1'000'000), immortal("Maca", 1'000'000, {100})});
  // Plays three more seconds at each call, so the order of the calls counts. It gives 0 if no hit
  // of that kind comes.
  const auto lossOf = [&](HitKind kind) {
    for (const EnemyHit& hit : all<EnemyHit>(play(run, 3))) {
      if (hit.kind == kind) return hit.loss;
    }
    return int64_t{0};
  };
  play(run, 3);
  // Half the attack less a quarter of the defence. The same value serves for both kinds of hit
  // until the resistance takes 200,000 off magic.
  const int64_t full = 500'000 - boss(run)[Strength::Defence] / 4;
  EXPECT_EQ(lossOf(HitKind::Magic), full);
  play(run, 6);
  EXPECT_EQ(lossOf(HitKind::Magic), full - 200'000);
  EXPECT_EQ(lossOf(HitKind::Physics), full);
}

TEST_F(Bosses, AndMonstersStrikeDeadlyInTheEnd) {
  RunSetup setup{.rules = &rules, .party = {immortal("Elena", 1)}, .goal = 1};
  DungeonRun run(setup, Random(1));
  // The first strike comes at 0.6 seconds and 59 more follow every 1.4, from three monsters: 180
  // hits, the last of which takes 245,000.
  const auto hits = all<FigureHit>(play(run, 0.6 + 59 * 1.4));
  ASSERT_EQ(hits.size(), 3u * 60);
  EXPECT_EQ(std::ranges::count(hits, FigureHit::Way::Deadly, &FigureHit::way), 3);
  EXPECT_EQ(hits.back().loss, 49 * 10'000 / 2);
}

}  // namespace
}  // namespace mirewell
