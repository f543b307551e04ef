// The show of a summoning: a door whose colour tells the best rarity, then a circle for everyone of rarity 4 and 5.
#pragma once

#include "engine/animation.h"
#include "summon/lottery.h"

namespace mirewell {

class SummonShow : public Component {
 public:
  Task<bool> play(std::vector<Summoned> batch);  // false when the player has skipped it

  void NextSummoned() { tapped_ = true; }
  void NameAppears();  // a mark of the circle's motion
  void SkipSummonShow();
  ACTIONS(NextSummoned, NameAppears, SkipSummonShow)

 private:
  Task<> openDoor(int bestRarity);
  Task<> showCircle(const Summoned& drawn);
  Task<> watch(const char* stage, const char* motion);

  bool tapped_ = false;
};
COMPONENT(SummonShow);

}  // namespace mirewell
