// Paints shapes into memory: a mask says how much of each pixel a shape covers, and colours, light and shade are laid
// on through it.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "display/strokes.h"
#include "display/surface.h"
#include "engine/geometry.h"

namespace mirewell {

// How much of each pixel lies inside. Shapes may be added to it one after another, overlapping or not.
class Mask {
 public:
  // Fits a picture of this size. One mask serves many pictures, since allocating is slow.
  void fit(int width, int height);
  void clear();
  void add(const Contour& contour);
  // The contour with a border around it, heavier on the side that lies away from the light.
  void addInked(const Contour& contour, float width);
  void finish();  // before the mask is read

  // The pixels of a row that may be covered.
  struct Row {
    int from, to;
    const uint8_t* cover;  // of pixel 0
    unsigned at(int x) const { return x < from || x >= to ? 0u : cover[x]; }
  };
  Row row(int y) const;
  int top() const { return top_; }
  int bottom() const { return bottom_; }

 private:
  struct Reach {
    int from, to;
  };
  void line(Vec from, Vec to);
  void polygon(std::span<const Vec> corners);

  int width_ = 0, height_ = 0, stride_ = 0;
  int top_ = 0, bottom_ = 0;
  std::vector<Reach> rows_;
  std::vector<float> change_;  // of the cover from each pixel to the next; all 0 between two masks
  std::vector<uint8_t> cover_;
};

class Canvas {
 public:
  Canvas(int width, int height);

  // Runs from one colour at the top of the shape to the other at its bottom.
  void fill(const Mask& mask, Colour top, Colour bottom);
  // Colours a strip inside the shape's edge, on the side that `reach` points to and as wide as it is long.
  void side(const Mask& mask, Vec reach, Colour colour);
  // The shape's shadow, shifted by `reach`, on everything painted so far.
  void shadow(const Mask& mask, Vec reach, Colour colour);

  // Takes away what lies outside the mask.
  void cut(const Mask& mask);

  Surface take();  // the picture; nothing can be painted afterwards

 private:
  struct Pixel {  // colours are premultiplied by the opacity
    uint8_t b = 0, g = 0, r = 0, a = 0;
  };
  static void lay(Pixel& pixel, Colour colour, unsigned cover);

  Pixel* row(int y) const;

  int width_, height_;
  Surface surface_;
};

}  // namespace mirewell
