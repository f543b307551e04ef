/*
 * Keeps the points and the seconds left until the next one in step when time passes, points change
 * or the maximum moves. The functions that change the record end in settle(), so a full store
 * never carries a countdown that has partly run.
 */
#include "economy/stamina_rules.h"

#include <algorithm>
#include <limits>

namespace mirewell {
namespace {

// Nothing recovers at the maximum, and the next point that is missing takes its full time.
void settle(StaminaNewData& stamina) {
  if (stamina.staminaCurrentValue >= stamina.staminaMaxValue) stamina.nextStaminaRecoveryTime = secondsPerStamina;
}

int limited(int64_t value) { return static_cast<int>(std::clamp<int64_t>(value, 0, std::numeric_limits<int>::max())); }

}  // namespace

void recoverNaturally(StaminaNewData& stamina, int64_t seconds) {
  if (seconds >= stamina.secondsToRecoveryAllStamina()) {
    // A surplus from a gift stays; waiting never lowers the points.
    stamina.staminaCurrentValue = std::max(stamina.staminaCurrentValue, stamina.staminaMaxValue);
  } else {
    // The time already waited plus the new time: with 30 s left of 120 and 100 s gone, 190 s give
    // one point and leave 50 s to the next.
    const int64_t counted = secondsPerStamina - stamina.nextStaminaRecoveryTime + seconds;
    stamina.staminaCurrentValue += static_cast<int>(counted / secondsPerStamina);
    stamina.nextStaminaRecoveryTime = secondsPerStamina - static_cast<int>(counted % secondsPerStamina);
  }
  settle(stamina);
}

void changeStamina(StaminaNewData& stamina, int64_t by) {
  stamina.staminaCurrentValue = limited(stamina.staminaCurrentValue + by);
  settle(stamina);
}

void raiseMaxStamina(StaminaNewData& stamina, int by) {
  stamina.staminaMaxValue = limited(int64_t{stamina.staminaMaxValue} + by);
  settle(stamina);
}

std::string staminaText(int64_t value, int64_t wholeFrom) {
  constexpr int64_t man = 10'000;
  if (value < man) return std::to_string(value);
  // Cut off, not rounded: 19999 gives 9 and so 1.9万.
  const int64_t tenth = value % man * 10 / man;
  const std::string decimal = tenth > 0 && value < wholeFrom ? "." + std::to_string(tenth) : "";
  return std::to_string(value / man) + decimal + "万";
}

}  // namespace mirewell
