/*
 * Caps the growth of each saved character when a game is loaded, then derives its computed values
 * anew, and sets the levels of artifacts and equipment again. The caps come first because
 * repairStatus computes from what they change: an option of rank 30 becomes 25, and
 * refreshOptionValues then gives it the value of rank 25.
 */
#include "characters/repairs.h"

#include <algorithm>

#include "characters/artifact_buffs.h"
#include "characters/equipment_buffs.h"
#include "characters/growth.h"
#include "characters/growth_steps.h"
#include "characters/options.h"
#include "records/player_data.h"

namespace mirewell {
namespace {

constexpr float highestLimitBreakBuff = 2.5f, oneLimitBreak = 0.1f;

// Earlier versions let some things grow further.
void keepToTheRules(CharacterModel& c) {
  // Half a step of slack lets the rounding error of added tenths pass: 2.52 stays, 2.6 becomes
  // 2.5.
  if (c.limit_Break_Buff > highestLimitBreakBuff + oneLimitBreak / 2) c.limit_Break_Buff = highestLimitBreakBuff;
  c.characteristicLevel = std::min(c.characteristicLevel, highestCharacteristic);
  c.levelCapReleaseCount = std::min(c.levelCapReleaseCount, maxLevelCapReleaseCount);
  c.reincarnationCount = std::min(c.reincarnationCount, maxReincarnationCount);
  for (OptionSlot& option : c.options) option.rank = std::min(option.rank, enhanceMaxRank);
}

[[maybe_unused]] const bool atStart = repairAtStart([] {
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) {
    keepToTheRules(character);
    repairStatus(character);
  }
  for (ArtifactModel& won : saved<ArtifactData>().ArtifactDatas_Acquired) setLevel(won, won.artifact_Level);
  for (EquipmentDataModel& piece : saved<EquipmentData>().equipmentDatas) setLevel(piece, piece.equipmentLevel);
});

}  // namespace

void repairStatus(CharacterModel& c) {
  followTable(c);
  regrow(c);
  refreshCharacteristic(c);
  refreshOptionValues(c);
}

}  // namespace mirewell
