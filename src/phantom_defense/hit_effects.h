// What a screen is to show of the hits: numbers that arc up and fade, and a camera that shakes. They run in game time,
// whatever the battle's speed, and their chance is their own.
#pragma once

#include "phantom_defense/phantom_battle.h"

namespace mirewell {

struct DamagePopup_PD {
  PhantomHit hit;
  float drift = 0, age = 0;

  std::string text() const { return std::to_string(hit.damage) + (hit.critical ? "!" : ""); }
  float scale() const { return hit.critical ? 1.6f : 1; }
  float share() const { return std::min(age / (hit.critical ? 1.2f : 0.8f), 1.0f); }  // of its life
  Vec place() const;
  Colour colour() const;
};

class PhantomHitEffects {
 public:
  void add(const PhantomHit& hit);
  void pass(float seconds);

  const std::vector<DamagePopup_PD>& popups() const { return popups_; }
  Vec cameraShift() const { return shift_; }

 private:
  float around() { return chance_.share() * 2 - 1; }

  std::vector<DamagePopup_PD> popups_;
  float shake_ = 0, shakeLeft_ = 0;
  Vec shift_;
  Random chance_{7};
};

// For a moment after a hit a unit is white, and an ally stands a little back.
bool flashes(const PhantomUnit& unit, int now);
Vec shownPlace(const PhantomAlly& ally, int now);
// A beaten enemy shrinks to nothing while it sinks.
float shownScale(const PhantomEnemy& enemy, int now);
Vec shownPlace(const PhantomEnemy& enemy, int now);

}  // namespace mirewell
