/*
 * Gathers a character's battle values by running battleStatus() three times: without boosts, with
 * health boosted by 100 %, and with attack and defence boosted by 100 %. The differences tell how
 * much a full boost adds to each value, so later boosts can be applied as shares of them.
 */
#include "characters/figure_values.h"

#include "characters/equipment_buffs.h"

namespace mirewell {
namespace {

// What boosts are shares of: a boost of 100 % adds it once more.
FigureValues::Grown strength(float value, float twice) {
  // A value of 1000 that becomes 1800 gives 1000 and 800, so a boost of 50 % is worth 400.
  return {static_cast<int>(value), static_cast<int>(twice - value)};
}

float hastened(const CharacterModel& c) {
  // Only the characteristics for attack speed and healing speed count here; with another one the
  // figure gets 0.
  const bool hastes = c.typeOfCharacteristic == "攻撃速度" || c.typeOfCharacteristic == "回復速度";
  return hastes ? c.characteristicEffectValue : 0;
}

}  // namespace

FigureValues figureValues(const CharacterModel& c, const Belongings& owned, const StatusOptions& options) {
  const StatValues plain = battleStatus(c, owned, {}, options);
  // Health is boosted in a run of its own because it can raise attack as well. That part becomes
  // attackOfMaxHp and would be mixed into the attack growth otherwise.
  const StatValues twiceHp = battleStatus(c, owned, {.maxHp = 1}, options);
  const StatValues twice = battleStatus(c, owned, {.attack = 1, .defence = 1}, options);
  const auto& name = c.characterName;
  return {.number = c.number,
          .maxHp = strength(plain.maxHp, twiceHp.maxHp),
          .attack = strength(plain.attack, twice.attack),
          .defence = strength(plain.defence, twice.defence),
          .attackOfMaxHp = static_cast<int>(twiceHp.attack - plain.attack),
          .criticalRatio = plain.criticalRatio,
          .criticalDamage = c.limit_Break_Buff + optionBuff(c, {"クリダメ"}) +
                            equipmentBuff(owned.equipment, name, moreCriticalDamage),
          .spared = optionBuff(c, {"被ダメ減"}) + equipmentBuff(owned.equipment, name, lessDamage),
          .hastened = hastened(c),
          .interval = c.baseCastingSpeed,
          .skills = {c.mainSkill_Current1stValue, c.mainSkill_Current2ndValue, c.subSkill_Current1stValue,
                     c.subSkill_Current2ndValue}};
}

}  // namespace mirewell
