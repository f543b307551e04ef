/*
 * Computes a plate pixel by pixel from its distance to a rounded rectangle. For each pixel,
 * drawPlate() lays the face, the border and the fading shadow over one another as Shades, whose
 * colours are not multiplied by their alpha, and packs the result last. Most pixels skip this: the
 * rows are filled in one go where they lie deep inside, and only edges and corners are worked out
 * singly.
 */
#include "display/plates.h"

#include <algorithm>
#include <cmath>

namespace mirewell {
namespace {

struct Shade {
  float r, g, b, a;  // 0 to 1
};
Shade shadeOf(Colour c) {
  constexpr float full = 255;
  return {static_cast<float>(c.r) / full, static_cast<float>(c.g) / full, static_cast<float>(c.b) / full,
          static_cast<float>(c.a) / full};
}
Shade mix(Shade a, Shade b, float share) {
  const auto between = [share](float from, float to) { return from + (to - from) * share; };
  return {between(a.r, b.r), between(a.g, b.g), between(a.b, b.b), between(a.a, b.a)};
}

// `top` covers `under` with its own transparency.
Shade over(Shade top, Shade under) {
  // Half-transparent white over half-transparent black gives a = 0.5 + 0.5 * 0.5 = 0.75 and a grey
  // of 0.5 / 0.75 = 0.67. Where both are fully transparent, the early return avoids dividing by
  // zero.
  const float a = top.a + under.a * (1 - top.a);
  if (a <= 0) return {0, 0, 0, 0};
  const auto blend = [&](float t, float u) { return (t * top.a + u * under.a * (1 - top.a)) / a; };
  return {blend(top.r, under.r), blend(top.g, under.g), blend(top.b, under.b), a};
}

uint32_t pixelOf(Shade s) {
  const auto byte = [](float v) { return static_cast<uint32_t>(std::lround(std::clamp(v, 0.0f, 1.0f) * 255)); };
  // The order of ARGB8888, alpha in the highest byte.
  return byte(s.a) << 24 | byte(s.r) << 16 | byte(s.g) << 8 | byte(s.b);
}

// Pixels from a point to the edge of a rounded rectangle around the origin; negative inside.
float distance(float x, float y, float halfWidth, float halfHeight, float radius) {
  // With half sides 50 and 20 and radius 10, the point (50, 0) has dx = 10 and dy = -10, so 10 + 0
  // - 10 = 0: on the edge. The centre gives 0 - 10 - 10 = -20.
  const float dx = std::abs(x) - halfWidth + radius, dy = std::abs(y) - halfHeight + radius;
  return std::hypot(std::max(dx, 0.0f), std::max(dy, 0.0f)) + std::min(std::max(dx, dy), 0.0f) - radius;
}

}  // namespace

Surface drawPlate(int width, int height, int margin, const Look& look, float pixelsPerUnit) {
  Surface surface = newSurface(width + 2 * margin, height + 2 * margin);
  const float halfWidth = static_cast<float>(width) / 2, halfHeight = static_cast<float>(height) / 2;
  // A radius above half the shorter side would make the corners overlap, so it stops there and the
  // plate gets round ends.
  const float radius = std::min({look.radius * pixelsPerUnit, halfWidth, halfHeight});
  const float border = look.borderWidth * pixelsPerUnit;
  const Shade top = shadeOf(look.top), bottom = shadeOf(look.bottom), edge = shadeOf(look.border);
  const Shade shadow = shadeOf(look.shadow);
  // The shadow lies lower than the plate and fades over the rest of the margin. With a margin of
  // 10 it drops 4 and fades over 6, so below the plate it ends just at the surface's edge.
  const float drop = static_cast<float>(margin) * 0.4f;
  // Columns at either end that corners or border can touch. Between them only the distance to top
  // and bottom still matters.
  const int side = margin + static_cast<int>(std::ceil(std::max(radius, border + 2)));
  for (int row = 0; row < surface->h; ++row) {
    auto* pixels = reinterpret_cast<uint32_t*>(static_cast<char*>(surface->pixels) + row * surface->pitch);
    // Measured at the pixel's middle, from the centre of the plate.
    const float y = static_cast<float>(row - margin) + 0.5f - halfHeight;
    const Shade face = mix(top, bottom, std::clamp((y + halfHeight) / static_cast<float>(height), 0.0f, 1.0f));
    const uint32_t facePixel = pixelOf(face);
    // Between the corners a whole stretch of the row lies deep inside the plate.
    const bool deep = std::abs(y) - halfHeight < -border - 1 && surface->w > 2 * side;
    if (deep) std::fill(pixels + side, pixels + surface->w - side, facePixel);
    for (int column = 0; column < surface->w; ++column) {
      // Jumps over the filled stretch. `deep` requires the surface to be wider than both sides
      // together, so this moves forward.
      if (deep && column == side) column = surface->w - side;
      const float x = static_cast<float>(column - margin) + 0.5f - halfWidth;
      const float outside = distance(x, y, halfWidth, halfHeight, radius);
      if (outside < -border - 1) {  // most of the plate
        pixels[column] = facePixel;
        continue;
      }
      Shade shade{0, 0, 0, 0};
      if (margin > 0) {
        const float reach = distance(x, y - drop, halfWidth, halfHeight, radius);
        // 1 under the plate and 0 where the fade ends; squaring it makes the outer part fainter.
        // Without a margin the divisor would be zero, hence the check above.
        const float fall = std::clamp(1 - reach / (static_cast<float>(margin) - drop), 0.0f, 1.0f);
        shade = {shadow.r, shadow.g, shadow.b, shadow.a * fall * fall};
      }
      // Smooths the edge over one pixel: a pixel whose middle lies on the edge is half covered.
      // `inner` does the same one border width further in.
      const float covered = std::clamp(0.5f - outside, 0.0f, 1.0f);
      const float inner = border > 0 ? std::clamp(0.5f - outside - border, 0.0f, 1.0f) : 1;
      // The border lies over the face, so a translucent border shows the face's colour through it.
      Shade plate = border > 0 ? mix(over(edge, face), face, inner) : face;
      plate.a *= covered;
      pixels[column] = pixelOf(over(plate, shade));
    }
  }
  return surface;
}

}  // namespace mirewell
