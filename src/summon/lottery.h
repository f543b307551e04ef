// The lotteries of characters. data/summon/offers.json says what each costs and gives.
//
//   const std::vector<Summoned> batch = co_await summon(summonOffer("GoldSummon"), 10, random);
#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/master_data.h"
#include "economy/currency.h"
#include "engine/random.h"
#include "engine/task.h"

namespace mirewell {

using RarityWeights = std::array<int, 5>;  // of rarity 1 to 5

struct SummonOffer {
  std::string key, title, motto, look;
  Amount price;  // of one draw
  RarityWeights weights{};
  bool pity = false;                  // its draws count toward a certain rarity 5; its weights are percent
  std::vector<std::string> featured;  // each takes half of its rarity's draws, and its share of the rest

  Amount priceOf(int count) const { return {price.kind, price.amount * count}; }
  bool forGold() const { return price.kind == Currency::Gold; }
};
const std::vector<SummonOffer>& summonOffers();
const SummonOffer& summonOffer(const std::string& key);

struct Summoned {
  const CharacterRow* character = nullptr;
  bool isNew = false;
  int hearts = 0;  // for one who was there already
};
// Pays and draws once or ten times. Empty when nothing was paid.
Task<std::vector<Summoned>> summon(const SummonOffer& offer, int count, Random& random);

// `misses` are the draws with pity since the last rarity 5.
int rarityOfRoll(const SummonOffer& offer, int misses, int roll);
int drawsUntilCertain();

// For the window of rates, before any pity. Shares of 1.
std::vector<const CharacterRow*> summonPool(int rarity);
// Whom its screen introduces: the featured ones, and all of its best rarity.
std::vector<const CharacterRow*> introducedBy(const SummonOffer& offer);
double summonChance(const SummonOffer& offer, int rarity);
double summonChance(const SummonOffer& offer, const CharacterRow& character);

}  // namespace mirewell
