// The phantom defense's progress and the words and numbers that its parts share. The progress lasts as long as the game
// runs: it is no save record.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/clock.h"
#include "engine/fields.h"

namespace mirewell {

enum class PhantomDefenseState { Preparation, Battle, Result };
enum class EnemyMoveType { Straight, Wave, ZigZag, Jump };
enum class PhantomDefenseCharaCategory { Frontline, Backrow, Excluded };
enum class AuraVisualTier { None = 0, Glow = 10, Particle = 20, Titled = 30 };  // from this aura level on
enum class DefenseTreeNodeType {
  CritRateAndDamage,
  AllySlotExpansion,
  AttackRangeUp,
  BossDamage,
  CrystalMaxHpUp,
  UnformedCharaBonusUp,
  MedalDropBonus,
  WaveSkipUnlock,
  AttackSpeedUp,
  CrystalAutoRepair,
  CrystalBarrierOnWaveStart,
  EnemySpeedDown,
  FrontlineAttackUp,
  BackrowAttackUp,
  FrontlineAreaAttack
};

namespace phantomDefense {

constexpr size_t treeNodeCount = 15;
constexpr int highestTreeLevel = 30, highestAuraLevel = 30;
constexpr std::array<int, 3> treeMilestones{10, 20, 30};

constexpr int allySlots = 6, firstOpenSlots = 2;
using Formation = std::array<int, allySlots>;  // character numbers
constexpr int nobody = -1;
constexpr Formation emptyFormation{nobody, nobody, nobody, nobody, nobody, nobody};

constexpr std::array<int, 3> gameSpeeds{1, 2, 5};
constexpr int ticksPerSecond = 20;
constexpr int bossWaveInterval = 10;

constexpr int freeSkipsPerDay = 1, paidSkipPrice = 100;
constexpr int skipBundlePrice = 1000, skipBundleSize = 11;

constexpr float crystalBonusRate = 1;  // of characters outside the formation
constexpr float hitFlashSeconds = 0.08f, knockbackDistance = 0.15f;
constexpr float damageScale = 1, criticalDamageScale = 1.6f;
constexpr float damageSeconds = 0.8f, criticalDamageSeconds = 1.2f;
constexpr float criticalShake = 0.06f, crystalShake = 0.18f, shakeSeconds = 0.15f;

}  // namespace phantomDefense

struct PhantomDefenseData {
  int highestWave = 0;
  std::optional<Moment> lastFreeSkipDate, lastPaidSkipDate;  // when that day began
  int todayPaidSkipCount = 0, stockedPaidSkipCount = 0;
  int64_t medalCount = 0;
  std::array<int, phantomDefense::treeNodeCount> treeNodeLevels{};  // by DefenseTreeNodeType
  std::vector<int> auraLevels;                                      // by the character's number, 0 beyond the end
  std::vector<phantomDefense::Formation> presetFormations{phantomDefense::emptyFormation};
  int lastSelectedPresetIndex = 0;
  int lastGameSpeed = 1;
  bool isTutorialRead = false;
};
void fields(Fields& f, PhantomDefenseData& data);

}  // namespace mirewell
