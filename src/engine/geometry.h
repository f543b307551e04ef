// Places on the screen. The game's picture is 1080 units wide and 1920 high, whatever the window's size.
#pragma once

#include <cstdint>
#include <string>

namespace mirewell {

constexpr float screenWidth = 1080, screenHeight = 1920;

struct Vec {
  float x = 0, y = 0;
  friend Vec operator+(Vec a, Vec b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec operator-(Vec a, Vec b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec operator*(Vec a, float k) { return {a.x * k, a.y * k}; }
  bool operator==(const Vec&) const = default;
};

struct Box {
  float x = 0, y = 0, w = 0, h = 0;
  Vec centre() const { return {x + w / 2, y + h / 2}; }
  bool contains(Vec p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
  Box inset(float by) const { return {x + by, y + by, w - 2 * by, h - 2 * by}; }
  // The part of this box that `share` names in fractions: {0.5, 0, 0.5, 1} is the right half.
  Box part(Box share) const { return {x + share.x * w, y + share.y * h, share.w * w, share.h * h}; }
  bool operator==(const Box&) const = default;
};
Box overlap(Box a, Box b);
inline Box around(Vec middle, Vec size) { return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}; }
inline Box around(Vec middle, float side) { return around(middle, {side, side}); }

struct Colour {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  bool operator==(const Colour&) const = default;
};
// Reads "#rrggbb" or "#rrggbbaa"; false for anything else.
bool parseColour(const std::string& text, Colour& colour);

}  // namespace mirewell
