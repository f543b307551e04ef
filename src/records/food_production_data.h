// The food production record: the land of the three forests with what stands on it, the stock of foods, what has been
// researched and bought, and the vitality that all the work costs.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/catalogue.h"
#include "records/save_record.h"

namespace mirewell {

// --- the tables ------------------------------------------------------------------------------------------------------

// Whatever can be researched or bought: buildings, automations, vitality, seeds and chairs.
const std::vector<CatalogueRow>& facilityTable();
// Ingredients, dishes and, last, the research points that a recipe may ask for.
const std::vector<CatalogueRow>& foodTable();
std::string foodPicture(const std::string& name);  // empty for a name that is no food's

struct ObstacleRow {
  int id = 0;
  std::string kind;  // 木, 岩
};
struct SectionRow {
  int number = 0;
  int forest = 1;
  float x = 0, y = 0;                  // its middle, in shares of the forest's map
  std::vector<ObstacleRow> obstacles;  // to be cleared before anything can be built there
};
const std::vector<SectionRow>& sectionTable();

// --- the record ------------------------------------------------------------------------------------------------------

struct FP_SectionDataModel {
  int sectionNo = 0;
  std::string facilityName;  // empty: nothing stands there
  int facilityLevel = 0;
  bool isSectionUnlocked = false;
  std::string productionItemName;
  int progressSecond1st = 0;
  std::string productionItemName2nd;
  int progressSecond2nd = 0;
  bool isHarvestable = false, isHarvestable2nd = false;
  bool isPlanted = false;
  int usedResearchPointToUpgrade = 0, usedVitalityToConstruct = 0;  // given back by a reset

  void makeEmpty();  // the land stays as open as it is
};

struct FP_FoodDataModel {
  std::string foodName;
  int64_t foodValue = 0;

  void AddFood(int64_t addValue) { foodValue += addValue; }
};

struct BreakObjectDataModel {
  int breakObjectID = 0;
  bool isBroken = false;
};

struct FP_FacilityDataModel {
  int facilityNo = 0;
  std::string facilityName;
  bool isResearched = false, isAutomation = false;
  int boughtMarketCount = 0, constructedCount = 0;
};

struct FP_SeatedCharacterNameModel {
  std::string seatedCharacterName;
  int orderNumber = 0;
};

struct FP_AutoCookingDataModel {
  std::string cookName;
  int priorityNumber = 0;
};

struct FoodProductionData {
  std::vector<FP_SectionDataModel> foodProductionSectionDataModels;
  std::vector<FP_FoodDataModel> foodDataModels;
  std::vector<BreakObjectDataModel> breakObjectDataModels;
  std::vector<FP_FacilityDataModel> facilityDataModels;
  std::vector<FP_SeatedCharacterNameModel> seatedCharacterNameModels;
  std::vector<FP_AutoCookingDataModel> autoCookingDataModels;
  int maxVitality = 100, currentVitality = 100;
  int64_t totalResearchPoint = 0;
  int progressSecondsVitality = 0, progressSecondsSatietyReduction = 0;
  bool isAutoFoodSelectActive = false, isFoodTabPreferenceActive = false;

  // None for a number or name that is not in the record.
  FP_SectionDataModel* GetFoodProductionSectionData(int sectionNo);
  FP_FoodDataModel* GetFoodData(const std::string& foodName);
  BreakObjectDataModel* GetBreakObjectData(int breakObjectID);
  FP_FacilityDataModel* GetFacilityData(int facilityNo);
  FP_FacilityDataModel* GetFacilityDataWithName(const std::string& facilityName);

  void CheckAndUnlockAllSections();  // opens those whose obstacles are all gone
};
void fields(Fields& f, FoodProductionData& data);
void afterLoad(FoodProductionData& data);  // completes the land, the foods and the facilities
SAVE_RECORD(FoodProductionData, 19, "FoodKey", "FoodSavePath");

}  // namespace mirewell
