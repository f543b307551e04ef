// The limitation: seven handicaps for the main dungeon, whose points add up to a difficulty of 1 to 100, and a reward
// for each step of difficulty that a run has cleared.
#pragma once

#include <string>

#include "economy/reward.h"
#include "records/limitation_data.h"

namespace mirewell {

// One row of the limitation screen. Its levels count from 0, the mildest.
struct LimitationSetting {
  const char *picture, *subject, *effect;
  int highestLevel;
  Handicap LimitationData::*handicap = nullptr;  // none for the floor to return from
  int step = 0;                                  // what a level adds
  bool percent = false;

  int level(const LimitationData& limits) const;  // 0 for a stored value that no level has
  void setLevel(LimitationData& limits, int level) const;
  int points(const LimitationData& limits) const;
  std::string text(const LimitationData& limits) const;
};
std::span<const LimitationSetting> limitationSettings();

void releaseAllLimitations(LimitationData& limits);
// Makes values and points agree with a level again.
void repairLimitations(LimitationData& limits);

int nextLimitationStep(const LimitationData& limits);  // the last one once all are paid
Reward limitationReward(int step);
bool limitationRewardWaits(const LimitationData& limits);
// Pays one step and saves. False when no step is due.
bool receiveLimitationReward(LimitationData& limits);

}  // namespace mirewell
