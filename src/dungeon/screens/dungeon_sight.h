// Where the places of a run lie on the screen. The floors stand one below the other, and the party comes down through
// them: to the right on odd ones, to the left on even ones.
#pragma once

#include "engine/geometry.h"

namespace mirewell {

// A place in the dungeon.
struct Spot {
  static constexpr float widthOfFloor = 9.6f, heightOfFloor = 540;  // in units of the fight, and of the screen

  float x = 0, floor = 1;
  float height = 0;  // above the ground, in units of the screen

  Spot above(float by) const { return {x, floor, height + by}; }
  // On the one tall picture that all floors make.
  Vec point() const { return {x / widthOfFloor * screenWidth, floor * heightOfFloor - height}; }
};

struct DungeonSight {
  Vec middle;        // of the view
  float camera = 1;  // the floor that is seen there, or on the way from one to the next

  Box strip(float floor) const {
    return around(middle + Vec{0, (floor - camera) * Spot::heightOfFloor}, {screenWidth, Spot::heightOfFloor});
  }
  // Where the tall picture begins on the screen.
  Vec origin() const {
    constexpr float soil = 0.36f;  // of a strip, below its middle
    return middle + Vec{0, (soil - camera) * Spot::heightOfFloor};
  }
  Vec of(const Spot& spot) const { return origin() + spot.point(); }
};

}  // namespace mirewell
