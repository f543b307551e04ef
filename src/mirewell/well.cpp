/*
 * Draws, upgrades and restores the items of a well by rules that hold whichever items a subclass
 * supplies. Prices and odds are worked out from items() at each call, so they follow the records.
 * Each operation fixes its price, awaits the purse with a bill that can test whether the offer
 * still holds, and only after payment changes the records through win, raise or giveBack and asks
 * for a save.
 */
#include "mirewell/well.h"

#include <algorithm>
#include <numeric>

#include "core/tables.h"
#include "core/weighted_pick.h"
#include "economy/purse.h"
#include "records/dungeon_attack_data.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

using RankWeights = std::array<int, wellRanks.size()>;
// In the order of wellRanks, S first. They add up to 100, so they read as percentages while every
// rank has something left.
constexpr RankWeights rankWeights{10, 20, 30, 40};
constexpr int64_t dearestRestoration = 500;
constexpr int floorOfRearWell = 300;

std::vector<int> leftOfRank(const std::vector<WellItem>& items, size_t rank) {
  std::vector<int> numbers;
  for (const WellItem& item : items) {
    if (!item.owned && item.rank == wellRanks[rank]) numbers.push_back(item.number);
  }
  return numbers;
}

// A rank with nothing left weighs 0. Once everything is owned all weights are 0, which is how
// drawPrice knows that there is nothing to offer.
RankWeights weightsOf(const std::vector<WellItem>& items) {
  RankWeights weights = rankWeights;
  for (size_t rank = 0; rank < weights.size(); ++rank) {
    if (leftOfRank(items, rank).empty()) weights[rank] = 0;
  }
  return weights;
}

// The rank is chosen by weight before the item, so the odds of a rank do not depend on how many of
// its items are left. At least one item must be left.
int pickFrom(const std::vector<WellItem>& items, Random& random) {
  const std::vector<int> left = leftOfRank(items, pickWeighted(weightsOf(items), random));
  return *random.among(left);
}

}  // namespace

std::vector<WellItem> Well::owned() const {
  std::vector<WellItem> all = items();
  std::erase_if(all, [](const WellItem& item) { return !item.owned; });
  return all;
}

std::optional<WellItem> Well::ownedItem(int number) const {
  const std::vector<WellItem> all = owned();
  const WellItem* item = lookUp(all, &WellItem::number, number);
  // lookUp points into the local list, so the item is copied out before that list is destroyed.
  return item ? std::optional(*item) : std::nullopt;
}

// --- drawing ---------------------------------------------------------------------------------------------------------

std::array<float, wellRanks.size()> Well::chances() const {
  const RankWeights weights = weightsOf(items());
  // The lower bound of 1 avoids a division by zero when all is owned; every chance is then 0. With
  // rank S used up the sum is 90, and B gets 30 / 90, about 33.3 percent.
  const auto sum = static_cast<float>(std::max(1, std::reduce(weights.begin(), weights.end())));
  std::array<float, wellRanks.size()> percents{};
  std::ranges::transform(weights, percents.begin(), [&](int weight) { return static_cast<float>(weight) / sum * 100; });
  return percents;
}

std::optional<int64_t> Well::drawPrice() const {
  if (weightsOf(items()) == RankWeights{}) return std::nullopt;
  return terms_.draw.at(ownedCount());
}

Task<std::optional<WellItem>> Well::draw(Random& random) const {
  const auto price = drawPrice();
  if (!price) co_return std::nullopt;
  const Bill bill{.price = {{Currency::Stone, *price}}, .label = terms_.label + "Gacha", .stillOffered = [&] {
                    return drawPrice() == price;
                  }};
  if (co_await purse().spend(bill) != Paid) co_return std::nullopt;
  // Picked from a fresh items() after the wait, as the records may have changed since the price
  // was fixed.
  const int number = pickFrom(items(), random);
  win(number);
  saveSoon();
  co_return ownedItem(number);
}

// --- raising ---------------------------------------------------------------------------------------------------------

std::optional<int64_t> Well::upgradePrice(const WellItem& item) const {
  const auto rank = static_cast<size_t>(std::ranges::find(wellRanks, item.rank) - wellRanks.begin());
  if (rank == wellRanks.size() || item.level >= item.highestLevel) return std::nullopt;
  // Levels count from 1 and the curve from 0: the step from level 1 to 2 costs at(0).
  return terms_.upgrades[rank].at(item.level - 1);
}

Task<bool> Well::upgrade(int number) const {
  // Looks the item up again at each call, so the bill compares the agreed price with that of the
  // item's present level.
  const auto priceNow = [&] {
    const auto item = ownedItem(number);
    return item ? upgradePrice(*item) : std::nullopt;
  };
  const auto price = priceNow();
  if (!price) co_return false;
  const Bill bill{.price = {{Currency::Stone, *price}}, .label = terms_.label + "Upgrade", .stillOffered = [&] {
                    return priceNow() == price;
                  }};
  if (co_await purse().spend(bill) != Paid) co_return false;
  raise(number, static_cast<int>(*price));
  saveSoon();
  co_return true;
}

// --- restoring -------------------------------------------------------------------------------------------------------

Amount Well::restorationFee() const {
  if (saved<OthersData>().is_ConsumeDS) return {Currency::DragonSand, 1};
  return {Currency::RainbowCrystal, std::min(terms_.crystals(ownedCount() - 1), dearestRestoration)};
}

// Must be computed while the item still counts as owned. With 5 owned it reads at(4), the price
// paid when 4 were owned; after giveBack it would read at(3).
int64_t Well::refund(const WellItem& item) const { return terms_.draw.at(ownedCount() - 1) + item.invested; }

Task<bool> Well::restore(int number) const {
  const Amount fee = restorationFee();
  const Bill bill{.price = {fee}, .label = terms_.label + "Restoration", .stillOffered = [&] {
                    return ownedItem(number) && restorationFee() == fee;
                  }};
  if (co_await purse().spend(bill) != Paid) co_return false;
  const auto item = ownedItem(number);  // the back end may have taken its time
  if (!item) co_return false;
  purse().earn(Currency::Stone, refund(*item));
  giveBack(number);
  saveSoon();
  co_return true;
}

bool rearWellReached() { return saved<DungeonAttackData>().highest_Reached_Floor >= floorOfRearWell; }

}  // namespace mirewell
