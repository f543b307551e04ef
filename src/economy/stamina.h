// The player's stamina, 女神の加護 on the screen: entering a dungeon costs some of it.
#pragma once

#include "economy/purse.h"

namespace mirewell {

// Each of these saves it and sets the reminder anew.
[[nodiscard]] bool Run_ConsumeStamina(int cost);  // false when there is less than that; nothing is taken then
void Run_StaminaRecoveryWithGift(int64_t amount);
void Run_RaiseMaxStaminaValue(int amount);

// Fills the whole stamina so many times over, for rainbow crystals.
struct StaminaRefill {
  int times, price;
  const char *label, *name;  // in the books, in the log
};
constexpr StaminaRefill refillOnce{1, 100, "StaminaRecovery", "単発"};
constexpr StaminaRefill refillTenTimes{10, 1000, "StaminaRecovery_10Time", "10連"};
Task<Payment> buyStamina(StaminaRefill refill);

// What the phone tells a player who is away. One that is set again takes the place of the earlier one.
enum class Reminder { StaminaFull = 1, TrainingDone = 2 };

void remindOfFullStamina();

}  // namespace mirewell
