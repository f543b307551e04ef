/*
 * Simulates the battle in fixed ticks. The constructor applies the upgrade tree to the allies and
 * starts the first wave; each tick then removes beaten enemies, spawns due ones, lets enemies and
 * then allies act, and starts the next wave once the field is clear. Damage goes through hurt,
 * which also records the hits a tick returns. Spawns and strikes draw from one random generator,
 * so changing the order of these steps changes the battle that a seed produces.
 */
#include "phantom_defense/phantom_battle.h"

#include <algorithm>
#include <cmath>

#include "engine/text_layout.h"

namespace mirewell {
namespace {

using enum DefenseTreeNodeType;

float distance(const PhantomUnit& a, const PhantomUnit& b) { return std::hypot(a.at.x - b.at.x, a.at.y - b.at.y); }

// Over the 16-bit units of the text.
uint32_t StableHash(std::string_view text) {
  uint32_t hash = 5381;
  const auto add = [&](char32_t unit) { hash = hash * 33 ^ unit; };
  while (!text.empty()) {
    const char32_t character = nextCharacter(text);
    // Characters above 0xffff are hashed as a surrogate pair: U+1F600 adds 0xd83d and then 0xde00.
    if (character > 0xffff) add(0xd7c0 + (character >> 10));
    add(character > 0xffff ? 0xdc00 + (character & 0x3ff) : character);
  }
  return hash;
}

}  // namespace

int32_t ComputeSeed(int waveNumber, const std::vector<std::string>& characterNames) {
  uint32_t seed = static_cast<uint32_t>(waveNumber) * 397;
  // XOR makes the order of the names irrelevant, and a name that occurs twice cancels itself out.
  // The unsigned arithmetic may wrap.
  for (const std::string& name : characterNames) seed ^= name.empty() ? 0 : StableHash(name);
  return static_cast<int32_t>(seed);
}

// The crystal and the generator read from setup_, not from the moved parameter, so setup_ must
// stay declared before them.
PhantomBattle::PhantomBattle(PhantomSetup setup)
    : setup_(std::move(setup)),
      random_(static_cast<uint32_t>(setup_.seed)),
      crystal_{.at = setup_.field->crystal, .maxHp = setup_.crystalHp} {
  const DefenseTree& tree = setup_.tree;
  auto& allies = setup_.allies;
  // Allies beyond the open slots are dropped. The field must have a place for each one that
  // remains.
  allies.resize(std::min(allies.size(), static_cast<size_t>(tree.whole(AllySlotExpansion))));
  for (size_t slot = 0; slot < allies.size(); ++slot) {
    PhantomAlly& ally = allies[slot];
    ally.at = setup_.field->slots[slot];
    ally.attack =
        roundToEven(tree[ally.frontline ? FrontlineAttackUp : BackrowAttackUp] * static_cast<float>(ally.attack));
    ally.criticalRatio += tree[CritRateAndDamage];
    ally.range += tree[AttackRangeUp];
    // The first attack comes only after a full interval.
    ally.wait = ally.interval;
  }
  startWave(tree.whole(WaveSkipUnlock));
}

const std::vector<PhantomHit>& PhantomBattle::tick() {
  hits_.clear();
  if (ended()) return hits_;
  ++now_;
  // Removing and spawning both happen before anyone acts. The vector stays unchanged afterwards,
  // so the loops and the target pointers in act remain valid.
  collectBeaten();
  spawnDue();
  for (PhantomEnemy& enemy : enemies_) {
    if (enemy.alive()) act(enemy);
    // When the crystal falls, the remaining enemies and all allies lose their turn, and the wave
    // cannot count as cleared.
    if (ended()) return hits_;
  }
  for (PhantomAlly& ally : setup_.allies) {
    if (ally.alive()) act(ally);
  }
  // Enemies still shrinking do not hold up the next wave; their medals come in during it.
  if (!coming_.empty() || std::ranges::any_of(enemies_, &PhantomUnit::alive)) return hits_;
  cleared_ = wave_;
  // Repair stops at the maximum: at 990 of 1000 HP, a repair of 50 adds 10.
  crystal_.hp += std::min(setup_.tree.whole(CrystalAutoRepair), crystal_.maxHp - crystal_.hp);
  startWave(wave_ + 1);
  return hits_;
}

void PhantomBattle::startWave(int wave) {
  wave_ = wave;
  waveBegan_ = now_;
  // Barriers do not stack: 30 left over and 100 granted give 100.
  barrier_ = std::max(barrier_, setup_.tree.whole(CrystalBarrierOnWaveStart));
  coming_ = setup_.field->BuildSpawnEntries(wave);
}

void PhantomBattle::spawnDue() {
  const auto isDue = [&](const EnemySpawnEntry_PD& entry) {
    return now_ - waveBegan_ >= std::lround(entry.spawnDelaySeconds / phantomTickSeconds);
  };
  // Only the front entry is examined, so entries must be sorted by delay. Several may spawn in one
  // tick; a delay of 1.5 seconds is due after 30 ticks.
  for (; !coming_.empty() && isDue(coming_.front()); coming_.erase(coming_.begin())) {
    const EnemyData_PD& data = *setup_.field->enemy(coming_.front().enemyName);
    // The random first wait keeps enemies that spawn together from attacking in step.
    const PhantomUnit unit{.name = data.enemyName,
                           .at = setup_.field->spawnPoint,
                           .maxHp = data.hp(wave_),
                           .attack = data.attack(wave_),
                           .defence = data.baseDefence,
                           .range = data.attackRange,
                           .interval = data.attackCooldown,
                           .wait = random_.share() * data.attackCooldown};
    enemies_.push_back({unit, &data, coming_.front().moveType});
  }
}

void PhantomBattle::collectBeaten() {
  std::erase_if(enemies_, [&](const PhantomEnemy& enemy) {
    if (enemy.alive() || now_ - enemy.hitAt < ticksToShrinkAway) return false;
    // Each enemy's medals are rounded on their own, not as a sum. Enemies still shrinking when the
    // battle ends bring none.
    medals_ += roundToEven(setup_.tree[MedalDropBonus] * static_cast<float>(enemy.data->medals()));
    return true;
  });
}

// The recorded hit keeps its full damage, while only the part not absorbed lowers the HP, which
// stops at zero.
void PhantomBattle::hurt(PhantomUnit& unit, PhantomHit hit, int absorbed) {
  unit.hp -= std::min(unit.hp, hit.damage - absorbed);
  unit.hitAt = now_;
  hits_.push_back(hit);
}

// --- the enemies -----------------------------------------------------------------------------------------------------

void PhantomBattle::act(PhantomEnemy& enemy) {
  // The wait also runs down while walking, so an enemy can strike as soon as its target is in
  // range.
  enemy.wait -= phantomTickSeconds;
  PhantomAlly* ally = nullptr;
  for (PhantomAlly& other : setup_.allies) {
    // On equal distance the ally in the earlier slot is kept. The crystal becomes the target only
    // when no ally is alive.
    if (other.alive() && (!ally || distance(enemy, other) < distance(enemy, *ally))) ally = &other;
  }
  const PhantomUnit& target = ally ? *ally : crystal_;
  if (distance(enemy, target) > enemy.range) return walk(enemy, target.at.x);
  if (enemy.wait > 0) return;

  enemy.wait = enemy.interval;
  const int damage = std::max(enemy.attack, 1);
  if (ally) {
    ally->pushedTo = enemy.at.x < ally->at.x ? 1 : -1;
    return hurt(*ally, {PhantomHit::On::Ally, ally->at, damage});
  }
  // A barrier of 30 against 50 damage absorbs 30; the crystal loses 20 and the barrier is gone.
  const int absorbed = std::min(barrier_, damage);
  barrier_ -= absorbed;
  hurt(crystal_, {PhantomHit::On::Crystal, crystal_.at, damage}, absorbed);
}

// An enemy never passes its target, and never leaves its row for it.
void PhantomBattle::walk(PhantomEnemy& enemy, float towardX) const {
  const float stride = enemy.data->moveSpeed * setup_.tree[EnemySpeedDown] * phantomTickSeconds;
  // The clamp lets the last step end exactly at the target's x instead of beyond it.
  enemy.at.x += std::clamp(towardX - enemy.at.x, -stride, stride);
  enemy.at.y =
      setup_.field->spawnPoint.y + liftOf(enemy.moveType, static_cast<float>(++enemy.walkedTicks) * phantomTickSeconds);
}

// --- the allies ------------------------------------------------------------------------------------------------------

void PhantomBattle::act(PhantomAlly& ally) {
  // Attack speed shortens the countdown, not the interval: a factor of 2 halves the time between
  // attacks. Without a target the wait stays at or below zero, so the ally strikes once an enemy
  // comes into range.
  ally.wait -= setup_.tree[AttackSpeedUp] * phantomTickSeconds;
  if (ally.wait > 0) return;
  PhantomEnemy* target = nullptr;
  for (PhantomEnemy& enemy : enemies_) {
    // The first candidate is measured against the range, later ones against the best so far. On a
    // tie the later enemy wins.
    if (enemy.alive() && distance(ally, enemy) <= (target ? distance(ally, *target) : ally.range)) target = &enemy;
  }
  if (!target) return;

  ally.wait = ally.interval;
  strike(ally, *target);
  int more = ally.frontline ? setup_.tree.whole(FrontlineAreaAttack) : 0;
  for (PhantomEnemy& enemy : enemies_) {
    const bool near = &enemy != target && enemy.alive() && distance(enemy, *target) <= setup_.tree.splashRadius();
    // Extra strikes go to enemies in list order, not by nearness. Testing near first means that
    // only enemies within the splash radius use up the count.
    if (near && more-- > 0) strike(ally, enemy);
  }
}

void PhantomBattle::strike(const PhantomAlly& ally, PhantomEnemy& enemy) {
  const bool critical = random_.share() < ally.criticalRatio;
  // Half the defence is subtracted: attack 100 against defence 40 leaves 80. The minimum of 1
  // applies before the boss and critical factors.
  float damage = std::max(static_cast<float>(ally.attack) - 0.5f * static_cast<float>(enemy.defence), 1.0f);
  if (enemy.data->isBoss) damage *= setup_.tree[BossDamage];
  if (critical) damage *= setup_.tree.criticalDamage();
  hurt(enemy, {PhantomHit::On::Enemy, enemy.at, roundToEven(damage), critical});
}

}  // namespace mirewell
