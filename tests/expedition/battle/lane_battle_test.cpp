// The lane battle's frame: cost, hand, wave, bases, and how it ends.
#include <set>

#include "characters/artifact_buffs.h"
#include "expedition/battle/lane_test.h"

namespace mirewell {
namespace {

using LaneRules = LaneTest;
using Kind = LaneMonster::Kind;

// A tick before begin() leaves the clock at 0 and the field empty. A second begin() changes
// nothing: it must neither grant more starting cost nor put the 14 monsters down again.
TEST_F(LaneRules, NothingMovesBeforeItBegins) {
  LaneBattle battle(usualLaneSetup(difficulties().front()));
  battle.tick();
  EXPECT_EQ(battle.field().now, 0);
  EXPECT_TRUE(battle.field().monsters.empty());
  battle.begin();
  battle.begin();
  EXPECT_EQ(battle.field().cost.current(), 1);
  EXPECT_EQ(battle.field().monsters.size(), 14u);
}

TEST_F(LaneRules, CostRefillsAndRanksUp) {
  StagedLaneBattle battle(easy());
  const CostPool& cost = battle.field().cost;
  // The rank-up is refused at 13.4 seconds and granted at 13.5, which pins the moment its price is
  // reached to a tenth of a second.
  battle.pass(13.4f);
  EXPECT_FALSE(battle.rankUp());
  battle.pass(0.1f);
  EXPECT_TRUE(battle.rankUp());
  EXPECT_EQ(std::tuple(cost.current(), cost.most(), cost.rankUpPrice()), std::tuple(0, 45, 25));
  // 70 seconds are enough to pay for each further rank. The first rank-up led to rank 2 and three
  // more lead to 5, so the fourth try is refused and leaves 120 in the pool.
  for (int i = 0; i < 4; ++i) {
    battle.pass(70);
    EXPECT_EQ(battle.rankUp(), i < 3);
  }
  EXPECT_EQ(std::tuple(cost.rank(), cost.current()), std::tuple(5, 120));
}

TEST_F(LaneRules, TreasuresChangeTheCost) {
  const StagedLaneBattle cursed(easy({"冷たい牛乳", "おいしいチーズ", "呪いのネックレス"}));
  EXPECT_EQ(cursed.field().cost.current(), 10);
  StagedLaneBattle quick(easy({"クトルストーン", "星の石"}));
  quick.pass(10.5f);
  EXPECT_EQ(quick.field().cost.current(), 11);
}

TEST_F(LaneRules, TreasuresSteerTheFirstHand) {
  LaneSetup setup = usualLaneSetup(difficulties().front());
  setup.treasures = holding({"導きの青い蝶", "幸運のグングリノ", "ペロペロキャンディ", "高級チョコレート"});
  // The constructor already fills the hand: begin() is not called here, yet each slot holds a
  // card, in the order the treasures bring about.
  const LaneBattle battle(setup);
  std::vector<std::string> keys;
  for (size_t slot = 0; slot < LaneHand::size; ++slot) keys.push_back(battle.hand()[slot]->row->key);
  EXPECT_EQ(keys, (std::vector<std::string>{"Elena", "Sitri", "Clafouti", "Bilibo", "Golem"}));
}

TEST_F(LaneRules, OnlyCommonCardsComeBack) {
  LaneSetup setup = easy();
  setup.party = {values("Biscuit"), values("Sucette"), values("Vavad")};
  StagedLaneBattle battle(setup);
  EXPECT_FALSE(battle.summon(0, Lane::Upper)) << "too dear";
  // Two rounds over five slots make ten tries with a party of three, so some find nothing to
  // summon and the result is ignored. Cost is topped up before each try because the opening pool
  // cannot pay even for slot 0. Five tries succeed: Vavad once, the other two twice.
  for (int round = 0; round < 2; ++round) {
    for (size_t slot = 0; slot < LaneHand::size; ++slot) {
      battle.field_.cost.gain(30);
      battle.summon(slot, Lane::Upper);
    }
  }
  // A multiset keeps double entries and ignores the order in which the figures landed.
  std::multiset<std::string> summoned;
  for (const LaneFigure& figure : battle.field().figures) summoned.insert(figure.row().key);
  EXPECT_EQ(summoned, (std::multiset<std::string>{"Vavad", "Biscuit", "Biscuit", "Sucette", "Sucette"}));
}

TEST_F(LaneRules, MonstersGrowWithDifficultyKindAndDay) {
  // The four strengths are hp, attack, defence and magic defence, in the order in which the
  // comparison below lists them.
  const struct {
    const char *difficulty, *monster;
    LaneKind kind;
    int day;
    std::vector<std::string> treasures;
    std::array<int64_t, 4> strengths;
  } cases[] = {
      {"Normal", "ツノイヌ", LaneKind::StrongEnemy, 5, {}, {453, 595, 34, 34}},
      {"Easy", "ハッパノコ", LaneKind::Enemy, 1, {"なにかの粘液", "邪龍の血"}, {254, 247, 21, 21}},
      {"Hell3", "オブシディアン", LaneKind::Boss, 10, {"龍の血"}, {62832, 2199, 263, 226}},
  };
  for (const auto& one : cases) {
    LaneSetup setup = easy(one.treasures, one.kind);
    setup.difficulty = difficultyNamed(one.difficulty);
    setup.day = one.day;
    StagedLaneBattle battle(setup);
    const LaneMonster& m = battle.monster(one.monster, 9);
    EXPECT_EQ((std::array{m.hp, m[Strength::Attack], m[Strength::Defence], m[Strength::MagicDefence]}), one.strengths);
  }
}

TEST_F(LaneRules, GramSoftensTheBlowsOfMonstersAndGungnirThoseOfBosses) {
  const std::tuple<const char*, const char*, int, int> cases[] = {{"Gram", "ハッパノコ", 20, 800},
                                                                  {"Gungnir", "ギラドラゴン", 10, 900}};
  for (const auto& [artifact, monster, level, loss] : cases) {
    // Works on a copy of the saved artifact. The level must be set and the copy stored before
    // laneArtifacts() runs, since that call takes no argument and can learn of the level only from
    // the saved data.
    ArtifactModel won = *saved<ArtifactData>().GetArtifactData(artifactRow(artifact).number);
    setLevel(won, level);
    saved<ArtifactData>().ArtifactDatas_Acquired = {won};
    LaneSetup setup = easy();
    setup.artifacts = laneArtifacts();
    StagedLaneBattle battle(setup);
    battle.monster(monster, 1.5f).setStrength(Strength::Attack, 50'000);
    battle.pass(0.1f);
    // The same attack takes 1000 from the car in the rune test below. Gram at level 20 takes 20
    // percent off that, leaving 800; Gungnir at level 10 takes 10 percent off, leaving 900.
    EXPECT_EQ(battle.amounts(LaneEvent::Kind::Taken), std::vector<int64_t>{loss}) << monster;
  }
}

TEST_F(LaneRules, TheWaveIsPlannedAndTheSideLanesAreGuarded) {
  LaneSetup setup = easy({"挑発香草", "邪気の勾玉"});
  setup.day = 12;
  LaneBattle battle(setup);
  battle.begin();
  EXPECT_EQ(battle.field().wave.planned, 54);
  // The set holds row addresses, so a row used twice would count once, and fourteen entries need
  // fourteen separate rows.
  std::set<const LaneMonsterRow*> different;
  for (const LaneMonster& monster : battle.field().monsters) different.insert(monster.row);
  EXPECT_EQ(different.size(), 14u);
  while (battle.field().wave.spawned == 0) battle.tick();
  // The loop stops on the tick that brings the first monster of the wave, so the clock shows its
  // arrival, 20 seconds after the start.
  EXPECT_EQ(battle.field().now, ticks(20));
}

TEST_F(LaneRules, TheBossComesFirstAndAloneAndStampsAlong) {
  LaneBattle battle(easy({}, LaneKind::Boss));
  battle.begin();
  while (battle.field().now < ticks(15)) battle.tick();
  // This has to be an ASSERT, because calling front() on an empty list would be undefined
  // behaviour.
  ASSERT_EQ(battle.field().monsters.size(), 1u);
  const LaneMonster& boss = battle.field().monsters.front();
  EXPECT_EQ(boss.kind, Kind::Boss);
  const float speed = boss.row->speed * laneMonsters().wave(difficulties().front()).pace;
  // The product is worked out from left to right in floating point, so 10 / 15 never becomes an
  // integer 0. The boss has come as far as 3.33 seconds of steady walking would take it.
  EXPECT_NEAR(boss.body.x, lane_x::spawned + speed * 5 * 10 / 15, 0.01);
}

TEST_F(LaneRules, RunesRepairTheCarAndMonstersBreakIt) {
  StagedLaneBattle battle(easy({"魔力のルーン", "魔力の大ルーン"}));
  EXPECT_EQ(battle.field().car.hp, 1400);
  battle.monster("ハッパノコ", 3).setStrength(Strength::Attack, 50'000);
  battle.pass(20);
  // The first blow takes 1000 of the 1400, the second only the 400 that are left: a loss is cut to
  // what the car still has. No third blow follows within the 20 seconds, since the battle is over.
  EXPECT_EQ(battle.amounts(LaneEvent::Kind::Taken), (std::vector<int64_t>{1000, 400}));
  EXPECT_EQ(battle.outcome()->end, LaneEnd::CarFallen);
}

TEST_F(LaneRules, TheEndIsJudgedOnceCarFirst) {
  // In each case a figure breaks the circle while a monster strikes at the car. With 9 hp the car
  // survives and the Enemy battle is won. With 1 hp both bases fall and the car decides. A Boss
  // battle goes on without its circle.
  const struct {
    LaneKind kind;
    int carHp;
    std::optional<LaneEnd> end;
  } cases[] = {{LaneKind::Enemy, 9, LaneEnd::Won}, {LaneKind::Enemy, 1, LaneEnd::CarFallen}, {LaneKind::Boss, 9, {}}};
  for (const auto& one : cases) {
    StagedLaneBattle battle(easy({}, one.kind));
    battle.field_.car.hp = one.carHp;
    battle.figure(values("Tsubaki", 1'000'000), 15.5f);
    battle.monster("ハッパノコ", 1.2f);
    battle.pass(1);
    EXPECT_EQ(battle.field().circle.hp, 0);
    EXPECT_EQ(battle.outcome() ? std::optional(battle.outcome()->end) : std::nullopt, one.end);
  }
}

TEST_F(LaneRules, WhoBreaksTheCircleOfABossBattlePassesItAndBeginsAnew) {
  StagedLaneBattle battle(easy({}, LaneKind::Boss));
  const LaneFigure& figure = battle.figure(values("Tsubaki", 1'000'000), 15.5f);
  battle.pass(1);
  EXPECT_EQ(battle.field().circle.hp, 0);
  // Empties the event list, which still holds the blow that broke the circle and would spoil the
  // check for no further Dealt events.
  battle.takeEvents();
  battle.pass(5);
  // Having started at 15.5, the figure can be below 5 only because it was set back.
  EXPECT_LT(figure.body.x, 5);
  EXPECT_TRUE(battle.amounts(LaneEvent::Kind::Dealt).empty());
}

TEST_F(LaneRules, TheLastMonsterAndTheBossEndItWhenTheyHaveVanished) {
  for (const LaneKind kind : {LaneKind::Enemy, LaneKind::Boss}) {
    const bool boss = kind == LaneKind::Boss;
    StagedLaneBattle battle(easy({}, kind));
    // Marks the whole wave as spawned, so that the one staged monster is the last and no newcomer
    // can put off the end.
    battle.field_.wave.spawned = battle.field().wave.planned;
    battle.figure(values("Tsubaki", 1'000'000));
    battle.monster(boss ? "ギラドラゴン" : "ハッパノコ", 5.5f);
    battle.pass(0.5f);
    // The blow is strong enough to kill at once, but the end waits until the fallen monster has
    // left the field, somewhere between half a second and a second.
    EXPECT_FALSE(battle.outcome());
    battle.pass(0.5f);
    EXPECT_EQ(battle.outcome()->end, boss ? LaneEnd::BossFallen : LaneEnd::Won);
    // Unary plus turns the bool into an int, so the pair is (1, 0) for the boss and (0, 1) for the
    // ordinary monster.
    EXPECT_EQ(std::pair(battle.outcome()->bossesKilled, battle.outcome()->monstersKilled), std::pair(+boss, +!boss));
  }
}

TEST_F(LaneRules, ASideLanePaysOneBonusAndLeadsBackToTheCentre) {
  LaneSetup setup = easy({"おいしいチーズ", "ヘイストストーン"});
  setup.party = {values("Serine", 1'000'000, {100})};
  setup.artifacts.Sleipnir = 3;
  LaneBattle battle(setup);
  battle.begin();
  ASSERT_TRUE(battle.summon(0, Lane::Lower));
  // A reference, so the loop sees the change of lane that tick() makes. It stops on that very
  // tick, before the figure walks on, which is why x can be compared exactly.
  const LaneBody& body = battle.field().figures.front().body;
  while (body.lane == Lane::Lower && battle.running()) battle.tick();
  EXPECT_EQ(body.x, lane_x::returned);
  battle.leave();
  const LaneOutcome& outcome = *battle.outcome();
  EXPECT_EQ(outcome.monstersKilled, 6);
  // Each kind of bonus adds to the sum, coins as 1 once there are at least 5, so two kinds paid
  // together would give 2 or more.
  EXPECT_EQ((outcome.bonusCoins >= 5) + outcome.bonusActionPoints + outcome.bonusPicks, 1);
}

// Whatever the bases lose and whoever is counted has been seen to happen.
TEST_F(LaneRules, BattlesOfEveryDifficultyEndAndTheirTotalsAgree) {
  for (const Difficulty& difficulty : difficulties()) {
    for (const LaneKind kind : {LaneKind::Enemy, LaneKind::StrongEnemy, LaneKind::Boss}) {
      SCOPED_TRACE(difficulty.name);
      const LaneSetup setup = usualLaneSetup(difficulty, kind);
      LaneBattle battle(setup);
      battle.begin();
      const LaneField& field = battle.field();
      std::map<int, int64_t> lost;
      // The limit of 1800 seconds keeps a battle that does not end from hanging the test; the
      // ASSERT after the loop then reports it.
      while (battle.running() && field.now < ticks(1800)) {
        if (field.now % ticks(0.5f) == 0) playAMove(battle);
        battle.tick();
        // Amounts are summed by target whatever the kind of event. Only the ids of the car and the
        // circle are read afterwards, so what befalls figures and monsters does not enter the
        // checks.
        for (const LaneEvent& event : battle.takeEvents()) lost[event.to.id] += event.amount;
      }
      ASSERT_TRUE(battle.outcome());
      const LaneOutcome& outcome = *battle.outcome();
      EXPECT_EQ(outcome.carHp + lost[field.car.body.id], setup.carHp);
      EXPECT_EQ(field.circle.hp + lost[field.circle.body.id], difficulty.circleHp);
      // Treasure monsters are left out because the outcome does not count them. The 12 added below
      // stand on the field from the start, not from the wave; a Boss battle has none.
      const auto left = std::ranges::count_if(field.monsters, [](auto& one) { return one.kind != Kind::Treasure; });
      EXPECT_EQ(outcome.monstersKilled + outcome.bossesKilled + left,
                field.wave.spawned + (kind == LaneKind::Boss ? 0 : 12));
      if (difficulty.number == 0 && kind != LaneKind::Boss) EXPECT_EQ(outcome.end, LaneEnd::Won);
      // playOut() must reach the same outcome from the same setup, so a change to the rhythm of
      // moves in this loop has to match what it does.
      if (kind == LaneKind::Enemy) EXPECT_EQ(playOut(setup), outcome);
    }
  }
}

}  // namespace
}  // namespace mirewell
