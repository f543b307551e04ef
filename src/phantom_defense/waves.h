// The phantoms: who comes in which wave, how strong, and along which path. The table stands in data/.
#pragma once

#include <string>
#include <vector>

#include "engine/geometry.h"
#include "records/phantom_defense_data.h"

namespace mirewell {

enum class EnemyMoveType { Straight, Wave, ZigZag, Jump };

struct EnemyData_PD {
  std::string enemyName, picture;
  int baseHp = 100, baseAttack = 10, baseDefence = 5;
  float moveSpeed = 2, attackRange = 0.8f, attackCooldown = 1.5f;
  EnemyMoveType defaultMoveType = EnemyMoveType::Straight;
  float hpGrowthRate = 1.05f, attackGrowthRate = 1.04f;
  int baseMedalDrop = 1;
  bool isBoss = false;
  float bossStatScaleMultiplier = 4;
  int bossMedalDropMultiplier = 10;

  int hp(int wave) const;
  int attack(int wave) const;
  int medals() const { return baseMedalDrop * (isBoss ? bossMedalDropMultiplier : 1); }
};

struct EnemySpawnEntry_PD {
  std::string enemyName;
  float spawnDelaySeconds = 0;  // from the wave's start
  EnemyMoveType moveType = EnemyMoveType::Straight;
};

// A wave that is written by hand.
struct WaveData_PD {
  int targetWaveNumber = 0;
  std::vector<EnemySpawnEntry_PD> spawnEntries;
  std::string warningMessage = "強力な幻影が出現した！";
};

struct PhantomField {
  Vec spawnPoint, crystal;
  std::array<Vec, phantomDefense::allySlots> slots;  // enemies keep their row: these must lie near the spawn point's
  std::vector<EnemyData_PD> enemies, bosses;
  std::vector<WaveData_PD> milestoneWaves;

  const EnemyData_PD* enemy(const std::string& name) const;
  std::vector<EnemySpawnEntry_PD> BuildSpawnEntries(int wave) const;
};
const PhantomField& phantomField();

// How far above its row an enemy is after walking so long.
float liftOf(EnemyMoveType type, float seconds);

// To the nearest whole number, halves to the even one, and held at the largest.
int roundToEven(float value);

}  // namespace mirewell
