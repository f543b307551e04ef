// What the player is told of one mission, whichever list it stands in.
#pragma once

#include <optional>
#include <string>

#include "economy/reward.h"

namespace mirewell {

enum class MissionState { InProgress, RewardWaiting, Done };

struct MissionBar {
  double share = 0;
  std::string text;  // "12 / 20"
  bool operator==(const MissionBar&) const = default;
};

struct MissionLine {
  size_t mission = 0;  // its row in its own table
  MissionState state = MissionState::InProgress;
  std::string sentence, hint = {};
  Reward reward;
  std::string rewardAmount = std::to_string(reward.amount);
  std::optional<MissionBar> bar = {};
  bool leadsSomewhere = false;  // while it is in progress, a button takes the player to where it is done
  bool operator==(const MissionLine&) const = default;
};

constexpr MissionState missionState(bool cleared, bool received) {
  return received ? MissionState::Done : cleared ? MissionState::RewardWaiting : MissionState::InProgress;
}

}  // namespace mirewell
