// How many steps each picture of the window brings, so that the game goes as fast as the clock.
#pragma once

#include <algorithm>

#include "engine/clock.h"

namespace mirewell {

class FramePace {
 public:
  explicit FramePace(double now) : last_(now) {}

  int stepsUntil(double now) {
    owed_ = std::min(owed_ + (now - last_ - excused_) * stepsPerSecond, mostSteps) + excused_ * stepsPerSecond;
    last_ = now;
    excused_ = 0;
    const int steps = static_cast<int>(owed_);
    owed_ -= steps;
    return steps;
  }

  // Time that was not lost to work. It is made up for in full.
  void excuse(double seconds) { excused_ += seconds; }

 private:
  // A slow machine slows the game down instead of freezing it. The half steps keep what is owed away from a whole one:
  // there the least unevenness of a monitor would bring no step with one picture and two with the next.
  static constexpr double mostSteps = 5.5;
  double last_, excused_ = 0;
  double owed_ = 0.5;  // steps
};

}  // namespace mirewell
