/*
 * Reads the phantoms' table and works out from it who comes in a wave, how strong they are and how
 * they move. BuildSpawnEntries prefers a wave written by hand and otherwise composes one by
 * arithmetic on the wave number, without chance, so the same wave and table give the same list. An
 * entry carries only a name, which PhantomField::enemy turns back into the row whose hp and attack
 * grow with the wave.
 */
#include "phantom_defense/waves.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "core/catalogue.h"
#include "engine/log.h"

namespace mirewell {
namespace {

constexpr int bossWaveInterval = 10, mostEnemies = 12;
constexpr float secondsBetweenEnemies = 0.8f, secondsToBoss = 1.5f;
constexpr const char* file = "phantom_defense/field.json";

// Wave 1 has the base value, as the exponent is 0. A boss is rounded twice, before and after its
// multiplier: base 100, rate 1.05 and wave 3 give 110, and times 4 that is 440, not the 441 of a
// single rounding.
int grown(const EnemyData_PD& enemy, int base, float rate, int wave) {
  const int plain = roundToEven(std::pow(rate, static_cast<float>(wave - 1)) * static_cast<float>(base));
  return enemy.isBoss ? roundToEven(enemy.bossStatScaleMultiplier * static_cast<float>(plain)) : plain;
}

// The result is a count of EnemyMoveType values from the front, so the order of that enum decides
// what joins at waves 5, 15 and 30: Wave, ZigZag, then Jump.
int waysOfMoving(int wave) { return wave < 5 ? 1 : wave < 15 ? 2 : wave < 30 ? 3 : 4; }

// The pair starts with the present coordinates and is copied back after the call, so whatever f
// puts into it reaches the place.
void placeField(Fields& f, const char* name, Vec& place) {
  std::array<float, 2> both{place.x, place.y};
  f(name, both);
  place = {both[0], both[1]};
}

}  // namespace

void fields(Fields& f, EnemyData_PD& e) {
  f("enemyName", e.enemyName);
  f("picture", e.picture);
  f("baseHp", e.baseHp);
  f("baseAttack", e.baseAttack);
  f("baseDefence", e.baseDefence);
  f("moveSpeed", e.moveSpeed);
  f("attackRange", e.attackRange);
  f("attackCooldown", e.attackCooldown);
  f("defaultMoveType", e.defaultMoveType);
  f("hpGrowthRate", e.hpGrowthRate);
  f("attackGrowthRate", e.attackGrowthRate);
  f("baseMedalDrop", e.baseMedalDrop);
  f("isBoss", e.isBoss);
  f("bossStatScaleMultiplier", e.bossStatScaleMultiplier);
  f("bossMedalDropMultiplier", e.bossMedalDropMultiplier);
}

void fields(Fields& f, EnemySpawnEntry_PD& entry) {
  f("enemyName", entry.enemyName);
  f("spawnDelaySeconds", entry.spawnDelaySeconds);
  f("moveType", entry.moveType);
}

void fields(Fields& f, WaveData_PD& wave) {
  f("targetWaveNumber", wave.targetWaveNumber);
  f("spawnEntries", wave.spawnEntries);
  f("warningMessage", wave.warningMessage);
}

void fields(Fields& f, PhantomField& field) {
  placeField(f, "spawnPoint", field.spawnPoint);
  placeField(f, "crystal", field.crystal);
  // The names count from 1: slot1 belongs to slots[0].
  for (size_t i = 0; i < field.slots.size(); ++i)
    placeField(f, ("slot" + std::to_string(i + 1)).c_str(), field.slots[i]);
  f("enemies", field.enemies);
  f("bosses", field.bosses);
  f("milestoneWaves", field.milestoneWaves);
}

const PhantomField& phantomField() {
  return masterTable([] {
    auto read = readMaster<PhantomField>(file);
    for (const WaveData_PD& wave : read.milestoneWaves) {
      for (const EnemySpawnEntry_PD& entry : wave.spawnEntries) {
        // Entries refer to enemies by name alone, so the names are checked once the whole table is
        // read, against plain enemies and bosses alike.
        needKnown(read.enemy(entry.enemyName), file, "wave " + std::to_string(wave.targetWaveNumber), entry.enemyName,
                  "the enemies");
      }
    }
    return read;
  });
}

int EnemyData_PD::hp(int wave) const { return grown(*this, baseHp, hpGrowthRate, wave); }

int EnemyData_PD::attack(int wave) const { return grown(*this, baseAttack, attackGrowthRate, wave); }

// Plain enemies are searched first, so a name that stands in both tables means the plain one. Null
// when neither has it.
const EnemyData_PD* PhantomField::enemy(const std::string& name) const {
  const EnemyData_PD* plain = lookUp(enemies, &EnemyData_PD::enemyName, name);
  return plain ? plain : lookUp(bosses, &EnemyData_PD::enemyName, name);
}

std::vector<EnemySpawnEntry_PD> PhantomField::BuildSpawnEntries(int wave) const {
  // A written wave is returned as it stands; no boss is added to it, even at a multiple of 10.
  if (const auto* written = lookUp(milestoneWaves, &WaveData_PD::targetWaveNumber, wave)) return written->spawnEntries;
  std::vector<EnemySpawnEntry_PD> entries;
  if (enemies.empty()) log(LogLevel::Warning, "[WaveManager_PD] enemyDataTableが空です。");
  // Wave 1 brings 3 enemies and wave 10 brings 5; the limit of 12 is reached at wave 45.
  for (int i = 0; !enemies.empty() && i < std::min(wave / 5 + 3, mostEnemies); ++i) {
    entries.push_back({enemies[static_cast<size_t>(7 * wave + 13 * i) % enemies.size()].enemyName,
                       secondsBetweenEnemies * static_cast<float>(i),
                       static_cast<EnemyMoveType>((3 * wave + 5 * i) % waysOfMoving(wave))});
  }
  if (wave % bossWaveInterval != 0) return entries;
  if (bosses.empty()) {
    log(LogLevel::Warning, "[WaveManager_PD] bossEnemyDataTableが空のためボス出現をスキップします。");
    return entries;
  }
  // Wave 10 takes the first boss, wave 20 the second, and after the last they start over.
  const EnemyData_PD& boss = bosses[static_cast<size_t>(wave / bossWaveInterval - 1) % bosses.size()];
  // The boss follows the last plain enemy: in wave 10 that one comes at 3.2 seconds and the boss
  // at 4.7.
  const float last = entries.empty() ? 0 : entries.back().spawnDelaySeconds;
  entries.push_back({boss.enemyName, last + secondsToBoss, boss.defaultMoveType});
  return entries;
}

float liftOf(EnemyMoveType type, float seconds) {
  // How far the current cycle has run, from 0 up to 1.
  const auto phase = [&](float perSecond) { return perSecond * seconds - std::floor(perSecond * seconds); };
  switch (type) {
    case EnemyMoveType::Wave:
      return 0.6f * std::sin(2 * std::numbers::pi_v<float> * phase(1.2f));
    case EnemyMoveType::ZigZag:
      // A triangle that starts at the top: 0.8 at phase 0, -0.8 at phase 0.5.
      return 0.8f * (2 * std::abs(2 * phase(2.5f) - 1) - 1);
    case EnemyMoveType::Jump:
      // A parabola that leaves the row and returns to it every 0.6 seconds, with its peak of 0.9
      // at phase 0.5.
      return 4 * 0.9f * phase(1 / 0.6f) * (1 - phase(1 / 0.6f));
    default:
      return 0;
  }
}

int roundToEven(float value) {
  // With the default rounding mode 2.5 becomes 2 and 3.5 becomes 4. The limit is compared as a
  // double because a float cannot hold the largest int exactly: it would round up, and the cast
  // would overflow.
  return static_cast<int>(std::min<double>(std::nearbyint(value), std::numeric_limits<int>::max()));
}

}  // namespace mirewell
