// One picture of one of the game's people in the making: a skeleton takes the pose, and the layers of the person's
// sheet are hung on it from back to front. art/people/README.md tells how sheets are written.
#pragma once

#include <pugixml.hpp>
#include <string>

#include "display/inker.h"

namespace mirewell {

class Portrait {
 public:
  static constexpr Vec standSize{900, 1170}, faceSize{400, 400}, figureSize{1000, 1000};

  // `shared` is the sheet of what all people have in common.
  Portrait(Mask& mask, const pugi::xml_node& person, const pugi::xml_node& shared, Vec natural, int width, int height);

  // One of these draws the picture; then it can be taken.
  void stand(bool eyesShut);
  void face();
  void figure(const std::string& pose);
  Surface take() { return inker_.canvas.take(); }

 private:
  pugi::xml_attribute word(const char* name) const;
  float number(const char* name) const { return word(name).as_float(); }
  Vec place(const char* name) const;
  float trait(const char* name, float usual) const { return person_.attribute(name).as_float(usual); }

  void whole(Vec ground, float size, float bodySize);
  void body(float bodySize);
  void behindHead();
  void head();
  void features();
  void openHead();
  void closeHead();
  void neck();
  void arm(const std::string& side);
  void leg(const std::string& side);
  void limb(const char* kind, const std::string& side, const Touches& bones);
  void band(const pugi::xml_node& node, const Touches& bones);
  void layer(const char* name, const char* paint);
  void effect(const char* name, float higher);
  float standing() const;

  pugi::xml_node person_, shared_;
  std::string pose_;
  bool eyesShut_ = false;
  bool otherFoot_ = false;  // a step is the walk with the other foot in front
  float toolSize_ = 1;
  Palette palette_;
  Inker inker_;
};

}  // namespace mirewell
