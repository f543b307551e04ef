// The one entry of the game's log: every failure and every notable action goes through it, with the player's id and
// crystal balances added.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace mirewell {

struct BacktraceLogger {
  static void LogWithRCValue(const std::string& message);
};

// Who is playing, for the lines of the log. The records set this, so that logging and saving need not know each other.
struct LogIdentity {
  std::string userId;
  int64_t paidCrystals = -1, freeCrystals = -1;
};
void setLogIdentity(std::function<LogIdentity()> source);
LogIdentity logIdentity();

}  // namespace mirewell
