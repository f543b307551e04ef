// A present on each of the first seven days on which the game is started. Days count from 0 here.
#pragma once

#include <vector>

#include "economy/reward.h"
#include "records/others_data.h"

namespace mirewell {

const Reward& welcomeGift(size_t day);
size_t welcomeDaysReached(const OthersData& others);
bool welcomeGiftWaits(const OthersData& others);

// Pays today's present and every earlier one that was left lying. Gives the days that were paid, in their order.
std::vector<size_t> receiveWelcomeGifts(OthersData& others);

}  // namespace mirewell
