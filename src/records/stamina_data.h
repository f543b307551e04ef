// The stamina record: stamina, and the times from which the hours away from the game are measured.
#pragma once

#include <optional>

#include "engine/clock.h"
#include "records/save_record.h"

namespace mirewell {

constexpr int secondsPerStamina = 120;

struct StaminaNewData {
  int staminaCurrentValue = 50;  // may stand above the maximum after gifts and refills
  int staminaMaxValue = 50;
  int nextStaminaRecoveryTime = secondsPerStamina;  // in seconds; all of them while nothing recovers
  int progressTimeForExp = 0;                       // seconds of the last absence
  int ga2SessionCount = 0;                          // seconds paid out since the last login

  // Kept to the second. None until it has happened.
  std::optional<Moment> lastStaminaUpdateTime;
  std::optional<Moment> gs2LoginTime, lastGS2LoginTime;  // this login and the one before, by the back end's clock
  std::optional<Moment> lastGetExpTime;                  // by the device's clock, time is paid out up to here

  int64_t secondsToRecoveryAllStamina() const;
};
void fields(Fields& f, StaminaNewData& data);
SAVE_RECORD(StaminaNewData, 8, "StaminaKey", "StaminaSavePath", "stamina", "staminaData");

}  // namespace mirewell
