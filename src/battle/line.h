// Everything that fights does it along a line: where a body stands, whom it reaches, and how it is thrown back.
#pragma once

#include <algorithm>

#include "battle/fighter.h"

namespace mirewell {

struct Body {
  float x = 0, halfWidth = 0;
  int facing = 1;  // to the right; -1: to the left

  // How far ahead the middle of another body stands; behind is below 0.
  float ahead(const Body& other) const { return (other.x - x) * static_cast<float>(facing); }
  // The way to its near edge.
  float wayTo(const Body& other) const { return ahead(other) - other.halfWidth; }
  // Whether a ray of this length meets it. Who has passed is safe.
  bool reaches(const Body& other, float reach) const {
    return wayTo(other) <= reach && wayTo(other) >= -2 * other.halfWidth;
  }
};

// A body thrown from one place to another, until it lands.
struct Hop {
  float from = 0, to = 0;
  Ticks begin = 0, end = 0;

  float x(Ticks now) const { return from + (to - from) * std::min(share(now), 1.0f); }
  float height(Ticks now) const { return now >= end ? 0 : 4 * share(now) * (1 - share(now)); }  // 0 to 1

 private:
  float share(Ticks now) const { return static_cast<float>(now - begin) / static_cast<float>(end - begin); }
};

}  // namespace mirewell
