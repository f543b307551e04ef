/*
 * Turns the rows of the research and market tables into offers, each with a state, a price and an
 * `apply` that books the gain. The lists are built anew from the tables and the saved record at
 * each call, so an offer is a snapshot that can go out of date. takeOffer() therefore gives the
 * purse a check that builds the list again, and calls `apply` only once the price is paid.
 */
#include "food/food_offers.h"

#include <algorithm>

#include "economy/purse.h"

namespace mirewell {
namespace {

using State = FoodOffer::State;

struct ItemType {
  std::string_view name;
  float add, multiply;
  int limit;
};

const ItemType& typeOf(const FoodMarketRow& item) {
  static constexpr ItemType types[] = {{"作業台", 8.0f, 1.7f, 5},
                                       {"椅子", 0.15f, 1.15f, 29},
                                       {"単独施設", 2.0f, 1.32f, 1},
                                       {"畑", 0.3f, 1.33f, 18},
                                       {"種", 3.0f, 1.38f, 6}},
                            other{"", 2.0f, 1.32f, 6};
  // 木 and 小屋 have no entry of their own, so they take the terms of `other`, with a limit of 6.
  const ItemType* type = lookUp(types, &ItemType::name, item.itemType);
  return type ? *type : other;
}

// An automation is done when its facility is automated; its own entry is never marked.
bool& researched(const FoodResearchRow& row) {
  if (row.automates.empty()) return kindData(row.number).isResearched;
  return foodData().GetFacilityDataWithName(row.automates)->isAutomation;
}

FoodOffer offerOf(const FoodResearchRow& row) {
  FoodOffer offer{row.number, row.name, row.picture, row.text};
  offer.price = {Currency::ResearchPoint, researched(row) ? 0 : row.needResearchPoint};
  if (researched(row)) {
    offer.state = State::Done;
    offer.reason = "既に研究済みです";
  }
  // `row` is held by reference and must outlive the offer. It is marked first, since
  // vitalityByResearch() counts only marked rows.
  offer.apply = [&row] {
    researched(row) = true;
    foodData().maxVitality = vitalityByResearch();
    foodData().currentVitality += row.vitality;
  };
  return offer;
}

FoodOffer offerOf(const FoodMarketRow& row) {
  FoodOffer offer{row.number, row.name, row.picture, row.text};
  offer.owned = kindData(row.number).boughtMarketCount;
  const bool seed = row.itemType == "種";
  // The chair needs no research, and a seed goes by the research of the farm, not its own.
  if (row.number != FacilityNo::chair && !kindData(seed ? FacilityNo::Farm : row.number).isResearched) {
    offer.state = State::Locked;
    offer.reason = seed ? "畑の研究が完了していません。" : "施設の研究が完了していません。";
  } else if (offer.owned >= typeOf(row).limit) {
    offer.state = State::Done;
    offer.reason = "購入可能な最大数に達しました。";
  }
  offer.price = {Currency::Gold, offer.state == State::Done ? 0 : marketPrice(row, offer.owned)};
  offer.apply = [&row] { ++kindData(row.number).boughtMarketCount; };
  return offer;
}

template <class Row>
std::vector<FoodOffer> offersOf(const std::vector<Row>& table) {
  std::vector<FoodOffer> offers;
  for (const Row& row : table) offers.push_back(offerOf(row));
  // Finished offers all cost 0, so the stable sort leaves them in the order of the table.
  std::ranges::stable_sort(offers, {},
                           [](const FoodOffer& offer) { return std::pair(offer.state, offer.price.amount); });
  return offers;
}

bool stillOpen(const FoodOffer& offer) {
  const auto offers = offer.price.kind == Currency::Gold ? marketOffers() : researchOffers();
  const FoodOffer* now = lookUp(offers, &FoodOffer::item, offer.item);
  // A price that has changed since the offer was made closes it, just as a changed state does.
  return now && now->state == State::Open && now->price == offer.price;
}

}  // namespace

std::vector<FoodOffer> researchOffers() { return offersOf(foodResearchTable()); }
std::vector<FoodOffer> marketOffers() { return offersOf(foodMarketTable()); }

// The coroutine keeps its own copy of the offer, which the check refers to while the payment is
// awaited.
Task<bool> takeOffer(FoodOffer offer) {
  const Bill bill{.price = {offer.price},
                  .label = offer.price.kind == Currency::Gold ? "FoodMarket" : "FoodResearch",
                  .stillOffered = [&] { return stillOpen(offer); }};
  if (co_await purse().spend(bill) != Paid) co_return false;
  offer.apply();
  saveSoon();
  co_return true;
}

int vitalityByResearch() {
  // The sum starts from a fresh record's maximum, not the saved one, so repeated calls do not add
  // the same research twice.
  int sum = FoodProductionData().maxVitality;
  for (const FoodResearchRow& row : foodResearchTable()) {
    if (researched(row)) sum += row.vitality;
  }
  return sum;
}

int marketLimit(FacilityNo item) {
  const FoodMarketRow* row = lookUp(foodMarketTable(), &FoodMarketRow::number, item);
  return row ? typeOf(*row).limit : 0;
}

int64_t marketPrice(const FoodMarketRow& item, int bought) {
  const ItemType& type = typeOf(item);
  int64_t price = item.initialGoldValue;
  // Each earlier purchase raises the price once, and it is cut to a round step before the next
  // raise. For a 畑 at 100,000, one purchase gives 1.33 × (30,000 + 100,000) = 172,900, cut to
  // 170,000.
  for (int i = 0; i < bought; ++i) {
    const auto before = static_cast<float>(price);
    price = static_cast<int64_t>(type.multiply * (type.add * before + before));
    const int64_t step = price < 100'000'000 ? 10'000 : price < 10'000'000'000 ? 1'000'000 : 100'000'000;
    price -= price % step;
  }
  return price;
}

}  // namespace mirewell
