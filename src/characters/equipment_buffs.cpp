/*
 * Stores the effect of a piece of equipment for its level and sums what worn pieces and gems add
 * to a character. equipmentBuff() reads the stored effect, so a level that changes without
 * setLevel() would leave the old one in force.
 */
#include "characters/equipment_buffs.h"

namespace mirewell {
namespace {

constexpr int gemRanks = 5;

}  // namespace

void setLevel(EquipmentDataModel& piece, int level) {
  piece.equipmentLevel = level;
  piece.currentEffectValue = 0;
  for (int i = 0; i < level; ++i) piece.currentEffectValue += piece.increasedValuePerLevel;
}

float equipmentBuff(const EquipmentData& equipment, const std::string& characterName, std::string_view effect) {
  const float unit = effect == moreCriticalRatio ? 1 : 100;
  float sum = 0;
  for (const EquipmentDataModel& piece : equipment.equipmentDatas) {
    if (piece.equippedCharaName != characterName || piece.equipmentEffectType != effect) continue;
    sum += piece.currentEffectValue / unit;
  }
  return sum;
}

float gemBuff(const EquipmentData& equipment, int serialNumber, int first) {
  // With `first` at 11, the serial numbers 11 to 15 fit.
  if (serialNumber < first || serialNumber >= first + gemRanks) return 0;
  const GemDataModel* gem = lookUp(equipment.gemDatas, &GemDataModel::serialNumber, serialNumber);
  return gem ? gem->effectValue / 100 : 0;
}

}  // namespace mirewell
