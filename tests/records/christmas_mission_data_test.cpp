#include "records/christmas_mission_data.h"

#include <gtest/gtest.h>

namespace mirewell {
namespace {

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

}  // namespace
}  // namespace mirewell
