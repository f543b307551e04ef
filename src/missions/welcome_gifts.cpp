/*
 * Derives the days reached from the login count and pays the gifts among them that are not yet
 * marked as received.
 */
#include "missions/welcome_gifts.h"

#include <algorithm>
#include <span>

#include "core/tables.h"

namespace mirewell {

const Reward& welcomeGift(size_t day) {
  const auto& gifts = masterTable([] {
    constexpr const char* file = "missions/welcome.json";
    auto rows = readTable<Reward>(file, "gifts");
    needCount(rows.size(), welcomeDays, file, "the week", "gifts");
    return rows;
  });
  return gifts.at(day);
}

size_t welcomeDaysReached(const OthersData& others) {
  // Nine logins count as 7 and a negative number as 0, which keeps first() and the loop below
  // within the week.
  return static_cast<size_t>(std::clamp<int>(others.loginTimeForWelcomeLoginBonus2023, 0, welcomeDays));
}

bool welcomeGiftWaits(const OthersData& others) {
  return std::ranges::count(std::span(others.welcomeGiftsReceived).first(welcomeDaysReached(others)), false) > 0;
}

std::vector<size_t> receiveWelcomeGifts(OthersData& others) {
  std::vector<size_t> paid;
  for (size_t day = 0; day < welcomeDaysReached(others); ++day) {
    // Days are added in rising order, so the last entry is the latest gift paid.
    if (claim(others.welcomeGiftsReceived[day], welcomeGift(day))) paid.push_back(day);
  }
  return paid;
}

}  // namespace mirewell
