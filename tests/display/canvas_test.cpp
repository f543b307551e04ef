// Painting into memory.
#include "display/canvas.h"

#include <gtest/gtest.h>

namespace mirewell {
namespace {

// Draws closed outlines into a coverage mask and compares the painted area, in pixels, with the
// area known from geometry. One mask serves all cases, so each round sizes it, clears it, adds the
// outlines and finishes it. Only then does `covered` add up the bytes, 255 being one full pixel.
float covered(const Mask& mask) {
  float sum = 0;
  for (int y = mask.top(); y < mask.bottom(); ++y) {
    const Mask::Row row = mask.row(y);
    for (int x = row.from; x < row.to; ++x) sum += static_cast<float>(row.cover[x]) / 255;
  }
  return sum;
}

Contour square(float left, float top, float size) {
  return {{left, top}, {left + size, top}, {left + size, top + size}, {left, top + size}};
}

TEST(Canvas, AMaskCoversWhatIsInsideItsShapes) {
  // Listed backwards, `turned` winds the other way. It shares 2 by 3 pixels with the square at (2,
  // 3), so together they cover 16 + 16 - 6 = 26.
  const Contour lying = square(4, 4, 4), turned(lying.rbegin(), lying.rend());
  const struct {
    const char* what;
    std::vector<Contour> shapes;
    float area;
  } cases[] = {
      {"between the pixels", {square(2.5f, 3.25f, 4)}, 16},
      {"slanting", {{{1, 1}, {17, 5}, {3, 15}}}, 108},
      {"overlapping, one drawn the other way round", {square(2, 3, 4), turned}, 26},
      {"half outside", {square(-5, -5, 10), square(15, 15, 10)}, 50},
      {"all outside", {square(30, 4, 5), square(4, -9, 5)}, 0},
  };
  Mask mask;
  for (const auto& [what, shapes, area] : cases) {
    mask.fit(20, 20);
    mask.clear();
    for (const Contour& shape : shapes) mask.add(shape);
    mask.finish();
    EXPECT_NEAR(covered(mask), area, 0.5f) << what;
  }
}

}  // namespace
}  // namespace mirewell
