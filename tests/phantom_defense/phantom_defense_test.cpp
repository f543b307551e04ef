// The phantom defense, which no screen opens: its tables, its battle and its flow.
#include "characters/battle_status.h"
#include "game_test.h"
#include "phantom_defense/defenders.h"
#include "phantom_defense/phantom_defense_manager.h"
#include "records/character_data.h"

namespace mirewell {
namespace {

using enum DefenseTreeNodeType;

// The constructor starts the game, so the saved record behind progress() exists before a test body
// runs. Tests tick a bare battle from against(), or open() the whole flow.
class Phantoms : public GameTest {
 protected:
  Phantoms() { start(); }
  static PhantomDefenseData& progress() { return saved<PhantomDefenseData>(); }
  static int& level(DefenseTreeNodeType node) { return progress().treeNodeLevels[static_cast<size_t>(node)]; }

  PhantomDefenseManager& open() {
    auto& formation = progress().presetFormations[0];
    formation = {
        characterRow("ユイナ")->number, characterRow("ベル")->number, characterRow("モモ")->number, -1, 9999, -1};
    return world().root().add<PhantomDefenseManager>();
  }
  void playOut(PhantomDefenseManager& flow) {
    flow.StartBattle();
    while (flow.CurrentState() == PhantomDefenseState::Battle) world().step();
  }

  // Enemies of one kind, who all come at once.
  PhantomBattle against(EnemyData_PD enemy, size_t count, std::vector<PhantomAlly> allies, int crystalHp = 1000) {
    // A copy, so the real table stays as it is. The battle is given the address of this member,
    // and a second call rewrites it: be done with one battle before building the next.
    field_ = phantomField();
    field_.enemies = {enemy};
    field_.milestoneWaves = {{1, std::vector<EnemySpawnEntry_PD>(count, {enemy.enemyName})}};
    return PhantomBattle({&field_, std::move(allies), DefenseTree(progress()), crystalHp});
  }
  // Returns a copy of the hits of the first tick that has some, so a second call goes on to the
  // next such tick. It would loop forever if nobody could hit.
  static std::vector<PhantomHit> firstHits(PhantomBattle& battle) {
    while (true) {
      if (const auto& hits = battle.tick(); !hits.empty()) return hits;
    }
  }

 private:
  PhantomField field_;
};

TEST_F(Phantoms, WavesFollowTheirNumber) {
  const PhantomField& field = phantomField();
  const auto tenth = field.BuildSpawnEntries(10);
  ASSERT_EQ(tenth.size(), 6u);
  // The rows go on by 3 and wrap at 5: 0, 3, 6 - 5 = 1, 4, 7 - 5 = 2.
  for (size_t i = 0; const size_t row : {0, 3, 1, 4, 2}) {
    EXPECT_EQ(tenth[i].enemyName, field.enemies[row].enemyName);
    EXPECT_EQ(tenth[i].moveType, i % 2 ? EnemyMoveType::Wave : EnemyMoveType::Straight);
    ++i;
  }
  EXPECT_FLOAT_EQ(tenth.back().spawnDelaySeconds, 4.7f);
  EXPECT_EQ(field.BuildSpawnEntries(40).back().enemyName, field.bosses[0].enemyName);
  EXPECT_EQ(field.BuildSpawnEntries(61).size(), 12u);
  EXPECT_EQ(field.BuildSpawnEntries(100).size(), 3u) << "a written wave brings nobody else";

  const EnemyData_PD boss{.isBoss = true};
  EXPECT_EQ(boss.hp(11), 652);
  EXPECT_EQ(boss.hp(5000), std::numeric_limits<int>::max());
  EXPECT_EQ(ComputeSeed(1, {"abc", ""}), 193409800);
}

// The figures fit attack less half the defence, at least 1, times 1.5 when critical, with halves
// going to the even number. 100 against 5 is 97.5, so 98; a critical 100 against 50 is 112.5, so
// 112; 10 against 30 falls to 1, or 1.5 and so 2.
TEST_F(Phantoms, DamageIsRoundedToTheEvenNumber) {
  struct Case {
    int attack, defence;
    float critical;
    int damage;
  };
  for (const auto& [attack, defence, critical, damage] :
       {Case{100, 5, 0, 98}, {100, 50, 0, 75}, {100, 50, 1, 112}, {10, 30, 0, 1}, {10, 30, 1, 2}}) {
    PhantomBattle battle =
        against({.baseDefence = defence}, 1, {{{.attack = attack, .range = 99, .interval = 1}, critical}});
    EXPECT_EQ(firstHits(battle).front().damage, damage) << attack << " against " << defence;
  }
}

TEST_F(Phantoms, OnlyTheFrontLineSplashes) {
  level(FrontlineAreaAttack) = 1;
  for (const bool frontline : {true, false}) {
    PhantomBattle battle = against({}, 3, {{{.attack = 1, .range = 99, .interval = 1}, 0, frontline}});
    EXPECT_EQ(firstHits(battle).size(), frontline ? 2u : 1u);
  }
}

// The first hit of 60 empties the barrier and takes the crystal from 30 to 10, so the barrier held
// 40. The second fells the crystal, after which ticks bring no hits and the clock stands still.
TEST_F(Phantoms, TheBarrierIsHitFirstAndNothingFollowsTheFall) {
  level(CrystalBarrierOnWaveStart) = 2;
  PhantomBattle battle = against({.baseAttack = 60}, 1, {}, 30);
  firstHits(battle);
  EXPECT_EQ(std::pair(battle.barrier(), battle.crystal().hp), std::pair(0, 10));
  firstHits(battle);
  const int end = battle.now();
  EXPECT_TRUE(battle.ended() && battle.tick().empty());
  EXPECT_EQ(battle.now(), end);
}

// The enemy has to beat the ally before it reaches the crystal, whose first loss ends the loop. A
// leap to where it would have been without the fight would break the limit of 0.101 a tick.
TEST_F(Phantoms, AnEnemyWalksOnFromWhereItFought) {
  PhantomBattle battle = against({}, 1, {{{.maxHp = 30, .interval = 1}}});
  for (float before = phantomField().spawnPoint.x; battle.crystal().hp == 1000;) {
    battle.tick();
    const float x = battle.enemies().front().at.x;
    ASSERT_LE(std::exchange(before, x) - x, 0.101f);
  }
}

TEST_F(Phantoms, APushedAllyComesBackAndABeatenEnemySinksAwayBeforeItPays) {
  PhantomBattle pushed = against({.attackCooldown = 0.05f}, 2, {{{.maxHp = 1000, .interval = 99}}});
  firstHits(pushed);
  firstHits(pushed);
  const PhantomAlly& ally = pushed.allies().front();
  // The shown place depends on the time passed in, so the way back to the slot can be checked
  // without ticking.
  EXPECT_LT(shownPlace(ally, pushed.now()).x, phantomField().slots[0].x);
  EXPECT_EQ(shownPlace(ally, pushed.now() + 2), phantomField().slots[0]);

  PhantomBattle won = against({}, 1, {{{.attack = 999, .range = 99, .interval = 1}}});
  firstHits(won);
  // Counts from 1 to stop one tick short: the enemy has sunk but paid nothing yet, and the next
  // tick brings the medal.
  for (int i = 1; i < ticksToShrinkAway; ++i) won.tick();
  EXPECT_NEAR(shownPlace(won.enemies().front(), won.now()).y, -0.4f, 0.001);
  EXPECT_EQ(won.medals(), 0);
  won.tick();
  EXPECT_EQ(won.medals(), 1);
}

// The levels are set after the flow is opened, so the text must follow the record. ユイナ is the one
// owned character: in the formation she adds nothing, and left behind she adds 1.5 times her
// health and defence, cut to a whole number.
TEST_F(Phantoms, ThoseWhoStayBehindAtTheStartStrengthenTheCrystal) {
  PhantomDefenseManager& flow = open();
  for (CharacterModel& c : saved<CharacterData>().CharacterDatas) c.is_Character_Get = c.characterName == "ユイナ";
  level(CrystalMaxHpUp) = 3;
  level(UnformedCharaBonusUp) = 10;
  EXPECT_EQ(flow.crystalText(), "1300 / 1300");

  progress().presetFormations[0][0] = phantomDefense::nobody;
  flow.StartBattle();
  const StatValues behind = battleStatus(*saved<CharacterData>().GetCharacterDataWithName("ユイナ"));
  EXPECT_EQ(flow.battle()->crystal().maxHp, 1300 + static_cast<int>(1.5f * (behind.maxHp + behind.defence)));
}

TEST_F(Phantoms, HitsLeaveTheirNumbersToBeShown) {
  PhantomDefenseManager& flow = open();
  flow.StartBattle();
  while (flow.CurrentState() == PhantomDefenseState::Battle && flow.effects().popups().empty()) world().step();
  EXPECT_FALSE(flow.effects().popups().empty());
}

TEST_F(Phantoms, ABattlePaysOnceAndIsTheSameAtEverySpeed) {
  PhantomDefenseManager& flow = open();
  playOut(flow);
  const PhantomBattle first = *flow.battle();
  EXPECT_EQ(first.allies().size(), 2u) << "the third has no slot";
  EXPECT_LT(first.allies()[0].criticalRatio, 0.1f);
  ASSERT_GT(first.medals(), 0);
  // Retiring after the battle has ended must not pay its medals a second time.
  flow.Retire();
  advance(1);
  EXPECT_EQ(progress().medalCount, first.medals());

  for (const char* speed : {"2x", "5x"}) {
    flow.ReturnToPreparation();
    flow.OnSpeedButtonClicked();
    EXPECT_EQ(flow.speedText(), speed);
    playOut(flow);
    EXPECT_EQ(flow.battle()->now(), first.now());
  }
  close();
  start();
  // Read after a restart, so all three payouts reached the save file. The wave that ended the
  // battle does not count.
  EXPECT_EQ(progress().medalCount, 3 * first.medals());
  EXPECT_EQ(progress().highestWave, first.wave() - 1);
  EXPECT_EQ(progress().lastGameSpeed, 5);
}

TEST_F(Phantoms, NobodyMeansNoBattleAndHealersStayAtHome) {
  auto& flow = world().root().add<PhantomDefenseManager>();
  flow.StartBattle();
  EXPECT_EQ(flow.CurrentState(), PhantomDefenseState::Preparation);
  EXPECT_EQ(ValidatePreset({"ベル", "エレナ"}), "回復キャラ 'エレナ' は幻影戦に出撃できません");
  EXPECT_EQ(ValidatePreset({""}), "");
}

TEST_F(Phantoms, MedalsBuyLevels) {
  EXPECT_EQ(priceOfNode(CritRateAndDamage, 3).medal, 337);
  EXPECT_EQ(priceOfNode(WaveSkipUnlock, 10), (PhantomPrice{30754, 1'000'000, 500'000}));
  EXPECT_EQ(priceOfAura(2), (PhantomPrice{650, 64999, 26000}));
  EXPECT_EQ(priceOfAura(30).seiryoseki, 50);

  // The aura's first level costs 500, which leaves 149, one short of the node's 150.
  progress().medalCount = 649;
  EXPECT_EQ(levelUpAura(progress(), 599), "");
  EXPECT_EQ(levelUpNode(progress(), CritRateAndDamage), "勲章が不足しています（必要: 150）");
  EXPECT_EQ(auraOf(progress(), 599).level, 1);
  level(EnemySpeedDown) = progress().auraLevels[0] = 30;
  EXPECT_EQ(levelUpNode(progress(), EnemySpeedDown), "最大レベルに達しています");
  EXPECT_EQ(DefenseTree(progress())[EnemySpeedDown], 0.5f);
  EXPECT_EQ(auraOf(progress(), 0).title, "勇者の守護者");
}

// Both objects share one record but stand for different days. A skip pays 10 medals for each of
// the 25 waves, so the free and the stocked one make 500. The stocked one counts as paid, for
// today alone.
TEST_F(Phantoms, OneSkipADayIsFree) {
  progress().highestWave = 25;
  DailySkips today(progress(), startTime()), tomorrow(progress(), startTime() + 86'400 * msPerSecond);
  EXPECT_EQ(today.TryFreeSkip().medal, 250);
  EXPECT_EQ(today.TryFreeSkip().refusal, "本日の無料受け取りは使用済みです");
  EXPECT_EQ(today.TryConsumeStockedSkip().refusal, "ストックされたスキップ権がありません");
  today.GrantBundleStockAfterCurrencyConsumed();
  today.TryConsumeStockedSkip();
  EXPECT_EQ(today.GetTodayPaidSkipCount(), 1);
  EXPECT_EQ(tomorrow.GetTodayPaidSkipCount(), 0);
  EXPECT_TRUE(tomorrow.HasFreeSkipToday());
  EXPECT_EQ(progress().medalCount, 500);
}

TEST_F(Phantoms, PurchasesAndSkipsOutliveACrash) {
  // Starts again without close(), so what was not saved within half a second is lost. Each action
  // gets its own crash, since a later save would hide one that had not asked for saving.
  const auto crash = [this] {
    advance(0.5);
    start();
  };
  progress().medalCount = 650;
  EXPECT_EQ(open().buy(CritRateAndDamage), "");
  crash();
  EXPECT_EQ(open().buyAura(599), "");
  crash();
  open().skips().TryFreeSkip();
  crash();
  EXPECT_EQ(level(CritRateAndDamage), 1);
  EXPECT_EQ(auraOf(progress(), 599).level, 1);
  // 650 less 150 for the node and 500 for the aura is 0, and the free skip brings 10.
  EXPECT_EQ(progress().medalCount, 10);
  EXPECT_FALSE(open().skips().HasFreeSkipToday());
}

// After 0.9 seconds in all the shake is exactly zero and the number half transparent; by 1.21 it
// is removed.
TEST(PhantomEffects, NumbersArcAndFadeAndTheShakeDiesAway) {
  PhantomHitEffects effects;
  effects.add({PhantomHit::On::Enemy, {}, 120, true});
  effects.pass(0.05f);
  EXPECT_NE(effects.cameraShift(), Vec{});
  effects.pass(0.85f);
  EXPECT_EQ(effects.cameraShift(), Vec{});
  EXPECT_EQ(effects.popups().front().text(), "120!");
  EXPECT_NEAR(effects.popups().front().colour().a, 127, 1);
  effects.pass(0.31f);
  EXPECT_TRUE(effects.popups().empty());
}

}  // namespace
}  // namespace mirewell
