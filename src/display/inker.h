// Paints the drawing language of art/people/: every group gets an ink line around all that is in it, and throws a soft
// shadow on what lies below; each shape in it has a light and a shaded side.
#pragma once

#include <map>
#include <pugixml.hpp>
#include <string>

#include "display/canvas.h"

namespace mirewell {

// Colours by name. "hair-" is a tone darker and "hair+" one lighter; where there is a "hair2", "hair" runs into it.
class Palette {
 public:
  void set(const std::string& name, const std::string& value) { colours_[name] = value; }
  Colour tone(const std::string& name) const;
  std::pair<Colour, Colour> run(const std::string& name) const;  // from top to bottom

 private:
  std::map<std::string, std::string> colours_;
};

class Inker {
 public:
  Inker(Mask& mask, const Palette& palette, const pugi::xml_node& parts, int width, int height, float pixelsPerUnit)
      : canvas(width, height), mask_(mask), palette_(palette), parts_(parts), scale_(pixelsPerUnit) {
    mask_.fit(width, height);
    frames_.push_back({{scale_, 0}, {0, scale_}, {}});
  }

  Canvas canvas;
  bool throwsShadows = true;
  // How thick the line around things is, in the units of the picture.
  float line = 7;

  // Everything inside. `paint` is the colour of what names none.
  void group(const pugi::xml_node& node, const std::string& paint);
  // Only the shadow of it.
  void shadow(const pugi::xml_node& node);
  void shape(const Contour& contour, const std::string& paint);
  // A plain surface, and what is left of the picture when only this part of it is kept.
  void flat(const Contour& contour, const std::string& paint, float opacity = 1);
  void cut(const Contour& contour);

  // What follows is drawn moved, turned by degrees and resized, until `close`. A size below 0 mirrors it.
  void open(Vec at, float turn = 0, Vec size = {1, 1});
  void close() { frames_.pop_back(); }

 private:
  struct Frame {
    Vec across, down, origin;
    Vec place(Vec at) const { return across * at.x + down * at.y + origin; }
  };
  // Calls `draw` for the node where it stands, and again for its mirror image if it has one.
  template <class Draw>
  void each(const pugi::xml_node& node, Draw draw);
  struct Manner {  // what a group hands on to what is in it
    std::string paint;
    std::string shine;
    bool ink = true;
  };
  void children(const pugi::xml_node& node, Manner manner);
  pugi::xml_node part(const pugi::xml_node& node) const;
  void collect(const pugi::xml_node& node, std::vector<Contour>& outlines);
  void ink(const std::vector<Contour>& contours);
  void painted(const pugi::xml_node& node, const Manner& manner);
  void hair(const Touches& lock, const std::string& paint, const std::string& shine);
  void solid(const Contour& contour, const std::string& paint);
  void fill(const Contour& placed, const std::string& paint, float opacity);
  int steps() const;
  Contour outline(const pugi::xml_node& node) const;
  Contour placed(const Contour& contour) const;

  Mask& mask_;
  const Palette& palette_;
  pugi::xml_node parts_;
  float scale_;
  std::vector<Frame> frames_;
};

}  // namespace mirewell
