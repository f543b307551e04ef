// How stamina comes back and changes: one point every two minutes, up to the maximum. Gifts and refills go beyond it.
#pragma once

#include <string>

#include "records/stamina_data.h"

namespace mirewell {

void recoverNaturally(StaminaNewData& stamina, int64_t seconds);
void changeStamina(StaminaNewData& stamina, int64_t by);
void raiseMaxStamina(StaminaNewData& stamina, int by);

// 12345 is 1.2万. From `wholeFrom` on there is no decimal.
std::string staminaText(int64_t value, int64_t wholeFrom = 100'000);

}  // namespace mirewell
