// What a player would like to buy. All modes compete for the same gold, so all name their wishes, and the player takes
// the one that is cheapest for its worth, or saves up for it.
#pragma once

#include <functional>

#include "regular.h"

namespace mirewell {

struct Wish {
  const char* mode;
  std::vector<Amount> price;
  double worth = 1;  // at 2 it is as welcome as something ordinary of half its price
  std::function<bool()> buy;
};
using Wishes = std::vector<Wish>;

// Buys until all that is left has to be saved up for.
void fulfilWishes(Regular& player);
// Of the wishes that matter, at a worth of 1 or more, and that ask for nothing else.
std::optional<int64_t> cheapestWish(Regular& player, Currency currency);

// Each adds what could be bought now, if it could be paid.
void wishForGrowth(Regular& player, Wishes& wishes);
void wishForGoldDraws(Regular& player, Wishes& wishes);
void wishAtTheWells(Regular& player, Wishes& wishes);
void wishForBlueStoneGoods(Regular& player, Wishes& wishes);
void wishForCamp(Regular& player, Wishes& wishes);
void wishAtTheMarket(Regular& player, Wishes& wishes);

}  // namespace mirewell
