/*
 * Reads foods, facilities and offers from JSON and checks them against each other, so that later
 * lookups can rely on them. Facilities are built on the foods: complete() numbers each row and
 * checks its products against foodMasters(), so the checks of the foods must not ask for the
 * facilities. Offers take their numbers from the facility names. sourceOf() and seedOf() derive
 * levels and seeds from a product's place in its facility's list, which makes the order of those
 * lists part of the rules.
 */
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

// `number` and `key` are not read here; complete() fills them in by the name.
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
  // typeOf() has fallback terms for a type it does not list, so a misspelt one would go unnoticed
  // without this check.
  needOneOf({"作業台", "畑", "単独施設", "木", "小屋", "種", "椅子"}, row.itemType, "type");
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
  needKnown(kind, file, name, name, "the facilities in food_production.json");
  return *kind;
}

const FoodMasterDataModel& foodNamed(const std::string& name, const std::string& row) {
  // This must not return for an unknown name, as the result is dereferenced next.
  needKnown(findFood(name), facilitiesFile, row, name, "the foods in foods.json");
  return *findFood(name);
}

void checkFood(const FoodMasterDataModel& food) {
  const std::string& name = food.foodName;
  needKnown(lookUp(foodTable(), &CatalogueRow::name, name), foodsFile, name, name, "the foods in food_production.json");
  // Exactly one of the two must be above 0: a row with both or with neither is refused.
  needThat((food.needProductionSeconds > 0) != food.isDish(), foodsFile, name,
           "it needs either \"satiety\", as a dish, or \"seconds\", as produce");
  needThat(food.needProductionSeconds < secondsADay, foodsFile, name, "\"seconds\" must be less than a day");
  needThat(!food.isDish() || food.nutritionValue > 0, foodsFile, name, "a dish needs \"nutrition\"");
}

void checkRecipe(const CookMasterDataModel& recipe, const std::string& kitchen) {
  const std::string& dish = recipe.cookFoodName;
  needThat(foodNamed(dish, kitchen).isDish(), facilitiesFile, dish,
           "it is cooked, but has no \"satiety\" in foods.json");
  needThat(recipe.consumeVitalityValue > 0, facilitiesFile, dish, "\"vitality\" must be above 0");
  needThat(!recipe.consumeFoods.empty(), facilitiesFile, dish, "\"takes\" is missing or empty");
  for (const auto& [name, count] : recipe.consumeFoods) {
    // An ingredient only has to be a known food, so a dish may go into another dish.
    foodNamed(name, dish);
    needThat(count > 0, facilitiesFile, dish, "the \"count\" of " + name + " must be above 0");
  }
}

// Tells how many products the file must list. Kitchens list none because complete() adds their
// dishes, and the field's six match the seed numbers 26 to 31.
size_t productCount(FacilityWork work) {
  if (work == FacilityWork::Kitchen) return 0;
  if (work == FacilityWork::Field) return 6;
  return work == FacilityWork::Barn ? 2 : 1;
}

void complete(FacilityMaster& facility) {
  const std::string& name = facility.name;
  const CatalogueRow& kind = kindNamed(name, facilitiesFile);
  // work() decides by the number, and a row still at 0 would pass for a kitchen, so this comes
  // before the checks.
  facility.number = static_cast<FacilityNo>(kind.number);
  facility.key = kind.key;
  const bool cooks = facility.work() == FacilityWork::Kitchen;
  needCount(facility.productItems.size(), productCount(facility.work()), facilitiesFile, name, "products");
  needCount(facility.recipes.size(), cooks ? highestFacilityLevel : 0, facilitiesFile, name, "recipes");
  needThat(std::ranges::min(facility.needResearchPointToUpgrade) > 0, facilitiesFile, name,
           "\"upgrades\" must be prices above 0");
  // This has to run before the dishes are added, as each of them would be refused here.
  for (const std::string& product : facility.productItems) {
    needThat(!foodNamed(product, name).isDish(), facilitiesFile, name, product + " is a dish, which does not grow");
  }
  for (const CookMasterDataModel& recipe : facility.recipes) {
    checkRecipe(recipe, name);
    // Adding the dishes in the order of the recipes ties each one to its level by its place: the
    // third recipe belongs to level 3.
    facility.productItems.push_back(recipe.cookFoodName);
  }
}

// Saves and rules know the facilities by their numbers.
void checkNumbers(const std::vector<FacilityMaster>& facilities) {
  constexpr const char* file = "food/food_production.json";
  const auto needNumber = [](const std::string& key, FacilityNo number) {
    const int needed = static_cast<int>(number);
    needThat(needRow(facilityTable(), &CatalogueRow::key, key, file).number == needed, file, key,
             "\"number\" must stay " + std::to_string(needed));
  };
  int number = 0;
  for (const char* key : {"Workbench", "Farm", "Barrel", "StyrinTree", "DouvTree", "CookingStation", "Cocoppi_Barn",
                          "Mogyu_Barn", "Kiln", "AlchemyPot"}) {
    // The keys stand in the order of FacilityNo, counted from 1, so "Barrel" must have number 3.
    // The master row is looked up by name, because complete() has not numbered the rows yet.
    needNumber(key, static_cast<FacilityNo>(++number));
    needRow(facilities, &FacilityMaster::name, needRow(facilityTable(), &CatalogueRow::key, key, file).name,
            facilitiesFile);
  }
  needNumber("chair", FacilityNo::chair);
}

// seedOf() goes by place alone, so two crops swapped in the file would trade their seeds. The keys
// reveal this: a seed's key must be its crop's key followed by "Seed".
const bool seedsFollowTheirCrops = checkWithTheTables([] {
  for (const std::string& crop : facilityMaster(FacilityNo::Farm).productItems) {
    const CatalogueRow* seed = lookUp(facilityTable(), &CatalogueRow::number, static_cast<int>(seedOf(crop)));
    needThat(seed && seed->key == lookUp(foodTable(), &CatalogueRow::name, crop)->key + "Seed", facilitiesFile, crop,
             "the farm's \"products\" must stand in the order of their seeds' numbers in food_production.json");
  }
});

template <class Row>
std::vector<Row> readOffers(const char* member) {
  auto rows = readTable<Row>(offersFile, member);
  needUnique(rows, &Row::name, offersFile);
  // The number is not read from the file; each row takes the one its name has in the facility
  // table.
  for (Row& row : rows) row.number = static_cast<FacilityNo>(kindNamed(row.name, offersFile).number);
  return rows;
}

}  // namespace

// Every number not named here counts as a kitchen, so a new facility that grows something needs a
// line of its own.
FacilityWork FacilityMaster::work() const {
  using enum FacilityNo;
  if (number == Workbench) return FacilityWork::Research;
  if (number == Farm) return FacilityWork::Field;
  if (number == StyrinTree || number == DouvTree) return FacilityWork::Tree;
  return number == Cocoppi_Barn || number == Mogyu_Barn ? FacilityWork::Barn : FacilityWork::Kitchen;
}

const std::vector<FoodMasterDataModel>& foodMasters() {
  return masterTable([] {
    auto rows = readTable<FoodMasterDataModel>(foodsFile, "foods");
    needUnique(rows, &FoodMasterDataModel::foodName, foodsFile);
    std::ranges::for_each(rows, checkFood);
    // checkFood() refuses names that food_production.json does not know; this refuses the
    // opposite, a food there without a row here.
    for (const CatalogueRow& food : foodTable()) needRow(rows, &FoodMasterDataModel::foodName, food.name, foodsFile);
    return rows;
  });
}

const std::vector<FacilityMaster>& facilityMasters() {
  return masterTable([] {
    auto rows = readTable<FacilityMaster>(facilitiesFile, "facilities");
    needUnique(rows, &FacilityMaster::name, facilitiesFile);
    checkNumbers(rows);
    std::ranges::for_each(rows, complete);
    // The dishes count too, since complete() has added them to the products by now. foodMasters()
    // could not check this itself, as the facilities are built from it.
    for (const FoodMasterDataModel& food : foodMasters()) {
      const auto yields = [&](const FacilityMaster& row) {
        return std::ranges::count(row.productItems, food.foodName) > 0;
      };
      needThat(std::ranges::any_of(rows, yields), foodsFile, food.foodName,
               "nothing in facilities.json grows or cooks it");
    }
    return rows;
  });
}

const std::vector<FoodResearchRow>& foodResearchTable() {
  return masterTable([] {
    auto rows = readOffers<FoodResearchRow>("research");
    for (const FoodResearchRow& row : rows) {
      if (row.automates.empty()) continue;
      kindNamed(row.automates, offersFile);
      // What is automated needs research of its own in this table, and the automation must not
      // cost less, since researchOffers() sorts open offers by price. With the facility at 50, an
      // automation at 40 is refused.
      const FoodResearchRow& facility = needRow(rows, &FoodResearchRow::name, row.automates, offersFile);
      needThat(row.needResearchPoint >= facility.needResearchPoint, offersFile, row.name,
               "costs less than what it automates, and the cheapest research is offered first");
    }
    return rows;
  });
}

const std::vector<FoodMarketRow>& foodMarketTable() {
  return masterTable([] { return readOffers<FoodMarketRow>("market"); });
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

// The first facility that yields the food is taken. A kitchen's third dish needs level 3, a barn's
// second product needs level 4, and everything else level 1.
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
  // An empty name throws as well, so callers ask only for a planted field or a known crop.
  if (found == crops.end()) throw std::out_of_range("植えられている作物の情報が取得できませんでした。");
  // The place in the farm's list, counted from 0, is added to 26: the third crop gives 28.
  return static_cast<FacilityNo>(static_cast<int>(FacilityNo::NininjiSeed) + (found - crops.begin()));
}

}  // namespace mirewell
