// Selling and exchanging. One quote is what the screen shows and what is paid:
//
//   const Quote three = quote(exchangeRate(beryl), 3);
//   if (co_await trade(three)) ...
//
// A ware is a camp material or a currency, called as the player reads it. Of currencies only what was earned counts.
#pragma once

#include <string>
#include <vector>

#include "engine/task.h"
#include "records/camp_data.h"

namespace mirewell {

struct Lot {
  std::string ware;
  int64_t count = 0;
};
int64_t ownedOf(const std::string& ware);
std::string warePicture(const std::string& ware);

struct TradeRate {
  Lot given, gained;          // each time
  int64_t mostTimes() const;  // that the player can give, and that a balance can take
};
TradeRate saleRate(const std::string& ware);  // of a material or a dragon item
TradeRate exchangeRate(const CampMaterialRow& material);
TradeRate heartRate();

struct Quote {
  std::vector<Lot> given;
  Lot gained;
  std::vector<Lot> spare = {};  // made on the way up a chain, and not used up
};
Quote quote(const TradeRate& rate, int64_t times);
// As much as there can be of what this material is exchanged for, when the lower ones of its family are exchanged
// first.
Quote quoteChain(const CampMaterialRow& material);
bool hasSubordinates(const CampMaterialRow& material);

Quote quoteAllToGold();
Quote quoteAllToRokkahoju();
// The areas whose release opens the two.
const CampAreaRow& areaOfAllToGold();
const CampAreaRow& areaOfAllToRokkahoju();

// Takes, gives and saves. False, and nothing has changed, when the player no longer owns all of it.
Task<bool> trade(Quote quote);

}  // namespace mirewell
