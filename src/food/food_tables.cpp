#include "food/food_tables.h"

#include "engine/log.h"

namespace mirewell {

void fields(Fields& f, FoodMasterDataModel& row) {
  f("name", row.foodName);
  f("nutrition", row.nutritionValue);
  f("satiety", row.satietyValue);
  f("seconds", row.needProductionSeconds);
}

void fields(Fields& f, ConsumeFoodData& row) {
  f("name", row.foodName);
  f("count", row.foodValue);
}

void fields(Fields& f, CookMasterDataModel& row) {
  f("dish", row.cookFoodName);
  f("vitality", row.consumeVitalityValue);
  f("takes", row.consumeFoods);
}

void fields(Fields& f, FacilityMaster& row) {
  f("name", row.name);
  f("text", row.detailsText);
  f("vitality", row.consumeVitalityValue);
  f("upgrades", row.needResearchPointToUpgrade);
  f("products", row.productItems);
  f("recipes", row.recipes);
}

void fields(Fields& f, FoodResearchRow& row) {
  f("name", row.name);
  f("picture", row.picture);
  f("text", row.text);
  f("points", row.needResearchPoint);
  f("automates", row.automates);
  f("vitality", row.vitality);
}

void fields(Fields& f, FoodMarketRow& row) {
  f("name", row.name);
  f("picture", row.picture);
  f("text", row.text);
  f("type", row.itemType);
  f("gold", row.initialGoldValue);
}

namespace {

constexpr const char *foodsFile = "food/foods.json", *facilitiesFile = "food/facilities.json",
                     *offersFile = "food/offers.json";
constexpr int secondsADay = 86'400;

const FoodMasterDataModel* findFood(const std::string& name) {
  return lookUp(foodMasters(), &FoodMasterDataModel::foodName, name);
}

const CatalogueRow& kindNamed(const std::string& name, const char* file) {
  const CatalogueRow* kind = lookUp(facilityTable(), &CatalogueRow::name, name);
  needKnown(kind, file, name, "name");
  return *kind;
}

void checkRecipe(const CookMasterDataModel& recipe) {
  const FoodMasterDataModel* dish = findFood(recipe.cookFoodName);
  needKnown(dish && dish->isDish(), facilitiesFile, recipe.cookFoodName, "dish");
  needKnown(recipe.consumeVitalityValue > 0, facilitiesFile, recipe.cookFoodName, "vitality");
  for (const auto& [name, count] : recipe.consumeFoods) {
    needKnown(findFood(name) && count > 0, facilitiesFile, recipe.cookFoodName, "takes");
  }
}

size_t productCount(FacilityWork work) {
  if (work == FacilityWork::Field || work == FacilityWork::Kitchen) return 6;
  return work == FacilityWork::Barn ? 2 : 1;
}

void complete(FacilityMaster& facility) {
  const CatalogueRow& kind = kindNamed(facility.name, facilitiesFile);
  facility.number = static_cast<FacilityNo>(kind.number);
  facility.key = kind.key;
  for (const std::string& product : facility.productItems) {
    needKnown(findFood(product) && !findFood(product)->isDish(), facilitiesFile, facility.name, "products");
  }
  for (const CookMasterDataModel& recipe : facility.recipes) {
    checkRecipe(recipe);
    facility.productItems.push_back(recipe.cookFoodName);
  }
  needKnown(facility.productItems.size() == productCount(facility.work()), facilitiesFile, facility.name, "products");
}

template <class Row>
std::vector<Row> readOffers(const char* member) {
  auto rows = readTable<Row>(offersFile, member);
  needUnique(rows, &Row::name, offersFile);
  for (Row& row : rows) row.number = static_cast<FacilityNo>(kindNamed(row.name, offersFile).number);
  return rows;
}

}  // namespace

FacilityWork FacilityMaster::work() const {
  using enum FacilityNo;
  if (number == Workbench) return FacilityWork::Research;
  if (number == Farm) return FacilityWork::Field;
  if (number == StyrinTree || number == DouvTree) return FacilityWork::Tree;
  return number == Cocoppi_Barn || number == Mogyu_Barn ? FacilityWork::Barn : FacilityWork::Kitchen;
}

const std::vector<FoodMasterDataModel>& foodMasters() {
  static const auto table = [] {
    auto rows = readTable<FoodMasterDataModel>(foodsFile, "foods");
    needUnique(rows, &FoodMasterDataModel::foodName, foodsFile);
    for (const FoodMasterDataModel& row : rows) {
      needKnown(lookUp(foodTable(), &CatalogueRow::name, row.foodName), foodsFile, row.foodName, "name");
      const bool grows = row.needProductionSeconds > 0 && row.needProductionSeconds < secondsADay;
      needKnown(grows != row.isDish(), foodsFile, row.foodName, "satiety or seconds");
    }
    return rows;
  }();
  return table;
}

const std::vector<FacilityMaster>& facilityMasters() {
  static const auto table = [] {
    auto rows = readTable<FacilityMaster>(facilitiesFile, "facilities");
    needUnique(rows, &FacilityMaster::name, facilitiesFile);
    std::ranges::for_each(rows, complete);
    return rows;
  }();
  return table;
}

const std::vector<FoodResearchRow>& foodResearchTable() {
  static const auto table = [] {
    auto rows = readOffers<FoodResearchRow>("research");
    for (const FoodResearchRow& row : rows) {
      if (!row.automates.empty()) kindNamed(row.automates, offersFile);
    }
    return rows;
  }();
  return table;
}

const std::vector<FoodMarketRow>& foodMarketTable() {
  static const auto table = readOffers<FoodMarketRow>("market");
  return table;
}

const FoodMasterDataModel* foodMaster(const std::string& name) {
  const FoodMasterDataModel* food = findFood(name);
  if (!food) logError(name + " に該当するFoodMasterDataModelが見つかりません。");
  return food;
}

const FacilityMaster& facilityMaster(FacilityNo number) {
  const FacilityMaster* facility = lookUp(facilityMasters(), &FacilityMaster::number, number);
  if (facility) return *facility;
  throw std::out_of_range(std::to_string(static_cast<int>(number)) +
                          " に該当するFacilityConstructionMasterDataModelが見つかりません。");
}

const FacilityMaster* facilityOn(const FP_SectionDataModel& section) {
  return lookUp(facilityMasters(), &FacilityMaster::name, section.facilityName);
}

FoodSource sourceOf(const std::string& food) {
  for (const FacilityMaster& facility : facilityMasters()) {
    const auto found = std::ranges::find(facility.productItems, food);
    if (found == facility.productItems.end()) continue;
    const auto place = static_cast<int>(found - facility.productItems.begin());
    if (facility.work() == FacilityWork::Kitchen) return {facility, place + 1};
    return {facility, facility.work() == FacilityWork::Barn && place > 0 ? barnLevelForMeat : 1};
  }
  throw std::out_of_range(food + " に該当するLackFoodMasterDataModelが見つかりません。");
}

FacilityNo seedOf(const std::string& crop) {
  const auto& crops = facilityMaster(FacilityNo::Farm).productItems;
  const auto found = std::ranges::find(crops, crop);
  if (found == crops.end()) throw std::out_of_range("植えられている作物の情報が取得できませんでした。");
  return static_cast<FacilityNo>(static_cast<int>(FacilityNo::NininjiSeed) + (found - crops.begin()));
}

}  // namespace mirewell
