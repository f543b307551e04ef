// What a mail brings.
#pragma once

#include <optional>

#include "backend/mail.h"
#include "economy/reward.h"

namespace mirewell {

std::optional<Reward> giftOf(const Mail& mail);  // none for an item that nobody knows
std::string amountText(const Mail& mail);        // "1000", "5万"

}  // namespace mirewell
