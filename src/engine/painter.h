// What widgets draw with. The display folder draws to a window or a file; tests need no pixels at all.
#pragma once

#include <string>
#include <string_view>

#include "engine/geometry.h"
#include "engine/theme.h"

namespace mirewell {

// How a picture stands in its box.
struct PictureStyle {
  enum class Fit { Contain, Cover, Stretch };
  enum class FillFrom { Left, Right, Top, Bottom, Round };

  Fit fit = Fit::Contain;
  Colour tint;  // white leaves the picture as it is
  bool mirrored = false;
  float filled = 1;  // the part of it that shows, as in a progress bar or a cooldown
  FillFrom fillFrom = FillFrom::Left;
  float turn = 0;  // degrees, clockwise
};

struct Writing {
  float size = 40;
  bool bold = false;
  Colour ink;
  Colour outline{0, 0, 0, 0};
  float outlineWidth = 0;
  float breadth = 1;  // below 1 the letters are narrower than they are tall
};

class Fonts {
 public:
  virtual ~Fonts() = default;
  // How far a character moves the pen, at size 1.
  virtual float advance(char32_t character, bool bold) = 0;
};

class Painter {
 public:
  virtual ~Painter() = default;
  virtual void plate(const Box& box, const Look& look, float opacity) = 0;
  virtual void picture(const std::string& name, const Box& box, const PictureStyle& style, float opacity) = 0;
  // Writes one line whose pen starts at `x`, with its letters centred on `middle`.
  virtual void write(std::string_view line, float x, float middle, const Writing& writing, float opacity) = 0;
  virtual void rectangle(const Box& box, Colour colour) = 0;
  virtual void clip(const Box& box) = 0;  // everything until the matching unclip stays inside
  virtual void unclip() = 0;
};

}  // namespace mirewell
