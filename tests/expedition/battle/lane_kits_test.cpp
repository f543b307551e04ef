// What the characters do in a lane, and what is done to them.
#include "expedition/battle/lane_test.h"

namespace mirewell {
namespace {

using LaneKits = LaneTest;
using Amounts = std::vector<int64_t>;
using enum LaneEvent::Kind;

TEST_F(LaneKits, HitsAreScaledByRarityAndInterval) {
  // The hits are listed in order, so a case checks their number and size together. With haste
  // Nina's 5000 drop to 2500 while a third hit fits into the same 2.5 seconds. Noel climbs by 400
  // a hit, from 4076 to 4876, and then stays there, at two stacks.
  const struct {
    const char* key;
    std::array<int, 4> skills;
    std::vector<std::string> treasures;
    float seconds;
    Amounts hits;
  } cases[] = {
      {"Nina", {100}, {}, 2.5f, {5000, 5000}},
      {"Nina", {100}, {"ヘイストストーン", "フライブーツ"}, 2.5f, {2500, 2500, 2500}},
      {"Nina", {100}, {"石の斧", "黄金銃", "翼の剣"}, 1, {6200}},
      {"Tsubaki", {2, 200}, {"フライブーツ"}, 2.5f, {3750, 6750, 3750}},
      {"Bilibo", {}, {}, 2, {1522, 1522}},
      {"Vavad", {100}, {}, 1, {1446, 1446}},
      {"Momo", {100}, {}, 1.5f, {1357, 1357, 1357}},
      {"Momo", {100, 0, 100, 50}, {}, 1.5f, {1357, 1357, 1357, 1357, 1357, 1357}},
      {"Bell", {50, 0, 1, 2}, {}, 2.5f, {2538, 2538, 2538, 2538, 2538}},
      {"Noel", {13, 2}, {}, 6.5f, {4076, 4476, 4876, 4876}},
      {"Boxman", {300}, {}, 5, {4522}},
  };
  for (const auto& one : cases) {
    StagedLaneBattle battle(easy(one.treasures));
    battle.dummy();
    battle.figure(values(one.key, 1000, one.skills));
    battle.pass(one.seconds);
    EXPECT_EQ(battle.amounts(Dealt), one.hits) << one.key;
  }
}

TEST_F(LaneKits, NoHasteBringsAHitEveryStep) {
  LaneSetup setup = easy();
  setup.artifacts.Sleipnir = 1.5f;
  StagedLaneBattle battle(setup);
  battle.dummy();
  battle.figure(values("Nina", 1000, {100}));
  battle.pass(1);
  // The interval has a floor: ten hits in a second are one every 0.1 seconds. The hit shrinks
  // along with it to 250, a twentieth of Nina's 5000 without haste.
  EXPECT_EQ(battle.amounts(Dealt), Amounts(10, 250));
}

TEST_F(LaneKits, ElzesHitsAreMagic) {
  StagedLaneBattle battle(easy());
  battle.dummy().setStrength(Strength::MagicDefence, 24);
  battle.figure(values("Elze", 1000, {100}));
  battle.pass(1);
  // The hit is divided by the magic defence: 5000 / 24 gives 208 in whole numbers.
  EXPECT_EQ(battle.amounts(Dealt), Amounts{5000 / 24});
}

TEST_F(LaneKits, BlowsMeetAShareOfTheDefence) {
  const struct {
    const char* key;
    int defence;
    std::array<int, 4> skills;
    float spared;
    int attack, loss;
  } cases[] = {
      {"Nina", 300, {}, 0, 500, 30},        {"Nina", 300, {}, 0, 100, 1},
      {"Bilibo", 300, {}, 0, 500, 22},      {"Nina", 300, {}, 0.25f, 500, 22},
      {"Nina", 300, {}, 1.5f, 500, 0},      {"Golem", 309, {}, 0, 500, 20},
      {"Gemgel", 0, {100, 50}, 0, 1000, 5}, {"Schnee", 300, {0, 0, 100, 100}, 0, 500, 12},
  };
  for (const auto& one : cases) {
    // The values are changed before laneFigure() builds the figure, and suffer() is called without
    // a battle. Sparing a quarter of 30 gives 22.5, cut to 22. A weak blow of 100 still costs 1,
    // but a share above 1 brings the loss to 0, neither below it nor back up to 1.
    FigureValues own = values(one.key, 1000, one.skills);
    own.defence.value = one.defence;
    own.spared = one.spared;
    Random random(1);
    EXPECT_EQ(laneFigure(own, {}).suffer(one.attack, 0, random).loss, one.loss) << one.key;
  }
  EXPECT_EQ(laneFigure(values("Hina"), holding({"祝福の果実", "究極ナッツ", "死神の大鎌", "モーリーハム"})).hp, 400);
}

TEST_F(LaneKits, WhoReachesWhomDependsOnTheirHeights) {
  const struct {
    const char *figure, *monster;
    bool strikes, isStruck;
  } cases[] = {
      {"Tsubaki", "アワクラゲ", false, true}, {"Tsubaki", "リッチ", true, true},
      {"Nina", "アワクラゲ", true, true},     {"Yorra", "ヒノコ", true, false},
      {"Yorra", "アワクラゲ", true, true},    {"Yorra", "ミノタウロス", true, false},
  };
  for (const auto& one : cases) {
    StagedLaneBattle battle(easy());
    const LaneFigure& figure = battle.figure(values(one.figure, 100, {100}));
    const LaneMonster& monster = battle.monster(one.monster, 5.6f);
    // One tick is enough for both sides to strike, so hp below full shows who could reach whom.
    // Reach need not be mutual: アワクラゲ strikes Tsubaki, who cannot strike back.
    battle.tick();
    EXPECT_EQ(std::pair(monster.hpShare() < 1, figure.hpShare() < 1), std::pair(one.strikes, one.isStruck))
        << one.figure << one.monster;
  }
}

TEST_F(LaneKits, RunsOfHitsPushBack) {
  StagedLaneBattle battle(easy());
  LaneMonster& monster = battle.dummy();
  monster.body.hitsToPush = 4;
  // An act at time 0 is already due, so the monster strikes on the next tick. It is set again
  // before the second pass to bring the archer another blow.
  monster.nextAct = 0;
  const LaneFigure& archer = battle.figure(values("Momo", 1000, {100}));
  battle.pass(1);
  // Momo needs 1.5 seconds for three hits, so after one second the run is short of four and nobody
  // has moved. Both places have exact float forms and need no tolerance.
  EXPECT_EQ(std::pair(archer.body.x, monster.body.x), std::pair(5.0f, 5.5f));
  monster.nextAct = 0;
  battle.pass(2);
  EXPECT_LT(archer.body.x, 4.5f);
  EXPECT_GT(monster.body.x, 6.1f);
}

TEST_F(LaneKits, TheThousandthShotIsDeadlyAndQuennaRisesOnce) {
  StagedLaneBattle battle(easy());
  const LaneFigure& quenna = battle.figure(values("Quenna"));
  LaneMonster& shooter = battle.monster("ヒノコ", 6);
  for (const bool stands : {true, false}) {
    // With 999 strikes behind it, the next is the thousandth. The count is put back for the second
    // round, where the same shot must keep Quenna down after the first left her standing at full
    // health.
    shooter.strikes = 999;
    shooter.nextAct = 0;
    battle.tick();
    EXPECT_EQ(quenna.body.standing(), stands);
    EXPECT_EQ(quenna.hpShare() == 1, stands);
  }
}

TEST_F(LaneKits, WeakeningsWorkSideBySideAndEnd) {
  StagedLaneBattle battle(easy());
  const LaneMonster& monster = battle.dummy(5.5f, 30);
  battle.figure(values("Merle", 1, {0, 0, 20}));
  battle.figure(values("Fee", 1, {0, 0, 3, 500}));
  battle.figure(values("Roro", 1, {40, 3}));
  battle.tick();
  // Without the figures nothing can renew the effects or add hits. The weakenings must live on in
  // the monster and run out by themselves.
  battle.field_.figures.clear();
  // Merle's 20 takes a fifth off the magic defence, from 30 to 24, while the attack sinks to 0.
  EXPECT_EQ(std::pair(monster[Strength::MagicDefence], monster[Strength::Attack]), std::pair(24L, 0L));
  // Read after the first tick, so the 80 lost below come from the lasting effect and not from the
  // opening hits.
  const int64_t hp = monster.hp;
  battle.pass(5);
  EXPECT_EQ(std::pair(monster[Strength::MagicDefence], monster[Strength::Attack]), std::pair(30L, 247L));
  EXPECT_EQ(hp - monster.hp, 80);
}

TEST_F(LaneKits, PralineSlowsAWalkerAndHoldsOneWhoStands) {
  for (const float pace : {-0.4f, 0.0f}) {
    StagedLaneBattle battle(easy());
    LaneMonster& monster = battle.dummy(7);
    monster.body.speed = -0.4f;
    monster.body.pace = pace;
    battle.figure(values("Praline", 1, {3, 25}));
    battle.pass(2.5f);
    // The walker covers 0.4 times 0.75 times 2.5, which is 0.75, and ends at 6.25. With a pace of
    // 0 the product is 0 and the monster stays at 7.
    EXPECT_NEAR(monster.body.x, 7 + pace * 0.75f * 2.5f, 0.01);
  }
}

TEST_F(LaneKits, SomeBringCost) {
  for (const auto& [key, gains] : std::map<std::string, Amounts>{
           {"Sucette", {1, 1}}, {"Clafouti", {8, 8}}, {"Bilibo", {3, 3}}, {"Biscuit", Amounts(7, 1)}, {"Golem", {}}}) {
    StagedLaneBattle battle(easy());
    battle.dummy();
    battle.figure(values(key, 1, {key == "Biscuit" ? 100 : 5, 3}));
    battle.pass(9.1f);
    // Golem's empty list matters too: the pool refills with time, and that refill must not be
    // reported as a Cost event.
    EXPECT_EQ(battle.amounts(Cost), gains) << key;
  }
}

TEST_F(LaneKits, HealersTendTheWeakestButNeverThemselvesAlone) {
  const struct {
    const char* key;
    std::array<int, 4> skills;
    size_t others;
    Amounts heals;
  } cases[] = {
      {"Elena", {}, 0, {}},
      {"Elena", {}, 2, {100}},
      {"Jerrychris", {100, 50}, 1, {48, 24}},
      {"Kanure", {}, 1, {100}},
      {"Kanure", {100, 1}, 4, {100, 100, 25, 25}},
      {"Suu", {100, 2}, 7, {100, 50, 50}},
      {"Koakuma", {100, 0, 2, 60}, 3, {60, 60, 60, 60}},
  };
  for (const auto& one : cases) {
    StagedLaneBattle battle(easy());
    battle.dummy();
    battle.figure(values(one.key, 1200, one.skills)).hp = 300;
    for (size_t i = 0; i < one.others; ++i) battle.figure(values("Golem")).hp = 100;
    // The weakest of all stands in another lane and must not draw a heal. If lanes were ignored,
    // the case with no others would no longer be empty.
    battle.figure(values("Golem"), 5, Lane::Upper).hp = 1;
    battle.pass(2.1f);
    EXPECT_EQ(battle.amounts(Healed), one.heals) << one.key;
  }
}

TEST_F(LaneKits, BoostsAreSharesOfTheMomentAndLeaveNothingBehind) {
  StagedLaneBattle battle(easy());
  battle.dummy();
  LaneFigure& golem = battle.figure(values("Golem"));
  golem.hp = 1;
  battle.figure(values("Aira", 1, {3, 10}), 4);
  battle.figure(values("Mashiro", 1, {0, 0, 5, 10}), 4);
  battle.pass(2);
  // Golem was added first, so erasing from the second figure on removes both givers, who can then
  // renew nothing, and keeps the reference to Golem usable.
  battle.field_.figures.erase(battle.field_.figures.begin() + 1, battle.field_.figures.end());
  // One boost adds 10 percent of 1000, the next 10 percent of the 1100 reached by then, which
  // makes 1210. When the first ends, its own 100 go and 1110 remain; then the 110 go as well.
  for (const int64_t attack : {1210, 1110, 1000}) {
    EXPECT_EQ(golem[Strength::Attack], attack);
    battle.pass(3);
  }
}

TEST_F(LaneKits, ABoostTakesNoShareOfNoelsStacks) {
  Figure noel = laneFigure(values("Noel", 1000, {10, 2}), {});
  Random random(1);
  const auto hit = [&] { return noel.strike(0, random).hits[0].amount; };
  EXPECT_EQ(hit(), 1000);
  receiveAsNumbers(noel, {.source = &noel, .changes = Strength::Attack, .percent = 20, .end = 10});
  // The first hit left a stack of 10 percent of 1000, hence the 100. This hit leaves 120, reckoned
  // on the boosted 1200 without the older stack.
  EXPECT_EQ(hit(), 1200 + 100);
  // Time 10 is the end given to the boost, so it is gone before the third hit.
  noel.pass(0, 10);
  EXPECT_EQ(hit(), 1000 + 100 + 120) << "a stack keeps what the boost gave it";
}

TEST_F(LaneKits, AnEasyMonsterFallsToTwoHitsOfSitriAndSixStrikesOfVavad) {
  for (const auto& [key, hits] : {std::pair("Sitri", 2u), {"Vavad", 12u}}) {
    StagedLaneBattle battle(easy());
    FigureValues own = laneValuesAt(laneCharacter(key), 10);
    // Critical hits would make the number of hits depend on chance.
    own.criticalRatio = 0;
    battle.figure(own);
    battle.dummy(5.5f, 21).hp = 280;
    battle.pass(10);
    // Hits stop once the monster has fallen, so their number is what 280 hp take. Vavad lands two
    // hits with each strike, hence 12 for six strikes.
    EXPECT_EQ(battle.amounts(Dealt).size(), hits) << key;
  }
}

// In a minute beside a hurt friend and before a target, each deals or heals something worth its cost.
TEST_F(LaneKits, NoCardIsUselessForItsCost) {
  for (const CharacterRow& row : characterTable()) {
    StagedLaneBattle battle(easy());
    const LaneMonster& target = battle.dummy(5.5f, 21);
    LaneFigure& hurt = battle.figure(values("Golem", 100'000));
    hurt.hp = 1;
    // The friend must not act, or its blows would be counted for the card under test.
    hurt.nextAct = never;
    battle.figure(laneValuesAt(row, 10));
    battle.pass(60);
    const int64_t dealt = target[Strength::MaxHp] - target.hp, healed = hurt.hp - 1;
    // Healing weighs three times as much as damage. A card that costs 5 reaches 30 with 150 damage
    // or with 50 healed.
    EXPECT_GE((dealt + 3 * healed) / row.cost, row.key == "Boxman" ? 10 : 30) << row.key;
  }
}

}  // namespace
}  // namespace mirewell
