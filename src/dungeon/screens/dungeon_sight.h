// Where the places of a run lie on the screen. The floors stand one below the other, and the party comes down through
// them: to the right on odd ones, to the left on even ones.
#pragma once

#include "engine/geometry.h"

namespace mirewell {

struct DungeonSight {
  Box box;           // of the lane
  float camera = 1;  // the floor in its middle, or on the way from one to the next
  Vec shake;

  static constexpr float widthOfFloor = 9.6f;  // in units of the fight
  static constexpr float stripHeight = 540;

  Box strip(float floor) const {
    return {box.x + shake.x, box.centre().y + shake.y + (floor - camera - 0.5f) * stripHeight, box.w, stripHeight};
  }
  // Someone's feet. `height` is in units of the screen.
  Vec ground(float x, float floor, float height = 0) const {
    constexpr float soil = 0.86f;  // of the strip, from its top
    const Box floorBox = strip(floor);
    return {floorBox.x + (x / widthOfFloor + 0.5f) * floorBox.w, floorBox.y + soil * stripHeight - height};
  }
};

}  // namespace mirewell
