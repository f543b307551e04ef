// The goddess building: it stores an hour's stamina after the other, for a day at most, until the player comes for it.
#pragma once

#include "economy/passing_time.h"
#include "records/camp_data.h"

namespace mirewell {

// An absence values all stored hours at the rate of today.
void advanceGoddess(CampData& camp, int staminaPerHour, PassedTime time);
// Hands over what is stored, and saves. The hour that was begun is lost.
int receiveGoddessStamina(CampData& camp);

}  // namespace mirewell
