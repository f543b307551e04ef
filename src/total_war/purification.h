// The ladder of purification ranks: which rank a battle's total reaches, and what that rank pays.
#pragma once

#include <array>
#include <cstdint>

#include "economy/reward.h"

namespace mirewell {

struct NormalDamageRewardModel {
  int normalDamageRewardRank = 0;
  int maxDamageForPurificationRank = 0;  // a total that reaches it leaves this rank for the next one
  int evilDragonScaleRewardValue = 0, evilDragonFangRewardValue = 0, evilDragonSpiritStoneRewardValue = 0;

  std::array<Reward, 3> rewards() const;
  bool operator==(const NormalDamageRewardModel&) const = default;
};

constexpr int lastPurificationRank = 150;
const NormalDamageRewardModel& purificationRank(int rank);  // from 1 to the last

// Where a total stands on the ladder. Beyond the last threshold it stays on the last rank, with nothing missing.
struct Purification {
  int rank = 1;
  int64_t missing = 0;  // up to the rank's threshold
  float shareLeft = 0;  // the same as a share of the rank's whole span
};
Purification purification(int64_t total);

}  // namespace mirewell
