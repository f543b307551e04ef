// Brings a loaded game into line with the tables of food production, which the record itself does not know.
#include <algorithm>

#include "food/cooking.h"
#include "food/dining_table.h"
#include "food/food_offers.h"
#include "records/player_data.h"

namespace mirewell {
namespace {

int secondsFor(const std::string& product) { return product.empty() ? 0 : foodMaster(product)->needProductionSeconds; }

// Only a field has a choice of what it grows.
void mendProducts(FP_SectionDataModel& section, const FacilityMaster& facility) {
  const FacilityWork work = facility.work();
  const auto& products = facility.productItems;
  // A saved crop stays only if the field still grows it, and other facilities are never planted.
  // This is settled first, as it decides whether the saved name is kept.
  section.isPlanted = work == FacilityWork::Field && std::ranges::count(products, section.productionItemName) > 0;
  if (!section.isPlanted) section.productionItemName = facility.startsByItself() ? products[0] : "";
  section.productionItemName2nd = work == FacilityWork::Barn ? products[1] : "";
  // The limits belong to the products, so both names must be final by now. A saved 500 seconds
  // becomes 300 if the product now takes 300, and 0 without a product.
  section.progressSecond1st = std::min(section.progressSecond1st, secondsFor(section.productionItemName));
  section.progressSecond2nd = std::min(section.progressSecond2nd, secondsFor(section.productionItemName2nd));
  if (section.productionItemName.empty()) section.isHarvestable = false;
  if (section.productionItemName2nd.empty()) section.isHarvestable2nd = false;
}

// What is built and planted is counted anew from the land.
void mendLand(FoodProductionData& data) {
  // The counts of all kinds, seeds included, must be back at 0 before the plots are gone through.
  // Purchases above the limit are lost: 20 of a 畑 become 18.
  for (const CatalogueRow& row : facilityTable()) {
    const auto kind = static_cast<FacilityNo>(row.number);
    kindData(kind).constructedCount = 0;
    kindData(kind).boughtMarketCount = std::min(kindData(kind).boughtMarketCount, marketLimit(kind));
  }
  for (FP_SectionDataModel& section : data.foodProductionSectionDataModels) {
    if (!lookUp(sectionTable(), &SectionRow::number, section.sectionNo)) section.makeEmpty();
    // A facility name that the tables do not have empties the plot, and nothing on it is counted.
    const FacilityMaster* facility = facilityOn(section);
    if (!facility) {
      section.makeEmpty();
      continue;
    }
    mendProducts(section, *facility);
    ++kindData(facility->number).constructedCount;
    if (section.isPlanted) ++kindData(seedOf(section.productionItemName)).constructedCount;
  }
}

void mendAutoCooking(std::vector<FP_AutoCookingDataModel>& list) {
  // The list is emptied and filled again in its old order, numbered from 1 without gaps; the saved
  // priority is not read. If the second of three dishes is gone, the third becomes 2.
  for (const auto& [name, priority] : std::exchange(list, {})) {
    const FoodMasterDataModel* food = lookUp(foodMasters(), &FoodMasterDataModel::foodName, name);
    if (!food || !food->isDish() || onAutoCookingList(name) || list.size() == mostAutoCookingDishes) continue;
    list.push_back({name, static_cast<int>(list.size()) + 1});
  }
}

void mendDiners(FoodProductionData& data) {
  std::erase_if(data.seatedCharacterNameModels,
                [](const FP_SeatedCharacterNameModel& place) { return !characterRow(place.seatedCharacterName); });
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) {
    character.foodLevel = std::min(character.foodLevel, highestFoodLevel);
    character.satietyLevel = std::min(character.satietyLevel, fullSatiety);
  }
}

const bool mendsFood = repairAtStart([] {
  // The maximum follows the present tables, while the current vitality is left as saved.
  foodData().maxVitality = vitalityByResearch();
  mendLand(foodData());
  mendAutoCooking(foodData().autoCookingDataModels);
  mendDiners(foodData());
});

}  // namespace
}  // namespace mirewell
