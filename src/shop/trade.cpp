/*
 * Works out and carries out sales and exchanges. A rate says what one time costs and brings, quote
 * multiplies it, and the chain and all-at-once quotes gather many lots into one. trade then pays
 * the given lots, and only after that adds the gained and spare ones. Each lot goes by its name: a
 * currency passes through the purse, anything else is taken as a camp material.
 */
#include "shop/trade.h"

#include "records/mending.h"
#include "shop/shop_table.h"

namespace mirewell {
namespace {

constexpr int64_t piecesInSale = 100;

const CurrencyRow* currencyCalled(const std::string& ware) {
  const auto table = currencyTable();
  return lookUp(table, &CurrencyRow::name, ware);
}

const CampMaterialRow* subordinateOf(const CampMaterialRow& material) {
  return lookUp(campMaterialTable(), &CampMaterialRow::nextMaterialName, material.name);
}

// Keeps the ware of the sum, so both quotes must gain the same one.
void add(Quote& sum, const Quote& more) {
  sum.given.insert(sum.given.end(), more.given.begin(), more.given.end());
  sum.spare.insert(sum.spare.end(), more.spare.begin(), more.spare.end());
  sum.gained.count += more.gained.count;
}

void give(const Lot& lot) {
  if (const CurrencyRow* row = currencyCalled(lot.ware)) return purse().earn(row->currency, lot.count);
  saved<CampData>().GetCampMaterialDataWithName(lot.ware)->AddMaterial(lot.count);
}

}  // namespace

int64_t ownedOf(const std::string& ware) {
  const CurrencyRow* row = currencyCalled(ware);
  return row ? purse().balance(row->currency, Funds::Earned) : ownedMaterial(ware);
}

std::string warePicture(const std::string& ware) {
  const CurrencyRow* row = currencyCalled(ware);
  return row ? row->picture : materialPicture(ware);
}

// Whole times only: 1050 pieces at 100 each time allow 10. The second bound keeps the gain within
// what a balance can take, and its max avoids dividing by zero when nothing is gained.
int64_t TradeRate::mostTimes() const {
  return std::min(ownedOf(given.ware) / given.count, mostCounted64 / std::max<int64_t>(gained.count, 1));
}

TradeRate saleRate(const std::string& ware) {
  const char* gold = nameOf(Currency::Gold);
  if (const auto* item = lookUp(shopTable().dragonItems, &DragonItemRow::name, ware)) {
    return {{ware, 1}, {gold, item->sellMinimumValue}};
  }
  return {{ware, piecesInSale}, {gold, lookUp(campMaterialTable(), &CampMaterialRow::name, ware)->sellMinimumValue}};
}

TradeRate exchangeRate(const CampMaterialRow& material) {
  return {{material.name, material.exchangeRatio}, {material.nextMaterialName, 1}};
}

TradeRate heartRate() { return {{nameOf(Currency::Gold), shopTable().goldForOneHeart}, {nameOf(Currency::Heart), 1}}; }

Quote quote(const TradeRate& rate, int64_t times) {
  return {{{rate.given.ware, rate.given.count * times}}, {rate.gained.ware, rate.gained.count * times}};
}

bool hasSubordinates(const CampMaterialRow& material) { return subordinateOf(material) != nullptr; }

Quote quoteChain(const CampMaterialRow& material) {
  const CampMaterialRow* lower = subordinateOf(material);
  Quote chain = lower ? quoteChain(*lower) : Quote{};
  const int64_t carried = chain.gained.count;
  // Say 25 of the lowest at a ratio of 10: 2 are made and 20 taken. If the next has 3 in stock and
  // a ratio of 5, 2 + 3 make 1.
  const int64_t produced = (carried + ownedMaterial(material.name)) / material.exchangeRatio;
  // Carried pieces are used before the stock: 5 needed with 2 carried takes 3 from stock. Below
  // zero, more was carried than needed: 7 carried for 5 leaves 2 spare.
  const int64_t fromStock = produced * material.exchangeRatio - carried;
  (fromStock < 0 ? chain.spare : chain.given).push_back({material.name, std::abs(fromStock)});
  chain.gained = {material.nextMaterialName, produced};
  return chain;
}

Quote quoteAllToGold() {
  Quote all{.given = {}, .gained = {nameOf(Currency::Gold)}};
  for (const CampMaterialRow& material : campMaterialTable()) {
    const TradeRate rate = saleRate(material.name);
    add(all, quote(rate, rate.mostTimes()));
  }
  return all;
}

Quote quoteAllToRokkahoju() {
  Quote all{.given = {}, .gained = {rokkahoju}};
  for (const CampMaterialRow& material : campMaterialTable()) {
    // Starts at the top of each family; quoteChain goes down from there, so the lower members need
    // no call of their own.
    if (material.nextMaterialName == rokkahoju) add(all, quoteChain(material));
  }
  return all;
}

const CampAreaRow& areaOfAllToGold() { return *lookUp(campAreaTable(), &CampAreaRow::key, "Forest"); }
const CampAreaRow& areaOfAllToRokkahoju() { return *lookUp(campAreaTable(), &CampAreaRow::key, "Lake"); }

Task<bool> trade(Quote quote) {
  Bill bill{.price = {}, .label = "Exchange", .funds = Funds::Earned};
  std::vector<MaterialCount> materials;
  for (const auto& [ware, count] : quote.given) {
    const CurrencyRow* row = currencyCalled(ware);
    row ? bill.price.push_back({row->currency, count}) : materials.push_back({ware, count});
  }
  if (co_await spendWithMaterials(std::move(bill), std::move(materials)) != Paid) co_return false;
  give(quote.gained);
  for (const Lot& lot : quote.spare) give(lot);
  saveSoon();
  co_return true;
}

}  // namespace mirewell
