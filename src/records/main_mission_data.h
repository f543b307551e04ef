// The main-mission record: what the endless missions count, and the rank each of them has reached.
#pragma once

#include "records/save_record.h"

namespace mirewell {

// A rank is the number of the mission's next reward.
struct MainMissionData {
  int64_t reach_New_Floor_Count_Mission = 0;
  int rank_ReachNewFloorMission = 1;
  int64_t get_Character_Count_Mission = 1;
  int rank_Get_CharacterMission = 1;
  int64_t skill_10th_Level_Count_Mission = 0;
  int rank_Skill10thLevelMission = 1;
  int64_t skill_Master_Count_Mission = 0;
  int rank_SkillMasterMission = 1;
  int64_t gold_Gacha_Count_Mission = 0;
  int rank_GoldGachaMission = 1;
  int64_t limit_Break_Count_Mission = 0;
  int rank_LimitBreakMission = 1;
  int64_t kill_Monster_Count_Mission = 0;
  int rank_KillMonsterMission = 1;
  int64_t kill_Boss_Count_Mission = 0;
  int rank_KillBossMission = 1;
  int rank_RearDungeonReachNewFloorMission = 1;  // counts by the dungeon record's rearHighestReachedFloor
};
void fields(Fields& f, MainMissionData& data);
void newGame(MainMissionData& data);
SAVE_RECORD(MainMissionData, 5, "MainMissionKey", "MainMissionSavePath", "mainMission", "mainMissionData");

}  // namespace mirewell
