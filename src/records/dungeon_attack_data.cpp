/*
 * Holds the settings and progress of both dungeons to their ranges, and derives from the depth
 * reached whether food production is open.
 */
#include "records/dungeon_attack_data.h"

namespace mirewell {

void fields(Fields& f, DungeonAttackData& m) {
  f("highest_Reached_Floor", within(m.highest_Reached_Floor, 0, lastDungeonFloor), "hRF");
  // A goal is at least floor 1, while the floor reached may be 0, as in a new game.
  f("the_Goal_Floor", within(m.the_Goal_Floor, 1, lastDungeonFloor), "tGF");
  f("consume_Stamina_Value", within(m.consume_Stamina_Value, 1, 200), "cSV");
  f("is_Limitation_Enable", m.is_Limitation_Enable, "lE");
  f("is_AutoModeActive", m.is_AutoModeActive, "isAMA");
  f("is_DungeonSkipActive", m.is_DungeonSkipActive, "isDSA");
  f("is_ChangedSkipFloor", m.is_ChangedSkipFloor, "isCSF");
  f("is_Floor1000StoryRead", m.is_Floor1000StoryRead, "isF1000SR");
  f("rearHighestReachedFloor", within(m.rearHighestReachedFloor, 0, lastRearFloor), "rHRF");
  f("rearTheGoalFloor", within(m.rearTheGoalFloor, 1, lastRearFloor), "rTGF");
  f("rearConsumeStaminaValue", within(m.rearConsumeStaminaValue, 3, 600), "rCSV");
  f("is_RearAutoModeActive", m.is_RearAutoModeActive, "isRAMA");
  f("is_RearDungeonSkipActive", m.is_RearDungeonSkipActive, "isRDSA");
  f("is_RearChangedSkipFloor", m.is_RearChangedSkipFloor, "isRCSF");
}

bool foodProductionIsOpen() {
  constexpr int openingFloor = 500;
  // Asks the record of the game being played, and only about the first dungeon: 499 is too little
  // and 500 enough, whatever `rearHighestReachedFloor` says.
  return saved<DungeonAttackData>().highest_Reached_Floor >= openingFloor;
}

}  // namespace mirewell
