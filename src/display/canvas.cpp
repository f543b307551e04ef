/*
 * Turns polygons into per-pixel cover and blends colours through that cover into a picture. Mask
 * gathers, row by row, how the cover changes from pixel to pixel, and finish() sums the changes
 * into bytes, so the order is fit() or clear(), then the shapes, then finish(), and only then
 * reading. Canvas expects a finished mask of its own size and holds colours premultiplied by
 * opacity until take() divides them out again.
 */
#include "display/canvas.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace mirewell {
namespace {

// The sign tells the direction: with y pointing down, (0,0), (1,0), (1,1), (0,1) runs clockwise on
// screen and gives 1, and the reverse gives -1.
float area(std::span<const Vec> corners) {
  float twice = 0;
  for (size_t i = 0; i < corners.size(); ++i) {
    const Vec a = corners[i], b = corners[(i + 1) % corners.size()];
    twice += a.x * b.y - b.x * a.y;
  }
  return twice / 2;
}

// For (0,0) to (1,0) this is (0,-1), upwards on screen. That is outside for a contour of positive
// area, so callers multiply by the sign of the area. Equal points have no direction and skip the
// division.
Vec outward(Vec from, Vec to) {
  const Vec way = to - from;
  const float size = std::hypot(way.x, way.y);
  return size > 0 ? Vec{way.y / size, -way.x / size} : Vec{};
}

}  // namespace

// --- masks -----------------------------------------------------------------------------------------------------------

void Mask::fit(int width, int height) {
  width_ = width;
  height_ = height;
  stride_ = width + 2;  // an edge on a row's last pixel also changes what would come after it
  top_ = height;
  bottom_ = 0;
  // A range from stride_ to 0 is empty, and the first line that crosses the row replaces both ends
  // through min and max.
  rows_.assign(static_cast<size_t>(height), Reach{stride_, 0});
  const auto size = static_cast<size_t>(stride_ * height);
  if (change_.size() < size) change_.resize(size);
  if (cover_.size() < size) cover_.resize(size);
}

// Resets only the rows that were touched. change_ is left alone, because finish() has already put
// it back to 0.
void Mask::clear() {
  for (int y = top_; y < bottom_; ++y) rows_[static_cast<size_t>(y)] = {stride_, 0};
  top_ = height_;
  bottom_ = 0;
}

Mask::Row Mask::row(int y) const {
  if (y < top_ || y >= bottom_) return {0, 0, nullptr};
  const Reach& reach = rows_[static_cast<size_t>(y)];
  return {reach.from, std::min(reach.to, width_), &cover_[static_cast<size_t>(y * stride_)]};
}

// Each row that the line crosses changes by the share of the row's height that it runs through, split between the
// pixels that it touches.
void Mask::line(Vec from, Vec to) {
  if (from.y == to.y) return;
  const float sign = from.y < to.y ? 1.0f : -1.0f;
  if (sign < 0) std::swap(from, to);
  const float slope = (to.x - from.x) / (to.y - from.y);
  const int first = std::max(0, static_cast<int>(std::floor(from.y)));
  const int end = std::min(height_, static_cast<int>(std::ceil(to.y)));
  const auto widest = static_cast<float>(width_);
  top_ = std::min(top_, first);
  bottom_ = std::max(bottom_, end);
  for (int y = first; y < end; ++y) {
    const float above = std::max(from.y, static_cast<float>(y)), below = std::min(to.y, static_cast<float>(y + 1));
    const float share = (below - above) * sign;
    // Clamping sideways keeps the cover right: a line left of the picture counts at pixel 0 and so
    // affects the whole row, and one to the right lands in the spare columns.
    float x0 = std::clamp(from.x + (above - from.y) * slope, 0.0f, widest);
    float x1 = std::clamp(from.x + (below - from.y) * slope, 0.0f, widest);
    if (x0 > x1) std::swap(x0, x1);
    float* row = &change_[static_cast<size_t>(y * stride_)];
    const int start = static_cast<int>(x0);
    Reach& reach = rows_[static_cast<size_t>(y)];
    reach = {std::min(reach.from, start), std::max(reach.to, static_cast<int>(x1) + 2)};
    // Within one pixel the mean position splits the share. A vertical line at x = 2.25 through a
    // full row adds 0.75 to pixel 2 and 0.25 to pixel 3, so the running sum is 0.75 and then 1.
    if (x1 <= static_cast<float>(start + 1)) {
      const float right = (x0 + x1) / 2 - static_cast<float>(start);
      row[start] += share * (1 - right);
      row[start + 1] += share * right;
      continue;
    }
    // The cover that the line leaves in each pixel, as the area under it.
    const float steep = 1 / (x1 - x0);
    // From x0 = 0.5 to x1 = 2.5 the cover is 0.0625, 0.5 and 0.9375 in pixels 0 to 2. Each pixel
    // adds its difference from the one before, and pixel 3 gets the last 0.0625.
    float before = 0;
    for (int x = start; static_cast<float>(x) < x1; ++x) {
      const float enter = std::max(x0, static_cast<float>(x)), leave = std::min(x1, static_cast<float>(x + 1));
      const float cover = ((enter - x0) + (leave - enter) * (static_cast<float>(x + 1) - (enter + leave) / 2)) * steep;
      row[x] += share * (cover - before);
      before = cover;
    }
    row[static_cast<int>(std::ceil(x1))] += share * (1 - before);
  }
}

void Mask::polygon(std::span<const Vec> corners) {
  const bool turned = area(corners) < 0;  // overlapping shapes must add up, not cancel out
  for (size_t i = 0; i < corners.size(); ++i) {
    const Vec a = corners[i], b = corners[(i + 1) % corners.size()];
    turned ? line(b, a) : line(a, b);
  }
}

void Mask::add(const Contour& contour) { polygon(contour); }

// Adds the contour, a quad for each edge and patches at corners to the same mask. Their overlaps
// sum to more than 1, which finish() cuts back.
void Mask::addInked(const Contour& contour, float width) {
  add(contour);
  const float side = area(contour) < 0 ? -1.0f : 1.0f;
  const size_t count = contour.size();
  // A normal of (0,1), pointing down, gives 1.24 times the width, and (0,-1) gives 0.76.
  const auto reach = [&](Vec normal) { return normal * (width * (1 + normal.x * 0.15f + normal.y * 0.24f)); };
  Vec before = outward(contour[count - 1], contour[0]) * side;
  for (size_t i = 0; i < count; ++i) {
    const Vec a = contour[i], b = contour[(i + 1) % count];
    // A repeated corner has no normal, so `before` keeps that of the last real edge.
    if (a == b) continue;
    const Vec normal = outward(a, b) * side;
    const Vec quad[] = {a, b, b + reach(normal), a + reach(normal)};
    polygon(quad);
    // The gap at a corner that points outward: a blunt one gets a round border, a sharp one a tip.
    const float bend = before.x * normal.x + before.y * normal.y;
    const auto towards = [&](Vec way, float far) { return a + reach(way * (far / std::hypot(way.x, way.y))); };
    // Below 0 the line turns by more than 90 degrees. `ahead` is the direction of the edge just
    // finished, and the tip grows with the sharpness: a bend of -0.5 lengthens the middle by 1.35.
    if (bend < 0) {
      const Vec ahead = Vec{-before.y, before.x} * side;
      const Vec tip[] = {a,
                         a + reach(before),
                         towards(before + ahead, 1 - 0.1f * bend),
                         towards(ahead, 1 - 0.7f * bend),
                         towards(normal + ahead, 1 - 0.1f * bend),
                         a + reach(normal)};
      polygon(tip);
    } else if ((before.x * normal.y - before.y * normal.x) * side > 0) {
      const Vec wedge[] = {a, a + reach(before), towards(before + normal, 1), a + reach(normal)};
      polygon(wedge);
    }
    before = normal;
  }
}

// Sums the changes from left to right: 0.5 becomes 128, and an overlap of 2 becomes 255. The sign
// only reflects the direction of the lines, hence abs(). Changes are zeroed as they are read, so a
// second call in a row would write a cover of 0.
void Mask::finish() {
  for (int y = top_; y < bottom_; ++y) {
    const Reach& reach = rows_[static_cast<size_t>(y)];
    float* change = &change_[static_cast<size_t>(y * stride_)];
    uint8_t* cover = &cover_[static_cast<size_t>(y * stride_)];
    float sum = 0;
    for (int x = reach.from; x < reach.to; ++x) {
      sum += change[x];
      change[x] = 0;
      cover[x] = static_cast<uint8_t>(std::min(std::abs(sum), 1.0f) * 255 + 0.5f);
    }
  }
}

// --- colours ---------------------------------------------------------------------------------------------------------

Canvas::Canvas(int width, int height) : width_(width), height_(height), surface_(newSurface(width, height)) {}

Canvas::Pixel* Canvas::row(int y) const {
  return reinterpret_cast<Pixel*>(static_cast<uint8_t*>(surface_->pixels) + y * surface_->pitch);
}

// The two weights add up to 255, and 127 rounds to the nearest value. Opaque white with a cover of
// 128 on an empty pixel gives 128 in all four channels.
void Canvas::lay(Pixel& pixel, Colour colour, unsigned cover) {
  const unsigned alpha = cover * colour.a / 255, rest = 255 - alpha;
  const auto one = [&](uint8_t under, unsigned over) {
    return static_cast<uint8_t>((under * rest + over * alpha + 127) / 255);
  };
  pixel = {one(pixel.b, colour.b), one(pixel.g, colour.g), one(pixel.r, colour.r), one(pixel.a, 255)};
}

void Canvas::fill(const Mask& mask, Colour top, Colour bottom) {
  const int height = std::max(1, mask.bottom() - mask.top());
  for (int y = mask.top(); y < mask.bottom(); ++y) {
    // Counted in 256ths, so the last row stops short of `bottom`: four rows get 0, 64, 128 and
    // 192.
    const int share = 256 * (y - mask.top()) / height;
    const auto one = [&](int from, int to) { return static_cast<uint8_t>(from + (to - from) * share / 256); };
    const Colour colour{one(top.r, bottom.r), one(top.g, bottom.g), one(top.b, bottom.b), one(top.a, bottom.a)};
    const Mask::Row covered = mask.row(y);
    Pixel* pixels = row(y);
    for (int x = covered.from; x < covered.to; ++x) {
      if (covered.cover[x]) lay(pixels[x], colour, covered.cover[x]);
    }
  }
}

// A pixel is coloured as far as it is covered itself while the pixel `reach` away is not. Because
// that lookup is clamped, a shape that runs off the picture gets no strip along the picture's
// edge.
void Canvas::side(const Mask& mask, Vec reach, Colour colour) {
  const int dx = static_cast<int>(std::lround(reach.x)), dy = static_cast<int>(std::lround(reach.y));
  for (int y = mask.top(); y < mask.bottom(); ++y) {
    const Mask::Row covered = mask.row(y), beyond = mask.row(std::clamp(y + dy, 0, height_ - 1));
    Pixel* pixels = row(y);
    for (int x = covered.from; x < covered.to; ++x) {
      const unsigned outside = 255 - beyond.at(std::clamp(x + dx, 0, width_ - 1));
      if (outside && covered.cover[x]) lay(pixels[x], colour, covered.cover[x] * outside / 255);
    }
  }
}

void Canvas::shadow(const Mask& mask, Vec reach, Colour colour) {
  const int dx = static_cast<int>(std::lround(reach.x)), dy = static_cast<int>(std::lround(reach.y));
  for (int y = std::max(0, mask.top() + dy); y < std::min(height_, mask.bottom() + dy); ++y) {
    const Mask::Row covered = mask.row(y - dy);
    Pixel* pixels = row(y);
    for (int x = std::max(0, covered.from + dx); x < std::min(width_, covered.to + dx); ++x) {
      const uint8_t alpha = pixels[x].a;
      if (!alpha) continue;
      // Scaling by the pixel's opacity keeps the shadow weak on faint pixels. lay() would raise
      // that opacity, so it is put back afterwards.
      lay(pixels[x], colour, covered.cover[x - dx] * alpha / 255u);
      pixels[x].a = alpha;
    }
  }
}

void Canvas::cut(const Mask& mask) {
  // Goes through the whole picture, since rows that the mask never touched read as 0 and must be
  // emptied too.
  for (int y = 0; y < height_; ++y) {
    const Mask::Row kept = mask.row(y);
    Pixel* pixels = row(y);
    for (int x = 0; x < width_; ++x) {
      const unsigned cover = kept.at(x);
      if (cover == 255) continue;
      const auto one = [&](uint8_t value) { return static_cast<uint8_t>(value * cover / 255); };
      pixels[x] = {one(pixels[x].b), one(pixels[x].g), one(pixels[x].r), one(pixels[x].a)};
    }
  }
}

Surface Canvas::take() {
  for (int y = 0; y < height_; ++y) {
    Pixel* pixels = row(y);
    for (int x = 0; x < width_; ++x) {
      Pixel& p = pixels[x];
      // Empty pixels cannot be divided and opaque ones need no change. At opacity 128 a 64 becomes
      // 127.
      if (p.a == 0 || p.a == 255) continue;
      const auto one = [&](uint8_t value) { return static_cast<uint8_t>(std::min(255u, value * 255u / p.a)); };
      p = {one(p.b), one(p.g), one(p.r), p.a};
    }
  }
  return std::move(surface_);
}

}  // namespace mirewell
