// The tuned tables of food production in data/food/: what grows how fast, what is cooked of it, and what it all costs.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "records/food_production_data.h"

namespace mirewell {

// The numbers of `facilityTable()` that rules ask for by name.
enum class FacilityNo {
  Workbench = 1,
  Farm,
  Barrel,
  StyrinTree,
  DouvTree,
  CookingStation,
  Cocoppi_Barn,
  Mogyu_Barn,
  Kiln,
  AlchemyPot,
  NininjiSeed = 26,  // the first of six, in the order of the farm's products
  chair = 32,
};
enum class FacilityWork { Research, Field, Tree, Barn, Kitchen };

constexpr int highestFacilityLevel = 6;
constexpr int barnLevelForMeat = 4;
inline const std::string researchPointName = "研究ポイント";  // stands among the foods as a product and an ingredient

struct FoodMasterDataModel {
  std::string foodName;
  int nutritionValue = 0;
  int satietyValue = 0;           // of a dish
  int needProductionSeconds = 0;  // of what is produced

  bool isDish() const { return satietyValue > 0; }
};

struct ConsumeFoodData {
  std::string foodName;
  int foodValue = 0;
};
struct CookMasterDataModel {
  std::string cookFoodName;
  int consumeVitalityValue = 0;
  std::vector<ConsumeFoodData> consumeFoods;
};

struct FacilityMaster {
  FacilityNo number{};
  std::string key, name, detailsText;
  int consumeVitalityValue = 0;                                            // to build it
  std::array<int, highestFacilityLevel - 1> needResearchPointToUpgrade{};  // from level 1, 2, ...
  std::vector<std::string> productItems;                                   // a kitchen's are its dishes
  std::vector<CookMasterDataModel> recipes;                                // one for each level of a kitchen

  FacilityWork work() const;
  bool startsByItself() const { return work() != FacilityWork::Field && work() != FacilityWork::Kitchen; }
  std::string picture(int level) const { return "facility_" + key + "_" + std::to_string(level); }
};

struct FoodResearchRow {
  FacilityNo number{};
  std::string name, picture, text;
  int needResearchPoint = 0;
  std::string automates;  // the facility whose produce goes straight to the stock from then on
  int vitality = 0;       // raises the maximum
};

struct FoodMarketRow {
  FacilityNo number{};
  std::string name, picture, text, itemType;
  int initialGoldValue = 0;
};

const std::vector<FoodMasterDataModel>& foodMasters();
const std::vector<FacilityMaster>& facilityMasters();
const std::vector<FoodResearchRow>& foodResearchTable();
const std::vector<FoodMarketRow>& foodMarketTable();

// None, and a line in the log, for a name that only a saved record knows.
const FoodMasterDataModel* foodMaster(const std::string& name);
const FacilityMaster& facilityMaster(FacilityNo number);
const FacilityMaster* facilityOn(const FP_SectionDataModel& section);  // none on an empty plot

struct FoodSource {
  const FacilityMaster& facility;
  int level;  // from which it yields the food
};
FoodSource sourceOf(const std::string& food);
FacilityNo seedOf(const std::string& crop);

// The player's side of these tables.
inline FoodProductionData& foodData() { return saved<FoodProductionData>(); }
inline FP_FacilityDataModel& kindData(FacilityNo number) {
  return *foodData().GetFacilityData(static_cast<int>(number));
}
inline FP_SectionDataModel& sectionData(int number) { return *foodData().GetFoodProductionSectionData(number); }

}  // namespace mirewell
