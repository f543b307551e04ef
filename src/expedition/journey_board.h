// The map as the player sees it: spaces, the roads between them, and the car.
#pragma once

#include "engine/widgets.h"
#include "expedition/run/journey_map.h"

namespace mirewell {

class JourneyBoard : public Component {
 public:
  void show(const JourneyMap& map);
  int tapped() const { return static_cast<int>(spaces_->tapped()); }
  Task<> driveTo(int space);

  void draw(Painter& painter) override;

 private:
  void showSpace(Object& button, int space) const;
  void drawRoad(Painter& painter, int from, int to, const char* look) const;

  std::optional<JourneyMap> map_;
  Wired<Rows> spaces_{this, "journeySpaces"};
  Wired<Object> start_{this, "startSpace"}, car_{this, "journeyCar"};
};
COMPONENT(JourneyBoard);

}  // namespace mirewell
