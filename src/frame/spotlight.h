// Darkens the screen but for the things that are being spoken of, and points at them. A mark names one of them:
//
//   "summonButton"               the object with this id
//   "charaFrame1stTo6th/6"       its sixth child
//   "character_List/ユイナ"      the button in it that shows these words
//   "takeOffer|offers"           the first of them that is on the screen
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/object.h"
#include "engine/theme.h"

namespace mirewell {

// Null while it is not on the screen.
Object* markedObject(World& world, const std::string& mark);

class Spotlight : public Component {
 public:
  // Lists scroll until their marked rows can be seen.
  void pointAt(std::vector<std::string> marks);
  // What must stay in sight: all marks and the arrow.
  std::optional<Box> area() const;

  void configure(Attributes& attributes) override;
  void update() override { ++steps_; }
  void draw(Painter& painter) override;

 private:
  std::vector<Box> frames() const;

  std::vector<std::string> marks_;
  Look frame_;
  Colour shade_;
  int steps_ = 0;
};
COMPONENT(Spotlight);

}  // namespace mirewell
