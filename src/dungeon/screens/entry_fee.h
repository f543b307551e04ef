// Paying for the way into a dungeon.
#pragma once

namespace mirewell {

// True when the stamina was taken. Where it is short, the window opens in which the player can refill it.
bool payEntry(int stamina);
void openStaminaRecovery();

}  // namespace mirewell
