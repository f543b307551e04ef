// The marks of a motion: moments at which it calls the screen.
#include "engine/animation.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/clock.h"

namespace mirewell {
namespace {

// Plays the motion step by step, and gives all that it called.
std::string played(const Motion& motion, int steps) {
  std::string calls;
  float time = 0;
  for (int i = 0; i < steps; ++i) {
    const float before = time;
    time += 1.0f / stepsPerSecond;
    for (const std::string& call : motion.calls(before, time)) calls += call;
    if (time < motion.length()) continue;
    if (!motion.loop) break;
    time = std::fmod(time, motion.length());
  }
  return calls;
}

TEST(Motion, CallsEachMarkOnce) {
  for (const float length : {0.1f, 0.25f, 0.5f, 0.7f, 1.0f}) {
    const Motion motion{.marks = {{0, "a"}, {length / 2, "b"}, {length, "c"}}};
    EXPECT_EQ(played(motion, 100), "abc") << length;
  }
}

TEST(Motion, CallsTheMarksOfALoopInEveryRound) {
  const Motion motion{.loop = true, .marks = {{0, "a"}, {0.25f, "b"}, {0.51f, "c"}}};
  EXPECT_EQ(played(motion, 3 * 31), "abcabcabca");
}

}  // namespace
}  // namespace mirewell
