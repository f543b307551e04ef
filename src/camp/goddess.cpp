/*
 * Counts whole hours into stored stamina up to a day's worth, and hands it over on request, which
 * starts the count again.
 */
#include "camp/goddess.h"

#include <algorithm>
#include <utility>

#include "economy/stamina.h"

namespace mirewell {

void advanceGoddess(CampData& camp, int staminaPerHour, PassedTime time) {
  constexpr int hour = 3600, mostHours = 24;
  // Seconds of the begun hour carry over: 1,800 kept and 5,400 passed make 2 hours.
  const int64_t seconds = camp.progressSecondsToProductStamina + time.seconds;
  const int64_t hours = camp.productStaminaCount + seconds / hour;
  const auto stored = static_cast<int>(std::min<int64_t>(hours, mostHours));
  if (time.away) {
    camp.producedStaminaValue_GoddessEffect = stored * staminaPerHour;
  } else {
    // Adds the new hours alone, so those stored earlier keep the rate they were earned at.
    camp.producedStaminaValue_GoddessEffect += (stored - camp.productStaminaCount) * staminaPerHour;
  }
  camp.productStaminaCount = stored;
  camp.progressSecondsToProductStamina = hours > mostHours ? hour : static_cast<int>(seconds % hour);
}

int receiveGoddessStamina(CampData& camp) {
  const int stamina = std::exchange(camp.producedStaminaValue_GoddessEffect, 0);
  // With nothing stored the begun hour goes on; the reset below would lose it.
  if (stamina == 0) return 0;
  camp.productStaminaCount = camp.progressSecondsToProductStamina = 0;
  Run_StaminaRecoveryWithGift(stamina);
  return stamina;
}

}  // namespace mirewell
