// One battle of an expedition: cards become figures, who hold three lanes against what comes out of the circle. It has
// no screen and no clock; a tick is a sixtieth of a second of game time, so it comes out the same at every speed.
//
//   LaneBattle battle(setup);
//   battle.begin();
//   while (!battle.outcome()) {
//     battle.summon(0, Lane::Centre);
//     battle.tick();
//   }
#pragma once

#include <optional>
#include <utility>

#include "expedition/battle/field.h"
#include "expedition/battle/hand.h"

namespace mirewell {

class LaneBattle {
 public:
  explicit LaneBattle(LaneSetup setup);  // deals the hand

  // Starts the waves and the cost. Until then no time passes.
  void begin();
  void tick();
  // Both are false, and change nothing, when the cost does not cover it.
  bool summon(size_t slot, Lane lane);
  bool rankUp();
  void leave();

  const std::optional<LaneOutcome>& outcome() const { return outcome_; }  // once it is over
  bool running() const { return begun_ && !outcome_; }
  const LaneField& field() const { return field_; }
  const LaneHand& hand() const { return hand_; }
  bool canSummon(size_t slot) const;
  // What has happened since this was last called.
  std::vector<LaneEvent> takeEvents() { return std::exchange(field_.events, {}); }

 protected:
  LaneField field_;

 private:
  void clearAway();
  std::optional<LaneEnd> judge() const;
  void end(LaneEnd how);

  LaneHand hand_;
  bool begun_ = false;
  std::optional<LaneOutcome> outcome_;
};

}  // namespace mirewell
