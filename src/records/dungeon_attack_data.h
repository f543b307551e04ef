// The dungeon record: what the next run of either dungeon is set to, and how far the player has come.
#pragma once

#include "records/save_record.h"

namespace mirewell {

constexpr int lastDungeonFloor = 1000, lastRearFloor = 600;

struct DungeonAttackData {
  int highest_Reached_Floor = 0;
  int the_Goal_Floor = 5;         // as far as the cheapest run goes
  int consume_Stamina_Value = 1;  // of one run to that goal
  bool is_Limitation_Enable = false;
  bool is_AutoModeActive = false;
  bool is_DungeonSkipActive = false;
  bool is_ChangedSkipFloor = false;  // skips to a hundred floors lower
  bool is_Floor1000StoryRead = false;
  int rearHighestReachedFloor = 0;
  int rearTheGoalFloor = 1;
  int rearConsumeStaminaValue = 3;
  bool is_RearAutoModeActive = false;
  bool is_RearDungeonSkipActive = false;
  bool is_RearChangedSkipFloor = false;
};
void fields(Fields& f, DungeonAttackData& data);
SAVE_RECORD(DungeonAttackData, 9, "DungeonAttackKey", "DungeonAttackSavePath", "dungeonAttackModel",
            "dungeonAttackData");

// Whether the player has come deep enough. Until then nothing grows there, and neither camp nor shop leads there.
bool foodProductionIsOpen();

}  // namespace mirewell
