// The account of the seconds that were paid out to the player, in the times of the stamina record.
//
// The device's clock, which a player can set, is trusted for less than an hour. Between two logins the back end's clock
// decides: what was not paid out by then is paid, and what was paid too early is kept from the next time.
#pragma once

#include <optional>

#include "records/stamina_data.h"

namespace mirewell {

void countFrom(StaminaNewData& account, Moment now);  // by the device's clock
void countSecond(StaminaNewData& account);
// Seconds to pay to a player who is back; none when a login has to tell.
std::optional<int64_t> takeAbsence(StaminaNewData& account, Moment now);
// Seconds to pay at a login. The login before stays readable until the day was judged by it.
int64_t takeTimeSinceLogin(StaminaNewData& account, Moment login, Moment now);

}  // namespace mirewell
