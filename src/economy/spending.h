// Tells how much the player spends, to whoever counts it. For files that do, at the program's start:
//
//   const bool counts = whenSpent(Spending::RainbowCrystals, [](int crystals) { ... });
#pragma once

#include <functional>

namespace mirewell {

enum class Spending { RainbowCrystals, Stamina };

bool whenSpent(Spending what, std::function<void(int amount)> listener);
void tellSpent(Spending what, int amount);

}  // namespace mirewell
