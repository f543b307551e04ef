// Paints the drawing language of art/people/: every group gets one ink line around all that is in it and throws a soft
// shadow on what lies below; each shape in it has a light and a shaded side.
#pragma once

#include <pugixml.hpp>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "display/canvas.h"

namespace mirewell {

// Colours by name. "hair-" is a tone darker and "hair+" one lighter; where there is a "hair2", "hair" runs into it.
class Palette {
 public:
  void set(const std::string& name, const std::string& colour);
  Colour tone(const std::string& name) const;                    // throws for an unknown name
  std::pair<Colour, Colour> run(const std::string& name) const;  // from top to bottom

 private:
  std::unordered_map<std::string, Colour> colours_;
};

class Inker {
 public:
  // `natural` is the picture's size in its own units, and `parts` holds the shared parts.
  Inker(Mask& mask, const Palette& palette, const pugi::xml_node& parts, Vec natural, int width, int height);

  Canvas canvas;
  float line = 7;  // how thick the line around things is, in the picture's units
  bool throwsShadows = true;

  // Everything inside a node of a sheet. `paint` is the colour of what names none.
  void group(const pugi::xml_node& node, const std::string& paint);
  void part(const std::string& name, const std::string& paint);
  // Only the shadow of it.
  void shadow(const pugi::xml_node& node);
  // A single shape with its line, light and shadow, and one without.
  void shape(const Contour& contour, const std::string& paint);
  void flat(const Contour& contour, const std::string& paint);
  // Keeps only this part of the picture.
  void cut(const Contour& contour);

  // What follows is drawn moved, turned by degrees and resized, until `close`. A size below 0 mirrors it.
  void open(Vec at, float turn = 0, Vec size = {1, 1});
  // Until `close`, what follows is bent as if painted on a cylinder that turns sideways: its middle moves `way` to the
  // right, and points `half` away from the middle stay where they are.
  void openRound(float way, float half);
  void close() { frames_.pop_back(); }

 private:
  struct Round {
    Vec origin, across, measure;  // a point's distance from the middle is its way from `origin` along `measure`
    float way = 0, half = 1;
    Vec turned(Vec at) const;
  };
  struct Frame {
    Vec across, down, origin;
    Round round;
    Vec flat(Vec at) const { return across * at.x + down * at.y + origin; }
    Vec place(Vec at) const { return round.turned(flat(at)); }
  };
  struct Manner {  // what a group hands on to what is in it
    std::string paint, shine;
    bool ink = true;
  };

  pugi::xml_node find(const std::string& name) const;
  template <class Draw>
  void each(const pugi::xml_node& node, Draw draw);
  void collect(const pugi::xml_node& node, std::vector<Contour>& outlines);
  void children(const pugi::xml_node& node, Manner manner);
  void leaf(const pugi::xml_node& node, const Manner& manner);
  Contour outline(const pugi::xml_node& node) const;

  // These take shapes that are already transformed into pixels.
  void ink(const std::vector<Contour>& contours);
  void solid(const Contour& contour, const std::string& paint);
  void fill(const Contour& contour, const std::string& paint, float opacity);
  void hair(const Touches& lock, const std::string& paint, const std::string& shine);

  Contour placed(Contour contour) const;
  int steps() const;
  float enlarged() const;  // pixels for a unit of what is drawn now

  Mask& mask_;
  const Palette& palette_;
  pugi::xml_node parts_;
  float scale_;
  std::vector<Frame> frames_;
};

}  // namespace mirewell
