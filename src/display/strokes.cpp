/*
 * Turns points written as text into curves and outlines. Text becomes touches, which are smoothed
 * into a dense line with varying width, and that line is either widened into an outline or used to
 * find a place or a thinner strand on it. A closed shape goes from touches to its contour
 * directly. Both smoothing routes share the same cubic pieces, and nothing is kept between calls.
 */
#include "display/strokes.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numbers>

namespace mirewell {
namespace {

float length(Vec v) { return std::hypot(v.x, v.y); }
Vec unit(Vec v) {
  const float size = length(v);
  return size > 0 ? v * (1 / size) : Vec{0, 0};
}

// Which way the line runs through a point, from its neighbours; their distances keep it from swinging out.
Vec wayThrough(const Touch& before, const Touch& here, const Touch& after) {
  if (here.corner) return {0, 0};
  const float in = length(here.at - before.at), out = length(after.at - here.at);
  // A neighbour in the same spot, as at the ends of an open line, would mean dividing by zero.
  if (in == 0 || out == 0) return unit(after.at - before.at);
  // The nearer neighbour weighs more: at distances 1 and 3, the directions count 0.75 and 0.25.
  return (here.at - before.at) * (out / (in * (in + out))) + (after.at - here.at) * (in / (out * (in + out)));
}

struct Piece {
  Vec start, leave, arrive, end;  // a cubic curve
  Vec at(float t) const {
    const float s = 1 - t;
    return start * (s * s * s) + leave * (3 * s * s * t) + arrive * (3 * s * t * t) + end * (t * t * t);
  }
};

// An open line repeats its last touch past the end, a closed one wraps round. Control points lie a
// third of the distance along the way through each end; a zero way, as at a corner, becomes the
// straight direction.
Piece pieceAfter(std::span<const Touch> touches, size_t i, bool closed) {
  const size_t count = touches.size();
  const auto touch = [&](size_t index) -> const Touch& {
    return closed ? touches[index % count] : touches[std::min(index, count - 1)];
  };
  const Touch &start = touch(i), &end = touch(i + 1);
  const Touch& before = i > 0 ? touches[i - 1] : closed ? touches[count - 1] : start;
  const float third = length(end.at - start.at) / 3;
  const Vec straight = unit(end.at - start.at);
  const auto way = [&](Vec through) { return through == Vec{} ? straight : through; };
  return {start.at, start.at + way(wayThrough(before, start, end)) * third,
          end.at - way(wayThrough(start, end, touch(i + 2))) * third, end.at};
}

// From the left side of a line's end to its right one.
void addEnd(Contour& outline, const Touch& end, Vec way, float round) {
  if (end.width < 1) return;
  constexpr int corners = 8;
  // Both sides' own points are left out, since the outline already has them. With `round` 0 the
  // end is flat, with 1 a half circle.
  for (int i = 1; i < corners; ++i) {
    const float angle = std::numbers::pi_v<float> * static_cast<float>(i) / corners;
    const Vec reach = Vec{way.y, -way.x} * std::cos(angle) + way * (std::sin(angle) * round);
    outline.push_back(end.at + reach * (end.width / 2));
  }
}

}  // namespace

// Reads "10,20,4! 30,40" as two touches, the first 4 wide and a corner. Width and mark may be
// missing; reading stops where no number follows.
Touches readTouches(const char* text) {
  Touches touches;
  char* end = nullptr;
  for (;;) {
    Touch touch;
    touch.at.x = std::strtof(text, &end);
    if (end == text) return touches;
    text = *end == ',' ? end + 1 : end;
    touch.at.y = std::strtof(text, &end);
    text = end;
    if (*text == ',') {
      touch.width = std::strtof(text + 1, &end);
      text = end;
    }
    if (*text == '!') {
      touch.corner = true;
      ++text;
    }
    touches.push_back(touch);
  }
}

Touches along(std::span<const Touch> touches, int steps) {
  Touches points;
  for (size_t i = 0; i + 1 < touches.size(); ++i) {
    const Piece piece = pieceAfter(touches, i, false);
    for (int step = 0; step < steps; ++step) {
      const float t = static_cast<float>(step) / static_cast<float>(steps);
      // Eases the width so that it levels off at the touches: from 2 to 10, a quarter of the way
      // gives 3.25.
      const float soft = t * t * (3 - 2 * t);
      points.push_back({piece.at(t), touches[i].width + (touches[i + 1].width - touches[i].width) * soft, false});
    }
  }
  // Pieces leave out their end, so the last touch is added here: 3 touches in 4 steps give 9
  // points.
  if (!touches.empty()) points.push_back(touches.back());
  return points;
}

Contour closedLine(std::span<const Touch> touches, int steps) {
  Contour points;
  for (size_t i = 0; i < touches.size(); ++i) {
    // Between two corners the piece is straight, so its start is enough.
    const bool straight = touches[i].corner && touches[(i + 1) % touches.size()].corner;
    const Piece piece = pieceAfter(touches, i, true);
    for (int step = 0; step < (straight ? 1 : steps); ++step) {
      points.push_back(piece.at(static_cast<float>(step) / static_cast<float>(steps)));
    }
  }
  return points;
}

LinePoint placeOn(std::span<const Touch> line, float share) {
  float whole = 0;
  for (size_t i = 0; i + 1 < line.size(); ++i) whole += length(line[i + 1].at - line[i].at);
  float rest = std::clamp(share, 0.0f, 1.0f) * whole;
  for (size_t i = 0; i + 1 < line.size(); ++i) {
    const Vec step = line[i + 1].at - line[i].at;
    const float size = length(step);
    // The last piece takes whatever rounding leaves over.
    if (rest <= size || i + 2 == line.size()) {
      const float part = size > 0 ? std::min(1.0f, rest / size) : 0;
      return {{line[i].at + step * part, line[i].width + (line[i + 1].width - line[i].width) * part, false},
              unit(step)};
    }
    rest -= size;
  }
  return {};
}

Touches strand(std::span<const Touch> line, float from, float to, float aside, float width) {
  const auto end = static_cast<float>(line.size() - 1);
  const auto first = static_cast<size_t>(std::lround(from * end)), last = static_cast<size_t>(std::lround(to * end));
  Touches part;
  for (size_t i = first; i <= last && i < line.size(); ++i) {
    const Vec way = unit(line[std::min(i + 1, line.size() - 1)].at - line[i > 0 ? i - 1 : 0].at);
    // The divisor stays at least 1 for a strand of a single point. The sine below tapers the width
    // towards both ends.
    const float share = static_cast<float>(i - first) / static_cast<float>(std::max<size_t>(1, last - first));
    part.push_back({line[i].at + Vec{-way.y, way.x} * (line[i].width * aside),
                    line[i].width * width * std::sin(share * std::numbers::pi_v<float>), false});
  }
  return part;
}

Contour strokeOutline(std::span<const Touch> line, float round) {
  if (line.size() < 2) return {};
  const size_t last = line.size() - 1;
  Contour outline, back;
  for (size_t i = 0; i <= last; ++i) {
    const Vec way = unit(line[std::min(i + 1, last)].at - line[i > 0 ? i - 1 : 0].at);
    const Vec side = Vec{way.y, -way.x} * (line[i].width / 2);
    outline.push_back(line[i].at + side);
    // Where the width is zero both sides meet, and one point will do.
    if (side != Vec{}) back.push_back(line[i].at - side);
  }
  addEnd(outline, line[last], unit(line[last].at - line[last - 1].at), round);
  // The other side runs backwards, so that the outline goes round once without crossing over
  // between the ends.
  outline.insert(outline.end(), back.rbegin(), back.rend());
  addEnd(outline, line[0], unit(line[0].at - line[1].at), round);
  return outline;
}

}  // namespace mirewell
