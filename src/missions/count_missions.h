// The endless missions. Each compares a count with a target that follows from its rank; its reward raises the rank.
#pragma once

#include <vector>

#include "missions/mission_line.h"

namespace mirewell {

enum class CountMission {
  Reach_New_Floor,
  Get_Character,
  Skill_10th_Level,
  Skill_Master,
  Gold_Gacha,
  Limit_Break,
  Kill_Monster,
  Kill_Boss,
  RearDungeonReachFloor
};

std::vector<MissionLine> countMissionLines();  // of those that have a target left
bool countRewardWaits();
// Pays the mission's present rank, raises it and saves. False when its target is not reached.
bool receiveCountReward(CountMission mission);

}  // namespace mirewell
