// The three lanes on the screen. A lane is longer than the screen is wide: its view follows the front until a finger
// drags it elsewhere, each on its own or all three together. A tap chooses the lane to summon into.
// Poses and sparks run in real time, and nothing here changes the battle.
#pragma once

#include <array>
#include <unordered_map>

#include "engine/widgets.h"
#include "expedition/battle/lane_battle.h"
#include "frame/flying_numbers.h"
#include "frame/sparks.h"

namespace mirewell {

class BattlefieldView : public Touchable {
 public:
  // `field` has to stay for as long as this is shown.
  void watch(const LaneField& field, bool lanesTogether);
  void show(const LaneEvent& event);

  Lane chosen() const { return chosen_; }
  void moveChoice(int lanesDown);
  float leftEdge(Lane lane) const { return camera(lane).left; }  // in the lane's units
  static PictureStyle wrecked();                                 // how the car looks when it has fallen

  void update() override;
  void draw(Painter& painter) override;
  void pressed(Vec at) override;
  void dragged(Vec at) override;
  void released(Vec at) override;

 private:
  static constexpr float unit = 150;  // of the screen, for one of the lane
  static constexpr float firstX = -1.2f, lastX = 17.5f, widthSeen = screenWidth / unit;

  struct Camera {
    float left = firstX;
    float heldUntil = 0;  // it follows nobody before
  };
  struct Scenery {  // of a lane
    std::string landscape;
    Sparks sparks;
    FlyingNumbers numbers;
  };

  // battlefield_view.cpp
  const Camera& camera(Lane lane) const { return cameras_[together_ ? 0 : static_cast<size_t>(lane)]; }
  Camera& camera(Lane lane) { return cameras_[together_ ? 0 : static_cast<size_t>(lane)]; }
  static float leftFor(float middle);
  float frontOf(Lane lane) const;
  Lane laneAt(Vec at) const;
  Scenery& sceneryOf(Lane lane) { return sceneries_[static_cast<size_t>(lane)]; }
  const Scenery& sceneryOf(Lane lane) const { return sceneries_[static_cast<size_t>(lane)]; }
  static Vec point(float x, float height) { return {x * unit, -height * unit}; }  // from the start of its lane
  void showBlow(const LaneEvent& event, const Tally& kind);
  void count(const LaneEvent& event, const Tally& kind);
  void puff(const LaneEvent::Who& who, const char* picture, float size, Colour colour = {});
  void announce(std::string text) { banner_ = {std::move(text), time_}; }
  Pose poseOf(const LaneBody& body) const;

  // battlefield_drawing.cpp
  Box strip(Lane lane) const;
  Vec place(Lane lane, float x, float height = 0) const;
  Vec feetOf(const LaneBody& body) const;
  float vanished(const LaneBody& body) const;
  void drawLane(Painter& painter, Lane lane) const;
  void drawLandscape(Painter& painter, Lane lane) const;
  void drawBases(Painter& painter) const;
  void draw(Painter& painter, const LaneMonster& monster) const;
  void draw(Painter& painter, const LaneFigure& figure) const;
  void drawOverview(Painter& painter, Lane lane) const;
  void drawChoice(Painter& painter, Lane lane) const;

  const LaneField* field_ = nullptr;
  bool together_ = false;
  Lane chosen_ = Lane::Centre;
  std::array<Camera, allLanes.size()> cameras_;
  std::array<Scenery, allLanes.size()> sceneries_;
  std::unordered_map<int, Pose> poses_;
  Banner banner_;
  float time_ = 0;  // real seconds since the battle began
  Vec pressedAt_, finger_;
};
COMPONENT(BattlefieldView);

}  // namespace mirewell
