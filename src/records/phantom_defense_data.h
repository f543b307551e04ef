// The phantom-defense record: the highest wave, medals, what they have bought, and the skips. It has no cloud copy.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/clock.h"
#include "records/save_record.h"

namespace mirewell {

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

constexpr int allySlots = 6, firstOpenSlots = 2;
using Formation = std::array<int, allySlots>;  // character numbers
constexpr int nobody = -1;
constexpr Formation emptyFormation{nobody, nobody, nobody, nobody, nobody, nobody};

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
SAVE_RECORD(PhantomDefenseData, 20, "PhantomDefenseKey", "PhantomDefenseSavePath", "phantomDefenseModel");

}  // namespace mirewell
