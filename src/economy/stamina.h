// The player's stamina, 女神の加護 on the screen: entering a dungeon costs some of it.
#pragma once

namespace mirewell {

// Each of these saves it and sets the reminder anew.
[[nodiscard]] bool Run_ConsumeStamina(int cost);  // false when there is less than that; nothing is taken then
void Run_StaminaRecoveryWithGift(int amount);
void Run_RaiseMaxStaminaValue(int amount);

// What the phone tells a player who is away. One that is set again takes the place of the earlier one.
enum class Reminder { StaminaFull = 1, TrainingDone = 2 };

void remindOfFullStamina();

}  // namespace mirewell
