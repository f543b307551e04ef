// How each character fights: a minute against a target that does not strike back.
#include "dungeon/run/acts.h"
#include "dungeon/run_test.h"

namespace mirewell {
namespace {

// Measures characters against a target with known values and checks the exact HP it loses, then
// turns to parties that are being hurt and to those who heal or shield them. `with` fills the
// shared setup and builds a run from it; `atTheTarget` carries that run to just before the first
// strike, so that counting starts at the same point for those who shoot and those who walk. Some
// checks go below the run and ask a `Figure` or a `Stage` directly, where timing would blur the
// numbers.
struct Minute {
  const char* key;
  std::array<int, 4> skills;
  int fewest, most;              // strikes
  int64_t loss;                  // of one
  int64_t every = 0, extra = 0;  // each so many strikes take so much more
};

// An attack of 1,000 takes 500 from who has no defence. Who shoots does so every two seconds, whoever touches is thrown
// back and runs again for about 1.8.
const Minute minutes[] = {{"Maca", {150}, 30, 30, 750},
                          {"Nina", {150}, 30, 30, 750},
                          {"Elze", {150}, 30, 30, 750},
                          {"Yorra", {150}, 30, 30, 750},
                          {"Hina", {150}, 30, 30, 750},
                          {"Mocoja", {150}, 30, 30, 750},
                          {"Mare", {150}, 30, 30, 750},
                          {"Oriel", {150}, 30, 30, 750},
                          {"Koakuma", {150, 0, 1, 10}, 30, 30, 750},
                          {"Clafouti", {150}, 30, 30, 500},
                          {"Praline", {150}, 30, 30, 500},
                          {"Ranfa", {150, 0, 20}, 38, 38, 750},
                          {"Sitri", {150, 0, 20}, 38, 38, 750},
                          {"Momo", {150, 0, 0, 50}, 30, 30, 3 * 750},
                          {"Noel", {0, 0}, 30, 30, 500},
                          {"Bilibo", {150}, 31, 36, 500},
                          {"Biscuit", {150}, 31, 36, 500},
                          {"Golem", {150}, 31, 36, 500},
                          {"Gemgel", {150}, 31, 36, 500},
                          {"Sucette", {150}, 31, 36, 500},
                          {"Dovrin", {30, 0, 1, 5}, 31, 36, 500},
                          {"Prau", {150}, 31, 36, 750},
                          {"Serine", {150}, 31, 36, 750},
                          {"Fee", {150, 0, 3, 5}, 31, 36, 750},
                          {"Merle", {150, 0, 20}, 31, 36, 750},
                          {"Vavad", {150}, 31, 36, 2 * 750},
                          {"Roro", {100, 1}, 31, 36, 500 + 100},
                          {"Schnee", {50, 300}, 31, 36, 1500},
                          {"Tsubaki", {3, 300}, 31, 36, 500, 3, 1000},
                          {"Boxman", {300}, 1, 1, 1500},
                          {"Elena", {}, 0, 0, 0},
                          {"Aira", {}, 0, 0, 0},
                          {"Sethra", {}, 0, 0, 0},
                          {"Jerrychris", {}, 0, 0, 0},
                          {"Mashiro", {}, 0, 0, 0},
                          {"Kanure", {}, 0, 0, 0},
                          {"Quenna", {}, 0, 0, 0},
                          {"Suu", {}, 0, 0, 0}};

class Kits : public RunTest {
 protected:
  DungeonRules rules = dummyRules();
  // Points at the member above, so changes a test makes to `rules` belong before the call of
  // `with`.
  RunSetup setup{.rules = &rules, .goal = 100, .skipFrom = 100};

  DungeonRun with(std::initializer_list<FigureValues> party, int seed = 1) {
    // Overwrites just the first frames of `setup`, which keeps its party between calls. A smaller
    // party after a larger one would still have the old figures behind it.
    std::ranges::copy(party, setup.party.begin());
    return {setup, Random(seed)};
  }
  // The net loss: anything the target regained would be missing from it.
  static int64_t lost(const DungeonRun& run) {
    const Enemy& target = run.stage().enemies.front();
    return target[Strength::MaxHp] - target.hp;
  }
  // Up to the moment before the first strike.
  static DungeonRun atTheTarget(DungeonRun run) {
    while (!run.ended()) {
      // Tries the step on a copy and keeps it if the target lost nothing. The run handed back
      // therefore strikes at its very next `advance`.
      DungeonRun next = run;
      next.advance();
      if (lost(next) > 0) break;
      run = next;
      // Ends the search for characters who do not strike at all, such as the healers with 0
      // strikes in the table.
      if (run.stage().now > 20 * ticksPerSecond) break;
    }
    return run;
  }
};

TEST_F(Kits, StrikeAsTheirRowsSay) {
  for (const Minute& minute : minutes) {
    DungeonRun run = atTheTarget(with({values(minute.key, 1000, minute.skills)}));
    Ticks last = -1;
    int strikes = 0;
    for (Ticks end = run.stage().now + 60 * ticksPerSecond; !run.ended() && run.stage().now < end;) {
      // Hits that share a tick are one strike. Momo's row thus gives 30 strikes of 3 * 750, not 90
      // of 750.
      if (all<EnemyHit>(run.advance()).empty() || run.stage().now == last) continue;
      last = run.stage().now;
      ++strikes;
    }
    EXPECT_GE(strikes, minute.fewest) << minute.key;
    EXPECT_LE(strikes, minute.most) << minute.key;
    // Whole groups count: at 31 strikes Tsubaki has completed 10 groups of three, which makes 31 *
    // 500 + 10 * 1000 = 25,500.
    const int64_t extra = minute.every == 0 ? 0 : strikes / minute.every * minute.extra;
    EXPECT_EQ(lost(run), strikes * minute.loss + extra) << minute.key;
  }
  EXPECT_EQ(std::size(minutes) + 1, characterTable().size()) << "every character needs a row above; Bell follows below";
}

TEST_F(Kits, SomeCutACriticalValueOnlyAtTheEnd) {
  const struct {
    const char* key;
    std::array<int, 4> skills;
    int64_t amount;  // of the hit, or of the extra heal
  } cases[] = {
      {"Prau", {125}, 1879}, {"Tsubaki", {1, 125}, 1880}, {"Mashiro", {100, 25}, 375}, {"Kanure", {100, 1}, 376}};
  // The uneven 1003 shows where fractions are dropped, the critical factor being 1.5. Prau: 1003 *
  // 1.25 is cut to 1253, and 1.5 times that to 1879. Tsubaki keeps 1253.75 and ends at 1880.
  // Mashiro and Kanure differ in the same way over a quarter of 1003, with 375 and 376.
  for (const auto& [key, skills, amount] : cases) {
    FigureValues own = values(key, 1003, skills);
    own.criticalRatio = 100;
    Figure figure(own);
    Random random(1);
    // Healers have no strike to measure, so their extra heal is asked for instead.
    const bool heals = figure.kit().way == Way::Heals;
    EXPECT_EQ(heals ? figure.tend(random).extra : figure.strike(0, random).hits[0].amount, amount) << key;
  }
}

TEST_F(Kits, BellBurstsByTheClock) {
  DungeonRun run = with({values("Bell", 1000, {150, 0, 20, 10})});
  std::map<int64_t, size_t> hits;
  while (run.stage().now < 60 * ticksPerSecond) {
    const size_t count = all<EnemyHit>(run.advance()).size();
    // Keyed by whole seconds, a later step replacing an earlier one of the same second. `at` below
    // throws if a second had no hit.
    if (count > 0) hits[run.stage().now / ticksPerSecond] = count;
  }
  EXPECT_EQ(hits.at(18), 1u);
  EXPECT_EQ(hits.at(20), 4u);
  // Still four at 28 and one again at 30; the next burst is there at 50, twenty seconds after this
  // one is over.
  EXPECT_EQ(hits.at(28), 4u);
  EXPECT_EQ(hits.at(30), 1u);
  EXPECT_EQ(hits.at(50), 4u);
}

TEST_F(Kits, NoelGrowsWithEachStrikeUpToALimit) {
  DungeonRun run = atTheTarget(with({values("Noel", 1000, {10, 3})}));
  std::vector<int64_t> losses;
  for (const EnemyHit& hit : all<EnemyHit>(play(run, 10))) losses.push_back(hit.loss);
  // Ten percent of 500 is added per strike, three times at most. Ten seconds hold five strikes,
  // two seconds apart.
  EXPECT_EQ(losses, (std::vector<int64_t>{500, 550, 600, 650, 650}));
}

TEST_F(Kits, MomosBurstLastsThreeSeconds) {
  DungeonRun run = atTheTarget(with({values("Momo", 1000, {100, 0, 100, 50})}));
  std::vector<Ticks> moments;
  const Ticks begin = run.stage().now;
  while (run.stage().now < begin + 7 * ticksPerSecond) {
    // Seconds since the first strike, rounded down. One hit in each shows the halved wait of a
    // burst; without it they would come every two seconds.
    if (!all<EnemyHit>(run.advance()).empty()) moments.push_back((run.stage().now - begin) / ticksPerSecond);
  }
  EXPECT_EQ(moments, (std::vector<Ticks>{0, 1, 2, 3, 4, 5, 6})) << "the next one begins when the last is over";
}

TEST_F(Kits, MomosFailedRollEndsHerShortWait) {
  Figure momo(values("Momo", 1000, {100, 0, 0, 50}));
  Random random(1);
  // Puts her in a burst by hand. Her third skill value is 0, so the roll in `strike` fails, and
  // the wait goes from one second back to two.
  momo.burst = {50, 180};
  EXPECT_EQ(momo.secondsToNext({}, 10, random), 1);
  momo.strike(10, random);
  EXPECT_EQ(momo.secondsToNext({}, 10, random), 2);
}

TEST_F(Kits, WeakenWhomTheyStrike) {
  BossRow& target = rules.enemies.bosses.front();
  target.strengths = {.maxHp = 1'000'000, .attack = 1000, .defence = 400, .magicDefence = 400};
  DungeonRun run = with({values("Merle", 1000, {100, 0, 50}), values("Fee", 1000, {100, 0, 30, 300})});
  const int64_t attack = target.strengths.attack;
  play(run, 5);
  // Read from the enemy on the stage, whose strengths change while the row in `rules` keeps its
  // own: the attack falls by a flat 300, the magic defence from 400 to half.
  EXPECT_EQ(run.stage().enemies.front()[Strength::Attack], attack - 300);
  EXPECT_EQ(run.stage().enemies.front()[Strength::MagicDefence], 200);
}

// --- healers and those who take blows otherwise ----------------------------------------------------------------------

class Hurt : public Kits {
 protected:
  // The party stands before a target that has already struck the first of them.
  Hurt() {
    rules.enemies.bosses.front().strengths.attack = 2000;
    // Keeps deadly strikes out of the fights, so that losses stay ordinary.
    rules.enemies.bosses.front().loop.deadlyEvery = 1'000'000;
  }
};

TEST_F(Hurt, AreHealedInTheOrderOfNeedAndBoosted) {
  FigureValues kanure = values("Kanure", 100, {0, 0, 5, 40});
  kanure.maxHp = {100'000, 100'000};
  DungeonRun run = with({values("Biscuit", 2000), values("Golem", 2000), kanure});
  const auto heals = all<FigureHealed>(play(run, 8));
  ASSERT_FALSE(heals.empty());
  EXPECT_EQ(heals.back().amount, 100);
  // Targets are frame numbers. As a set their order does not matter.
  EXPECT_EQ(std::set<int>(heals.back().targets.begin(), heals.back().targets.end()), (std::set{0, 1}))
      << "the two in the front line";
  // The boost of 40 percent on 2000.
  EXPECT_EQ(run.stage().party[0][Strength::Defence], 2800);
}

// The healer is the last of five, and all others are hurt: the first most.
TEST_F(Hurt, AreReachedByHealersOfSeveralOnlyNearby) {
  const struct {
    const char* key;
    std::array<int, 4> skills;
    float toTheFirst;  // ahead of the healer
    std::array<int64_t, 4> healed;
  } cases[] = {
      {"Kanure", {0, 2}, 4.4f, {1000, 1000, 0, 0}},
      {"Kanure", {100, 2}, -2.9f, {1000, 1000, 250, 250}},
      {"Quenna", {100, 1}, 0, {1000, 1000, 300, 0}},
      {"Suu", {100, 2}, 0, {1000, 500, 500, 0}},
      {"Kanure", {0, 2}, 4.6f, {0, 1000, 0, 0}},
      {"Suu", {100, 2}, -3.1f, {0, 500, 500, 0}},
      {"Elena", {}, 4.6f, {1000, 0, 0, 0}},
      {"Koakuma", {100, 0, 2, 30}, 0, {300, 300, 0, 0}},
      {"Koakuma", {100, 0, 2, 30}, -3.1f, {0, 300, 0, 0}},
  };
  // The distances lie on both sides of the limits: 4.4 ahead is reached and 4.6 is not, 2.9 behind
  // is and 3.1 is not. Who is too far off still uses up a place: at 4.6 Kanure heals the second
  // figure but not the third. Elena, who heals one, reaches the first even there.
  for (const auto& [key, skills, toTheFirst, healed] : cases) {
    const FigureValues friendly = values("Golem", 5000);
    // The stage is copied out, as the run it comes from is gone after this line.
    Stage stage = with({friendly, friendly, friendly, friendly, values(key, 1000, skills)}).stage();
    PartyFigure& healer = stage.party.back();
    healer.body.x = stage.enemies.front().body.x;
    for (PartyFigure& figure : stage.party) {
      figure.waiting = false;
      figure.body.x = healer.body.x;
      // Small, rising HP fixes the order of need, the first being worst off. The check subtracts
      // this start again and is left with the heal.
      if (&figure != &healer) figure.hp = 1 + figure.frame;
    }
    // Facing is the sign of the direction, so a positive distance means ahead of the healer
    // whichever way he looks.
    stage.party.front().body.x += toTheFirst * static_cast<float>(healer.body.facing);
    actParty(stage);
    for (size_t i = 0; i < healed.size(); ++i) {
      EXPECT_EQ(stage.party[i].hp - 1 - stage.party[i].frame, healed[i]) << key << " " << toTheFirst << " " << i;
    }
  }
}

TEST_F(Hurt, AreHealedByKoakumaWithEachOfHerHitsAndNeverWithout) {
  DungeonRun run = with({values("Biscuit", 100'000), values("Koakuma", 1000, {100, 0, 1, 30})});
  int hits = 0;
  while (run.stage().now < 10 * ticksPerSecond) {
    const std::vector<RunEvent>& events = run.advance();
    // Koakuma is in frame 1. The hits of Biscuit must not count, and each step is compared by
    // itself, so a heal that came a step late would show.
    const auto own = std::ranges::count(all<EnemyHit>(events), 1, &EnemyHit::frame);
    EXPECT_EQ(std::ssize(all<FigureHealed>(events)), own);
    hits += own > 0;
  }
  // Without hits the comparison above would hold for nothing.
  EXPECT_GT(hits, 2);
}

TEST_F(Hurt, GetTheExtraHealOfJerryChris) {
  DungeonRun run = with({values("Biscuit", 2000), values("Jerrychris", 333, {100, 50})});
  const auto heals = all<FigureHealed>(play(run, 8));
  ASSERT_GE(heals.size(), 2u);
  EXPECT_EQ(heals[heals.size() - 2].amount, 333);
  // Half of 333, cut down from 166.5.
  EXPECT_EQ(heals.back().amount, 166);
  EXPECT_TRUE(heals.back().additional);
}

TEST_F(Hurt, DovrinStandsBehindABarrierAgainAndAgain) {
  DungeonRun run = with({values("Dovrin", 100'000, {5})});
  int barriers = 0;
  for (const FigureHit& hit : all<FigureHit>(play(run, 29))) barriers += hit.barrier;
  EXPECT_EQ(barriers, 5);
}

TEST_F(Hurt, GemgelTakesLess) {
  const auto loss = [&](int chance) {
    DungeonRun run = with({values("Gemgel", 1000, {chance, 30})});
    return all<FigureHit>(play(run, 4)).at(0).loss;
  };
  EXPECT_EQ(loss(0), 750);
  // 30 percent less than 750. The chances 0 and 100 take luck out of it.
  EXPECT_EQ(loss(100), 525);
}

TEST_F(Hurt, QuennaRisesOnce) {
  DungeonRun run = with({values("Quenna", 100)});
  const auto events = play(run);
  EXPECT_EQ(all<FigureRose>(events).size(), 1u);
  // Two blows bring her down, but the one she rises from is not told as a fall.
  EXPECT_EQ(all<FigureFell>(events).size(), 1u);
  EXPECT_FALSE(run.cleared());
}

}  // namespace
}  // namespace mirewell
