// What the equipment and the gems that a character wears do for it.
#pragma once

#include <string_view>

#include "records/equipment_data.h"

namespace mirewell {

// Sets the level, and the effect with it.
void setLevel(EquipmentDataModel& piece, int level);

// The effects of equipment, as the records name them. The critical ratio counts in points, the others in shares: 0.15
// is 15 % more, or less.
constexpr std::string_view moreMaxHp = "最大HP増加", moreAttack = "攻撃力・回復力増加", moreDefence = "防御力増加";
constexpr std::string_view moreCriticalRatio = "クリティカル率増加", moreCriticalDamage = "クリティカルダメージ増加";
constexpr std::string_view lessDamage = "被ダメ減";

// Over all pieces with this effect that the character wears.
float equipmentBuff(const EquipmentData& equipment, const std::string& characterName, std::string_view effect);

// The share that a gem slot adds. `first` is the number of the best gem that fits into it; any other gem does nothing.
float gemBuff(const EquipmentData& equipment, int serialNumber, int first);

}  // namespace mirewell
