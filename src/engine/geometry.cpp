/*
 * Works on plain values and keeps no state: one function intersects two boxes, the other turns hex
 * digits into a colour.
 */
#include "engine/geometry.h"

#include <algorithm>
#include <charconv>

namespace mirewell {

Box overlap(Box a, Box b) {
  const float left = std::max(a.x, b.x), top = std::max(a.y, b.y);
  const float right = std::min(a.x + a.w, b.x + b.w), bottom = std::min(a.y + a.h, b.y + b.h);
  // Boxes apart give size 0, never a negative one: spans 0 to 10 and 20 to 30 give right - left =
  // -10, so w is 0.
  return {left, top, std::max(0.0f, right - left), std::max(0.0f, bottom - top)};
}

bool parseColour(const std::string& text, Colour& colour) {
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
  uint32_t digits = 0;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), digits, 16);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  // Six digits get a full alpha: 0x102030 becomes 0x102030ff.
  if (text.size() == 7) digits = digits << 8 | 0xff;
  colour = {static_cast<uint8_t>(digits >> 24), static_cast<uint8_t>(digits >> 16), static_cast<uint8_t>(digits >> 8),
            static_cast<uint8_t>(digits)};
  return true;
}

}  // namespace mirewell
