// A character's battle status: its stats with everything that the player has done for it. Panels, the index and every
// mode that fights take it from here.
//
//   const StatValues status = battleStatus(character);                                        // as the panels show it
//   const StatValues status = battleStatus(character, belongings(), {}, {limitation()});      // in the main dungeon
//   const StatValues status = battleStatus(character, belongings(), {}, {.levelLimit = 30});  // in a lane battle
#pragma once

#include <initializer_list>
#include <optional>
#include <string_view>

#include "records/artifact_data.h"
#include "records/character_data.h"
#include "records/equipment_data.h"
#include "records/limitation_data.h"
#include "records/shop_data.h"

namespace mirewell {

// One number for each of the four stats.
struct StatValues {
  float maxHp = 0, attack = 0, defence = 0, criticalRatio = 0;

  float& operator[](StatKind kind) { return this->*members[static_cast<size_t>(kind)]; }
  float operator[](StatKind kind) const { return this->*members[static_cast<size_t>(kind)]; }

 private:
  static constexpr float StatValues::*members[] = {&StatValues::maxHp, &StatValues::attack, &StatValues::defence,
                                                   &StatValues::criticalRatio};
};

// What the player has that makes characters stronger.
struct Belongings {
  const ArtifactData& artifacts;
  const EquipmentData& equipment;
  const ShopData& shop;
};
Belongings belongings();

struct StatusOptions {
  const LimitationData* limitation = nullptr;  // takes its shares; in the main dungeon alone
  std::optional<int> levelLimit = {};          // the lane battle's: levels above it do not count
};
// The limitation that the player has put on the main dungeon; none while it is switched off.
const LimitationData* limitation();

// `boosts` are what the skills of others add in a fight, as shares: {.attack = 0.2f} is 20 % more. Whole numbers, but
// for the critical ratio, which may lie above 100.
StatValues battleStatus(const CharacterModel& character, const Belongings& owned = belongings(),
                        const StatValues& boosts = {}, const StatusOptions& options = {});

// The sum of the opened option slots of these types, as a share; points for "クリ率".
float optionBuff(const CharacterModel& character, std::initializer_list<std::string_view> types);

}  // namespace mirewell
