// The one entry of the game's log: every failure and every notable action goes through it, with the player's id and
// crystal balances added. Any thread may write. A line never carries a password or another secret.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace mirewell {

struct BacktraceLogger {
  // "[ACTION][Tag] ..." and "[ALERT][Tag] ..." are counted as events, everything else is reported as an error.
  static void LogWithRCValue(const std::string& message);
};

// Who is playing, for the lines of the log.
struct LogIdentity {
  std::string userId = "unknown";
  int64_t paidCrystals = -1, freeCrystals = -1;
};
LogIdentity logIdentity();

// What knows it, so that logging and saving need not know each other. It is asked on the thread that sets it; lines of
// other threads carry its last answer.
void setLogIdentity(std::function<LogIdentity()> source);

}  // namespace mirewell
