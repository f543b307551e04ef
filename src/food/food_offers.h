// Research and the market: two lists of offers, one paid in research points and one in gold.
#pragma once

#include <functional>

#include "economy/currency.h"
#include "food/food_tables.h"

namespace mirewell {

struct FoodOffer {
  enum class State { Open, Locked, Done };  // in the order of the lists

  FacilityNo item{};
  std::string name, picture, text;
  State state = State::Open;
  std::string reason = {};  // why it is not open
  Amount price = {};
  int owned = 0;
  std::function<void()> apply = {};
};

// What can be had comes first, and of that the cheapest.
std::vector<FoodOffer> researchOffers();
std::vector<FoodOffer> marketOffers();
// False when it cannot be paid, or is no longer offered at this price.
Task<bool> takeOffer(FoodOffer offer);

int vitalityByResearch();  // the most that there is room for

int marketLimit(FacilityNo item);
int64_t marketPrice(const FoodMarketRow& item, int bought);

}  // namespace mirewell
