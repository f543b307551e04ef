// The three lanes on the screen. A lane is longer than the screen is wide: its view follows the front until a finger
// drags it elsewhere, each on its own or all three together. A tap chooses the lane to summon into.
// Poses and sparks run in real time, and nothing here changes the battle.
#pragma once

#include <array>
#include <unordered_map>

#include "engine/widgets.h"
#include "expedition/battle/lane_battle.h"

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
  static constexpr double longAgo = -1000;

  struct Camera {
    float left = firstX;
    double heldUntil = 0;  // it follows nobody before
  };
  // When somebody last did something, in real seconds.
  struct Pose {
    double struck = longAgo, healed = longAgo, hurt = longAgo;
  };
  // A picture on its way from one place to another, or a number that rises.
  struct Spark {
    LaneEvent::Who from, to;
    double born = 0;
    float life = 0, size = 0;
    Colour colour;
    const char* picture = nullptr;
    std::string text = {};
    LaneEvent::Kind kind = {};
    int64_t amount = 0;
  };

  // battlefield_view.cpp
  const Camera& camera(Lane lane) const { return cameras_[together_ ? 0 : static_cast<size_t>(lane)]; }
  Camera& camera(Lane lane) { return cameras_[together_ ? 0 : static_cast<size_t>(lane)]; }
  static float leftFor(float middle);
  float frontOf(Lane lane) const;
  Lane laneAt(Vec at) const;
  void showBlow(const LaneEvent& event, Colour colour, float size);
  void count(const LaneEvent& event, Colour colour, float size, const std::string& sign = "");
  void say(const LaneEvent::Who& who, std::string text, Colour colour);
  void puff(const LaneEvent::Who& who, const char* picture, float size, Colour colour = {});
  void announce(std::string text);
  double now() const;
  float since(double moment) const { return static_cast<float>(now() - moment); }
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
  void draw(Painter& painter, const Spark& spark) const;
  std::string pictureOf(const LaneFigure& figure) const;
  void drawOverview(Painter& painter, Lane lane) const;
  void drawChoice(Painter& painter, Lane lane) const;
  void drawBanner(Painter& painter) const;
  void askForPoses(Painter& painter) const;
  void write(Painter& painter, const std::string& text, Vec middle, float size, Colour ink, float opacity = 1) const;

  const LaneField* field_ = nullptr;
  bool together_ = false;
  Lane chosen_ = Lane::Centre;
  std::array<Camera, allLanes.size()> cameras_;
  std::array<std::string, allLanes.size()> landscapes_;
  std::unordered_map<int, Pose> poses_;
  std::vector<Spark> sparks_;
  std::string banner_;
  double bannerSince_ = longAgo, watchedSince_ = 0;
  Vec pressedAt_, finger_;
};
COMPONENT(BattlefieldView);

}  // namespace mirewell
