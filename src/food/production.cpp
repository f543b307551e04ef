/*
 * Turns elapsed seconds into food, research points, vitality and hunger. advanceFood() runs every
 * built section through work(), which either marks products as ready, to wait for harvest(), or
 * collects them for the stock at once. Both reach a section through productsOf(), whose references
 * write straight into the saved record. Leftover seconds are stored as progress, so many short
 * steps add up to the same as one long one, as long as no cap is reached and nothing waits ripe.
 */
#include "food/production.h"

#include <algorithm>

#include "core/log_sink.h"
#include "economy/purse.h"
#include "engine/log.h"
#include "records/character_data.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {
namespace {

constexpr int yieldALevel = 2;
// At this rate the longest hunger of 90,000 seconds takes 100 points.
constexpr int64_t secondsASatietyPoint = 900;
// Facilities stop after a day without the player. Hunger goes on until the fullest stomach is empty.
constexpr int64_t longestWork = 86'400, longestHunger = 90'000;

// The references point into the section's record, so a Product must not outlive it, and setting
// progress or ready changes the record itself.
struct Product {  // one of a section's two
  const std::string& name;
  int& progress;
  bool& ready;
  int yield;
};

// A product without a yield or a name is left out, so kitchens have none here and a barn has only
// its first until it reaches the level for meat. The first has to stay in front, as work() relies
// on it.
std::vector<Product> productsOf(FP_SectionDataModel& section, const FacilityMaster& facility) {
  const auto [first, second] = yieldOf(facility, section.facilityLevel);
  std::vector<Product> products;
  if (first > 0 && !section.productionItemName.empty()) {
    products.push_back({section.productionItemName, section.progressSecond1st, section.isHarvestable, first});
  }
  if (second > 0 && !section.productionItemName2nd.empty()) {
    products.push_back({section.productionItemName2nd, section.progressSecond2nd, section.isHarvestable2nd, second});
  }
  return products;
}

// Zero never makes an entry, so an empty list means that nothing was gained.
void gain(FoodAmounts& gains, const std::string& name, int64_t amount) {
  if (FoodAmount* same = lookUp(gains, &FoodAmount::name, name)) {
    same->amount += amount;
  } else if (amount > 0) {
    gains.push_back({name, amount});
  }
}

void work(FP_SectionDataModel& section, const FacilityMaster& facility, int64_t seconds, FoodAmounts& gains) {
  const bool delivers = facility.work() == FacilityWork::Research || kindData(facility.number).isAutomation;
  for (const Product& product : productsOf(section, facility)) {
    const FoodMasterDataModel* food = foodMaster(product.name);
    // Dishes and unknown names do not advance here.
    if (!food || food->isDish()) continue;
    const int need = food->needProductionSeconds;
    // With 600 seconds needed, 500 done and 1,000 more, the total is 1,500: 2 cycles and 300
    // seconds over. The time needed must not be 0.
    const int64_t total = product.progress + seconds, cycles = total / need;
    // One tap harvests a whole barn, so its meat is ready whenever its first product is.
    product.ready = !delivers && (cycles > 0 || section.isHarvestable);
    // A ripe product stands at full progress however many cycles went by, so it yields one
    // harvest. Should its facility deliver by itself later, that full progress counts as a cycle
    // and the harvest is not lost.
    product.progress = product.ready ? need : static_cast<int>(total % need);
    if (delivers) gain(gains, product.name, cycles * product.yield);
  }
}

// Whole points of `length` seconds each; the rest is carried.
int pointsIn(int64_t seconds, int& carried, int64_t length) {
  // 50 seconds carried and 75 new ones make 125: at 60 a point that is 2 points, with 5 carried
  // on. The cap also keeps both results within an int.
  const int64_t total = std::min(seconds + carried, longestHunger);
  carried = static_cast<int>(total % length);
  return static_cast<int>(total / length);
}

void rest(FoodProductionData& data, int64_t seconds) {
  const int points = pointsIn(seconds, data.progressSecondsVitality, secondsAVitalityPoint);
  // Without this test, min() would cut vitality that lies above the maximum, as it may after
  // resetFacility().
  if (data.currentVitality < data.maxVitality) {
    data.currentVitality = std::min(data.currentVitality + points, data.maxVitality);
  }
}

void digest(FoodProductionData& data, int64_t seconds) {
  const int points = pointsIn(seconds, data.progressSecondsSatietyReduction, secondsASatietyPoint);
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) {
    character.satietyLevel = std::max(0, character.satietyLevel - points);
  }
}

template <class Test>
bool anyProduct(Test test) {
  return std::ranges::any_of(foodData().foodProductionSectionDataModels, [&](FP_SectionDataModel& section) {
    const FacilityMaster* facility = facilityOn(section);
    return facility && std::ranges::any_of(productsOf(section, *facility), test);
  });
}

}  // namespace

FacilityYield yieldOf(const FacilityMaster& facility, int level) {
  if (facility.work() == FacilityWork::Kitchen) return {};
  // Each level adds 2 to one product: up to the one before barnLevelForMeat to a barn's first,
  // from there on to its second. Other producers at level 3 yield 6 and 0.
  const int forFirst = facility.work() == FacilityWork::Barn ? std::min(level, barnLevelForMeat - 1) : level;
  return {forFirst * yieldALevel, (level - forFirst) * yieldALevel};
}

// Expects a facility on the section.
FoodAmounts oneHarvest(const FP_SectionDataModel& section, const std::string& crop) {
  const FacilityMaster& facility = *facilityOn(section);
  const auto [first, second] = yieldOf(facility, section.facilityLevel);
  FoodAmounts foods;
  gain(foods, facility.work() == FacilityWork::Field ? crop : facility.productItems.front(), first);
  gain(foods, facility.productItems.back(), second);
  return foods;
}

FoodAmounts advanceFood(int64_t seconds, FoodTime time) {
  if (!foodProductionIsOpen() || seconds <= 0) return {};
  FoodProductionData& data = foodData();
  // After 30 hours away, facilities and vitality get 86,400 seconds. Hunger gets all 108,000,
  // which pointsIn() cuts to its own longer limit.
  const int64_t working = time == FoodTime::Bought ? seconds : std::min(seconds, longestWork);
  FoodAmounts gains;
  for (FP_SectionDataModel& section : data.foodProductionSectionDataModels) {
    if (const FacilityMaster* facility = facilityOn(section)) work(section, *facility, working, gains);
  }
  addToStock(gains);
  if (time == FoodTime::Passing) {
    rest(data, working);
    digest(data, seconds);
  }
  return gains;
}

bool anythingProduces() {
  return anyProduct([](const Product&) { return true; });
}
bool anythingWouldGain() {
  // Products that are delivered by themselves are never marked ready, so they count here.
  return anyProduct([](const Product& product) { return !product.ready; });
}

FoodAmounts harvest(FP_SectionDataModel& section) {
  const FacilityMaster* facility = facilityOn(section);
  if (!facility) return {};
  FoodAmounts gains;
  for (const Product& product : productsOf(section, *facility)) {
    // Reads the flag and clears it in one go; an unripe product keeps its progress.
    if (!std::exchange(product.ready, false)) continue;
    product.progress = 0;
    gain(gains, product.name, product.yield);
  }
  addToStock(gains);
  saveSoon();
  return gains;
}

int growthStage(const FP_SectionDataModel& field) {
  constexpr int looksRipeEarly = 5;  // seconds; an automatic harvest would never let it be seen otherwise
  const FoodMasterDataModel* crop = foodMaster(field.productionItemName);
  const int need = crop ? crop->needProductionSeconds : 0;
  // For a crop of 600 seconds, stage 1 lasts until 300, stage 2 until 595, and from then on it
  // looks ripe.
  if (field.isHarvestable || field.progressSecond1st >= need - looksRipeEarly) return 3;
  return field.progressSecond1st < need / 2 ? 1 : 2;
}

int64_t stockOf(const std::string& food) {
  if (food == researchPointName) return purse().balance(Currency::ResearchPoint);
  const FP_FoodDataModel* stock = foodData().GetFoodData(food);
  return stock ? stock->foodValue : 0;
}

bool checkStock(const std::string& food, int64_t needed) {
  if (stockOf(food) >= needed) return true;
  logError("ユーザーID：" + logIdentity().userId +
           (food == researchPointName ? "、研究ポイントが不足しています。" : "、素材が不足しています。" + food));
  return false;
}

void addToStock(const FoodAmounts& foods) {
  for (const auto& [name, amount] : foods) {
    if (name == researchPointName) {
      // Research points live in the purse and have no food record.
      purse().earn(Currency::ResearchPoint, amount);
    } else if (FP_FoodDataModel* stock = foodData().GetFoodData(name)) {
      stock->AddFood(amount);
    }
  }
}

}  // namespace mirewell
