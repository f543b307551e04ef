/*
 * Counts, spends and prices camp materials, looking each up by name in the saved stock and in the
 * material table. Payments run through the purse, which gets a stillOffered check so that an offer
 * can lapse while the player decides; the stock changes only after the answer is Paid.
 */
#include "economy/materials.h"

#include <algorithm>

#include "records/camp_data.h"

namespace mirewell {
namespace {

constexpr int64_t mostCrystalsForMissing = 5000;

CampMaterialModel* stockOf(const std::string& name) { return saved<CampData>().GetCampMaterialDataWithName(name); }

const CampMaterialRow* rowOf(const std::string& name) {
  return lookUp(campMaterialTable(), &CampMaterialRow::name, name);
}

}  // namespace

void fields(Fields& f, MaterialCount& material) {
  f("name", material.name);
  f("count", material.count);
}

// A material without a stock entry counts as 0.
int64_t ownedMaterial(const std::string& name) {
  const CampMaterialModel* stock = stockOf(name);
  return stock ? stock->value : 0;
}

bool ownsMaterials(const std::vector<MaterialCount>& price) {
  return std::ranges::all_of(price, [](const MaterialCount& part) { return ownedMaterial(part.name) >= part.count; });
}

bool takeMaterials(const std::vector<MaterialCount>& price) {
  // Everything is checked before anything is taken, so a price is never taken in part.
  if (!ownsMaterials(price)) return false;
  for (const auto& [name, count] : price) {
    if (CampMaterialModel* stock = stockOf(name)) stock->ConsumeMaterial(count);
  }
  return true;
}

Task<Payment> spendWithMaterials(Bill bill, std::vector<MaterialCount> materials) {
  // Wraps the bill's own condition: the old function is moved into the lambda before the new one
  // is assigned. The reference to materials holds because the coroutine keeps its parameter until
  // it returns.
  bill.stillOffered = [&materials, offered = std::move(bill.stillOffered)] {
    return ownsMaterials(materials) && (!offered || offered());
  };
  const Payment payment = co_await purse().spend(std::move(bill));
  if (payment == Paid) takeMaterials(materials);
  co_return payment;
}

std::string materialPicture(const std::string& name) {
  const CampMaterialRow* row = rowOf(name);
  return row ? "material_" + row->key : "";
}

const CampAreaRow* areaOfMaterial(const std::string& name) {
  const CampMaterialRow* row = rowOf(name);
  return row ? lookUp(campAreaTable(), &CampAreaRow::key, row->area) : nullptr;
}

// The index comes from the address, so area has to be a reference into campAreaTable(); a copy
// would give a meaningless index.
bool isReleased(const CampAreaRow& area) {
  return saved<CampData>().is_ReleasedMap[static_cast<size_t>(&area - campAreaTable().data())];
}

// None if the area is unknown or unreleased, or nothing is missing. At 3 crystals each, 40 missing
// cost 120; 9000 missing are counted as 5000, and their 15000 is cut to 5000. The least price is
// 1.
std::optional<int64_t> priceOfMissing(const MaterialCount& needed) {
  const CampAreaRow* area = areaOfMaterial(needed.name);
  const int64_t missing = needed.count - ownedMaterial(needed.name);
  if (!area || !isReleased(*area) || missing <= 0) return std::nullopt;
  const int64_t price = rowOf(needed.name)->needRCValue * std::min(missing, mostCrystalsForMissing);
  return std::clamp<int64_t>(price, 1, mostCrystalsForMissing);
}

// Rounds up to whole gatherings: with 10 missing and a bonus of 2, each brings 3, so (10 + 2) / 3
// = 4 repop times. The name has to be in the material table, as its row is used unchecked.
int64_t secondsToGatherMissing(const MaterialCount& needed) {
  const int64_t missing = std::max<int64_t>(needed.count - ownedMaterial(needed.name), 0);
  const int64_t aGathering = 1 + saved<CampData>().addMaterialDropValue_InnEffect;
  return (missing + aGathering - 1) / aGathering * rowOf(needed.name)->standardRepopSeconds;
}

Task<Payment> buyMissing(MaterialCount needed) {
  // Fixed before the payment, so the player receives the number that was priced even if the stock
  // changes meanwhile.
  const int64_t missing = needed.count - ownedMaterial(needed.name);
  const auto price = priceOfMissing(needed);
  // Without a price there is nothing to sell, and the purse is not asked.
  if (!price) co_return Lapsed;
  const Payment payment = co_await purse().spend({.price = {{Currency::RainbowCrystal, *price}},
                                                  .label = "PurchaseLackMaterial",
                                                  .stillOffered = [&] { return priceOfMissing(needed).has_value(); }});
  if (payment != Paid) co_return payment;
  stockOf(needed.name)->AddMaterial(missing);
  co_await save();
  co_return Paid;
}

}  // namespace mirewell
