// Draws the rounded, shaded plates that panels and buttons lie on.
#pragma once

#include "display/surface.h"
#include "engine/theme.h"

namespace mirewell {

// How far a plate's shadow reaches around it, in units.
constexpr float shadowReach = 10;

// The plate with its shadow, `margin` pixels larger than `width` x `height` on every side.
Surface drawPlate(int width, int height, int margin, const Look& look, float pixelsPerUnit);

}  // namespace mirewell
