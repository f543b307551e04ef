// Lines as a brush draws them: smooth through a few points, and as wide at each point as the hand pressed.
#pragma once

#include <span>
#include <vector>

#include "engine/geometry.h"

namespace mirewell {

struct Touch {
  Vec at;
  float width = 0;
  bool corner = false;  // the line bends sharply here
};
using Touches = std::vector<Touch>;
using Contour = std::vector<Vec>;  // a closed line

// Reads "x,y x,y,width x,y!": an exclamation mark makes a corner.
Touches readTouches(const char* text);

// Points along the smooth line, `steps` for each piece between two touches.
Touches along(std::span<const Touch> touches, int steps);
Contour closedLine(std::span<const Touch> touches, int steps);

// The point that lies at this share of the line's length, and which way the line runs there.
struct LinePoint {
  Touch touch;
  Vec way;
};
LinePoint placeOn(std::span<const Touch> line, float share);

// The part of the line between two shares of its points, beside it by `aside` of its width and `width` of it wide, with
// pointed ends.
Touches strand(std::span<const Touch> line, float from, float to, float aside, float width);

// The outline of a line that is as wide as its touches say. Its ends are flat (0), round (1) or in between.
Contour strokeOutline(std::span<const Touch> line, float round = 0.6f);

}  // namespace mirewell
