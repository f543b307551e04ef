/*
 * Works out the four stats a character fights with. total gathers the shares from artifacts, gear,
 * gems, food, skills and boosts, and multiplies the grown stat by their sum; battleStatus then
 * adds or takes what depends on finished stats. Results are computed anew at each call from the
 * records, and the copy written into saves is not read back here. Tables are indexed by StatKind,
 * so their order must match it.
 */
#include "characters/battle_status.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "characters/artifact_buffs.h"
#include "characters/equipment_buffs.h"
#include "characters/growth.h"
#include "records/dungeon_attack_data.h"
#include "records/told_values.h"

namespace mirewell {
namespace {

constexpr float perFoodLevel = 0.01f, christmasSkinFactor = 1.03f;

// By what names the records raise a stat, and which gems do. Healers have another word for attack.
struct Sources {
  std::string_view potential, healersPotential, equipment;
  // Null for the critical ratio, which has no gem; total returns before it would use this.
  int CharacterModel::*gem;
  int firstGem;
};
constexpr std::array<Sources, statCount> sources{{
    {"最大HP", "最大HP", moreMaxHp, &CharacterModel::hpGemSerialNumber, 300},
    {"攻撃力", "回復力", moreAttack, &CharacterModel::attackGemSerialNumber, 100},
    {"防御力", "防御力", moreDefence, &CharacterModel::defenceGemSerialNumber, 200},
    {"クリ率", "クリ率", moreCriticalRatio, nullptr, 0},
}};

constexpr StatKind statKinds[] = {StatKind::MaxHp, StatKind::Attack, StatKind::Defence, StatKind::CriticalRatio};

// Cut to a whole number that the records can hold.
float whole(float value) {
  // The largest float below 2^31, 2,147,483,520, so that a later conversion to a 32-bit integer
  // cannot overflow. Cutting goes towards zero.
  constexpr float highest = 0x1.fffffep30f;
  return std::trunc(std::clamp(value, -highest, highest));
}

float addOptions(float sum, const CharacterModel& c, std::initializer_list<std::string_view> types) {
  // Slots open in order, one an arousal: a count of 3 with 5 slots reads the first three. A
  // negative count opens none, and one above the number of slots opens them all.
  const auto opened = std::min(static_cast<size_t>(std::max(c.arousalCount, 0)), c.options.size());
  for (size_t i = 0; i < opened; ++i) {
    const OptionSlot& slot = c.options[i];
    if (std::ranges::count(types, slot.type) == 0) continue;
    // Slots hold percents: 15 becomes a share of 0.15, but stays 15 points for the critical ratio.
    sum += slot.type == "クリ率" ? slot.value : slot.value / 100;
  }
  return sum;
}

// What the characteristic and the option slots add. The critical ratio is no characteristic.
float potentialBuff(const CharacterModel& c, StatKind kind) {
  const Sources& from = sources[static_cast<size_t>(kind)];
  // Either name will do, so a characteristic called attack or healing raises the same stat. The
  // value is handed on as the start of the sum, which fixes the order of the additions.
  const bool characteristic = kind != StatKind::CriticalRatio && (c.typeOfCharacteristic == from.potential ||
                                                                  c.typeOfCharacteristic == from.healersPotential);
  return addOptions(characteristic ? c.characteristicEffectValue : 0, c, {from.potential, from.healersPotential});
}

float skillShare(const CharacterModel& c) { return static_cast<float>(c.subSkill_Current1stValue) / 100; }

float subSkillBuff(const CharacterModel& c, StatKind kind) {
  const auto key = statKeys[static_cast<size_t>(kind)];
  return std::ranges::count(c.row().subSkillRaises, key) > 0 ? skillShare(c) : 0;
}

float skinFactor(const CharacterModel& c, const ShopData& shop) {
  return shop.is_VavadChristmasSkin2022_Purchased && c.row().key == "Vavad" ? christmasSkinFactor : 1;
}

// The order of the additions decides the last digit.
float total(const CharacterModel& c, const Belongings& owned, float boost, float skin, StatKind kind) {
  const Sources& from = sources[static_cast<size_t>(kind)];
  const float value = c.stat(kind).value;
  const float artifacts = artifactBuff(owned.artifacts, c, kind);
  const float gear = potentialBuff(c, kind) + equipmentBuff(owned.equipment, c.characterName, from.equipment);
  // The critical ratio is a plain sum of points: no multiplication, no skin, no boost and no
  // cutting.
  if (kind == StatKind::CriticalRatio) return value + artifacts + gear;

  const float gem = gemBuff(owned.equipment, c.*from.gem, from.firstGem);
  const float worn = gear + gem + static_cast<float>(c.foodLevel) * perFoodLevel;
  const float sum = artifacts + c.limit_Break_Buff + subSkillBuff(c, kind) + boost + worn;
  // Shares are added up first and multiply the stat once: a sum of 1.5 on a stat of 201 gives
  // 301.5, cut to 301.
  return whole(sum * value * skin);
}

// Mare turns a part of her maximum HP into attack.
float attackFromMaxHp(const CharacterModel& c, float maxHp) {
  // Needs the finished maximum HP: a skill of 25 % turns 5,000 HP into 1,250 attack.
  return c.row().key == "Mare" ? whole(skillShare(c) * maxHp) : 0;
}

// A lane battle lets nobody fight at more than its level. Stats above it are grown anew up to there, without the skin;
// Mare takes half of her part once more.
void limitLevels(StatValues& status, const CharacterModel& c, const Belongings& owned, const StatValues& boosts,
                 int highest) {
  for (const StatKind kind : statKinds) {
    if (c.stat(kind).level <= highest) continue;
    // A copy, so the character in the record keeps its level and its grown stats.
    CharacterModel younger = c;
    younger.stat(kind).level = highest;
    regrow(younger, kind);
    // Replaces the stat as a whole. For attack, this also drops the part that battleStatus added
    // from maximum HP.
    status[kind] = total(younger, owned, boosts[kind], 1, kind);
  }
  // Stands after the loop, so that it reads maximum HP as limited.
  status.attack += whole(attackFromMaxHp(c, status.maxHp) * 0.5f);
}

void limitShares(StatValues& status, const LimitationData& limitation) {
  const float attackDown = limitation.character_Attack_Down.value;
  const float defenceDown = limitation.character_Defense_Down.value;
  // The shares are taken from the finished stats: 0.25 off 1,000 leaves 750. The critical ratio is
  // left alone.
  status.maxHp = whole(status.maxHp - defenceDown * status.maxHp);
  status.attack = whole(status.attack - attackDown * status.attack);
  status.defence = whole(status.defence - defenceDown * status.defence);
}

// Before a save, writes the status under the current limitation next to the stats of characters
// that the player has.
const bool savesTellTheStatus = tellInSaves([] {
  for (CharacterModel& c : saved<CharacterData>().CharacterDatas) {
    if (!c.is_Character_Get) continue;
    const StatValues status = battleStatus(c, belongings(), {}, {limitation()});
    for (const StatKind kind : statKinds) c.stat(kind).buffed = status[kind];
  }
});

}  // namespace

// Holds references into the records, not copies, so later changes to them show through.
Belongings belongings() { return {saved<ArtifactData>(), saved<EquipmentData>(), saved<ShopData>()}; }

const LimitationData* limitation() {
  const bool on = saved<DungeonAttackData>().is_Limitation_Enable;
  return on ? &saved<LimitationData>() : nullptr;
}

StatValues battleStatus(const CharacterModel& c, const Belongings& owned, const StatValues& boosts,
                        const StatusOptions& options) {
  const float skin = skinFactor(c, owned.shop);
  StatValues status;
  for (const StatKind kind : statKinds) status[kind] = total(c, owned, boosts[kind], skin, kind);
  // The steps depend on their order: attack takes its part from a finished maximum HP, the level
  // limit may replace both, and the limitation takes its shares from whatever stands at the end.
  status.attack += attackFromMaxHp(c, status.maxHp);
  if (options.levelLimit) limitLevels(status, c, owned, boosts, *options.levelLimit);
  if (options.limitation) limitShares(status, *options.limitation);
  return status;
}

float optionBuff(const CharacterModel& c, std::initializer_list<std::string_view> types) {
  // Starts from 0, so the characteristic is not part of this sum.
  return addOptions(0, c, types);
}

}  // namespace mirewell
