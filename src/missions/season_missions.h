// The nine missions around Christmas. They begin anew with each season's first day, and the rewards are offered while
// the season lasts.
#pragma once

#include <vector>

#include "missions/mission_line.h"
#include "records/christmas_mission_data.h"

namespace mirewell {

bool isInSeason(int date);  // 20251224
std::string seasonDatesText();

std::vector<MissionLine> seasonLines(const ChristmasMissionDataModel& season);
bool seasonRewardWaits(const ChristmasMissionDataModel& season);
bool receiveSeasonReward(ChristmasMissionDataModel& season, ChristmasMission mission);

}  // namespace mirewell
