/*
 * Checks that missions are cleared from a season's counts and that each year's counts stay apart
 * when the clock jumps back and forth.
 */
#include "records/christmas_mission_data.h"

#include <gtest/gtest.h>

namespace mirewell {
namespace {

// The check returns true when it clears something new, so a second call on the same counts returns
// false.
TEST(ChristmasMissions, AreClearedByTheirCounts) {
  ChristmasMissionDataModel season{.loginDaysCount = 3, .consumeStaminaCount = 5000, .consumeRCCount = 999};
  EXPECT_TRUE(MissionProgressCheck(season));
  using enum ChristmasMission;
  for (const auto mission : {Login1Day, Login3Days, ConsumeRC100, ConsumeStamina1000, ConsumeStamina5000}) {
    EXPECT_TRUE(season.mission(mission).cleared) << static_cast<int>(mission);
  }
  for (const auto mission : {Login7Days, ConsumeRC1000, ConsumeRC3000, DataBackUp}) {
    EXPECT_FALSE(season.mission(mission).cleared) << static_cast<int>(mission);
  }
  EXPECT_FALSE(MissionProgressCheck(season)) << "nothing new, so nothing to save";
}

// 2026 is chosen three times between other years and must find its own count again, hence 3.
TEST(ChristmasMissions, GoOnWhenTheClockHasLookedAhead) {
  ChristmasMissionData data;
  for (const int year : {2025, 2026, 2027, 2026, 2027, 2026}) {
    data.chooseSeason(year);
    ++data.thisSeason().loginDaysCount;
  }
  EXPECT_EQ(data.thisSeason().loginDaysCount, 3);
  EXPECT_EQ(data.laterSeasons.size(), 2u);
}

}  // namespace
}  // namespace mirewell
