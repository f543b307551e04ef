// The stamina record: stamina, and the times from which the hours away from the game are measured.
#pragma once

#include <optional>

#include "core/save_record.h"
#include "engine/clock.h"

namespace mirewell {

constexpr int secondsPerStamina = 120;

struct StaminaModel {
  int staminaCurrentValue = 50;  // may stand above the maximum after gifts and refills
  int staminaMaxValue = 50;
  int secondsToRecoveryAllStamina = 0;
  int recoveryTimeCount = 0;  // seconds counted towards the next point
  int nextStaminaRecoveryTime = secondsPerStamina;
  int progressTimeForExp = 0;
  int ga2SessionCount = 0;  // seconds accounted for since the last login

  // Kept to the second. None until it has happened.
  std::optional<Moment> lastStaminaUpdateTime;
  std::optional<Moment> gs2LoginTime, lastGS2LoginTime;  // this login and the one before
  std::optional<Moment> lastGetExpTime;
};

struct StaminaNewData {
  StaminaModel stamina;
};
void fields(Fields& f, StaminaNewData& data);
SAVE_RECORD(StaminaNewData, 8, "StaminaKey", "StaminaSavePath");

}  // namespace mirewell
