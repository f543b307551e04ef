// Counts and times what is asked of the back end. The log gets the figures of each session when it is renewed.
#pragma once

#include <string>

#include "engine/clock.h"

namespace mirewell {

struct Gs2ApiTracer {
  static void Reset(const std::string& userId);  // at every login
  static void Add(const std::string& apiName, bool ok, double seconds, Moment endedAt);
  static std::string BuildSummary();
  static void FlushSummary();  // to the log
};

}  // namespace mirewell
