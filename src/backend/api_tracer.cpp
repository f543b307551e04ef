/*
 * Keeps one tally for each API name and turns the tallies into a text for the log. They live in
 * variables shared by the whole program and without a lock, so calls must not overlap. Reset
 * empties them, so a summary of the old session has to be flushed before it.
 */
#include "backend/api_tracer.h"

#include <cstdio>
#include <map>

#include "engine/log.h"

namespace mirewell {
namespace {

struct Stat {
  int64_t Count = 0, Fail = 0, TotalMs = 0;
  Moment LastCalledUtc = 0;
};
std::map<std::string, Stat> stats;
std::string userId = "-";
int sessionNo = 0;

std::string oneDecimal(double value) {
  char text[32];
  return {text, static_cast<size_t>(std::snprintf(text, sizeof text, "%.1f", value))};
}

}  // namespace

void Gs2ApiTracer::Reset(const std::string& user) {
  userId = user.empty() ? "-" : user;
  ++sessionNo;
  stats.clear();
}

void Gs2ApiTracer::Add(const std::string& apiName, bool ok, double seconds, Moment endedAt) {
  Stat& stat = stats[apiName];
  ++stat.Count;
  if (!ok) ++stat.Fail;
  // Parts of a millisecond are cut off at each call, so 0.0019 seconds add 1.
  stat.TotalMs += static_cast<int64_t>(seconds * 1000);
  stat.LastCalledUtc = endedAt;
}

std::string Gs2ApiTracer::BuildSummary() {
  std::string summary = fill("[GS2TraceSummary] user:{0} sessionNo:{1} items:{2}\n",
                             {userId, std::to_string(sessionNo), std::to_string(stats.size())});
  for (const auto& [apiName, stat] : stats) {
    // An entry arises only in Add, which counts at once, so Count is at least 1 here.
    const double average = static_cast<double>(stat.TotalMs) / static_cast<double>(stat.Count);
    summary += fill(" - {0}: count={1}, fail={2}, avg={3}ms, total={4}ms, last={5}Z\n",
                    {apiName, std::to_string(stat.Count), std::to_string(stat.Fail), oneDecimal(average),
                     std::to_string(stat.TotalMs), utcText(stat.LastCalledUtc)});
  }
  return summary;
}

void Gs2ApiTracer::FlushSummary() { logInfo(BuildSummary()); }

}  // namespace mirewell
