#include "missions/welcome_gifts.h"

#include <algorithm>
#include <span>

#include "core/master_data.h"

namespace mirewell {

const Reward& welcomeGift(size_t day) {
  static const auto gifts = readTable<Reward>("missions/welcome.json", "gifts");
  return gifts.at(day);
}

size_t welcomeDaysReached(const OthersData& others) {
  return static_cast<size_t>(std::clamp<int>(others.loginTimeForWelcomeLoginBonus2023, 0, welcomeDays));
}

bool welcomeGiftWaits(const OthersData& others) {
  return std::ranges::count(std::span(others.welcomeGiftsReceived).first(welcomeDaysReached(others)), false) > 0;
}

std::vector<size_t> receiveWelcomeGifts(OthersData& others) {
  std::vector<size_t> paid;
  for (size_t day = 0; day < welcomeDaysReached(others); ++day) {
    if (claim(others.welcomeGiftsReceived[day], welcomeGift(day))) paid.push_back(day);
  }
  return paid;
}

}  // namespace mirewell
