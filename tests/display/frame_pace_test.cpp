// How many steps of the game come with each picture of the window.
#include "display/frame_pace.h"

#include <gtest/gtest.h>

namespace mirewell {
namespace {

TEST(FramePace, IsEvenOnAnUnevenMonitorAlsoAfterAHitch) {
  FramePace pace(0);
  double now = 0;
  for (const double hitch : {0.0, 1.0}) {
    pace.stepsUntil(now += hitch);
    for (int refresh = 0; refresh < 300; ++refresh) {
      now += 1.0 / 60;
      const double unevenness = refresh % 2 == 0 ? 0.0003 : -0.0003;
      EXPECT_EQ(pace.stepsUntil(now + unevenness), 1) << refresh << " after " << hitch;
    }
  }
}

TEST(FramePace, SlowsDownForASlowMachineButNotForADesktopThatHoldsPicturesBack) {
  FramePace pace(0);
  EXPECT_EQ(pace.stepsUntil(1), 5);
  pace.excuse(0.95);
  EXPECT_EQ(pace.stepsUntil(2), 60);
  EXPECT_EQ(pace.stepsUntil(3), 5);
}

}  // namespace
}  // namespace mirewell
