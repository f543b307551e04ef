/*
 * Stores stamina and the times of absence, each time as text, and works out how long it takes to
 * fill up. The derived seconds are written into the save but never taken back from it.
 */
#include "records/stamina_data.h"

#include <ctime>
#include <limits>

#include "records/mending.h"

namespace mirewell {
namespace {

// Reads what `utcText` writes.
std::optional<Moment> toTime(const std::string& text) {
  std::tm parts{};
  const char* end = strptime(text.c_str(), "%Y-%m-%d %H:%M:%S", &parts);
  // The text must be used up to its end: an empty one gives no time, nor does one with anything
  // after the seconds.
  if (!end || *end) return std::nullopt;
  return static_cast<Moment>(timegm(&parts)) * msPerSecond;
}

void timeField(Fields& f, const char* name, std::optional<Moment>& time, const char* cloudName) {
  std::string text = time ? utcText(*time) : "";
  f(name, text, cloudName);
  // Writing must leave the record as it is, so the parsed text goes back only when reading.
  if (f.reading()) time = toTime(text);
}

}  // namespace

int64_t StaminaNewData::secondsToRecoveryAllStamina() const {
  const int64_t missing = int64_t{staminaMaxValue} - staminaCurrentValue;
  // The next point needs just its remaining time, the others the full 120 seconds: 45 of 50 with
  // 30 seconds left gives 4 * 120 + 30 = 510. At or above the maximum it is 0.
  return missing > 0 ? (missing - 1) * secondsPerStamina + nextStaminaRecoveryTime : 0;
}

void fields(Fields& f, StaminaNewData& m) {
  f("staminaCurrentValue", within(m.staminaCurrentValue, 0, std::numeric_limits<int>::max()), "current");
  f("staminaMaxValue", within(m.staminaMaxValue, 1, 1'000'000), "max");
  int64_t toFull = m.secondsToRecoveryAllStamina();
  int recovered = secondsPerStamina - m.nextStaminaRecoveryTime;
  f("secondsToRecoveryAllStamina", toFull, "allT");
  f("recoveryTimeCount", recovered, "rT");
  f("nextStaminaRecoveryTime", within(m.nextStaminaRecoveryTime, 1, secondsPerStamina), "nT");
  int unused = 0;  // always part of the cloud copy
  f(nullptr, unused, "pg");
  f("progressTimeForExp", counted(m.progressTimeForExp), "fE");
  f("ga2SessionCount", counted(m.ga2SessionCount));
  timeField(f, "lastStaminaUpdateTime_String", m.lastStaminaUpdateTime, "lSUT_S");
  timeField(f, "gs2LoginTime_String", m.gs2LoginTime, "gLT_S");
  timeField(f, "lastGS2LoginTime_String", m.lastGS2LoginTime, "lGLT_S");
  timeField(f, "lastGetExpTime_String", m.lastGetExpTime, "lGET_S");
}

}  // namespace mirewell
