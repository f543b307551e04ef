/*
 * Describes the food production area: fixed tables of facilities, foods and land sections on one
 * side, the player's progress on the other. The tables are read from one JSON file and checked,
 * and the record is walked by the `fields` functions. After a load, `afterLoad` completes the
 * record's lists from the tables, and then opens the sections whose obstacles are all gone. That
 * order matters, because the opening looks up entries and counts on finding them.
 */
#include "records/food_production_data.h"

#include <ranges>
#include <utility>

#include "records/mending.h"

namespace mirewell {
namespace {

constexpr const char* tableFile = "food/food_production.json";
// The key of a row that stands among the foods but is no food in stock. Its amount is kept in
// `totalResearchPoint`.
constexpr const char* researchPoint = "researchPoint";
constexpr int mostVitality = 1'000'000;

}  // namespace

void fields(Fields& f, ObstacleRow& row) {
  f("id", row.id);
  f("kind", row.kind);
  needOneOf({"木", "岩"}, row.kind, "kind");
}

void fields(Fields& f, SectionRow& row) {
  f("number", row.number);
  f("forest", row.forest);
  f("x", row.x);
  f("y", row.y);
  f("obstacles", row.obstacles);
}

const std::vector<CatalogueRow>& facilityTable() {
  return masterTable([] { return readCatalogue<CatalogueRow>(tableFile, "facilities"); });
}

const std::vector<CatalogueRow>& foodTable() {
  return masterTable([] { return readCatalogue<CatalogueRow>(tableFile, "foods"); });
}

// An unknown name gives an empty string. A food with the key "rice" would give "food_rice", while
// research points have an icon of their own.
std::string foodPicture(const std::string& name) {
  const CatalogueRow* food = lookUp(foodTable(), &CatalogueRow::name, name);
  if (!food) return "";
  return food->key == researchPoint ? "icon_researchPoint" : "food_" + food->key;
}

namespace {

// Puts the obstacles of all sections into one list, in the order of the sections, because the
// record keeps them without saying which section they are in.
std::vector<ObstacleRow> obstaclesOf(const std::vector<SectionRow>& sections) {
  std::vector<ObstacleRow> all;
  for (const SectionRow& section : sections) std::ranges::copy(section.obstacles, std::back_inserter(all));
  return all;
}

}  // namespace

const std::vector<SectionRow>& sectionTable() {
  return masterTable([] {
    auto rows = readTable<SectionRow>(tableFile, "sections");
    needUnique(rows, &SectionRow::number, tableFile);
    // Ids must differ across all sections, not just within one. The record knows an obstacle by
    // its id alone, so with a shared id, breaking one would clear the other too.
    needUnique(obstaclesOf(rows), &ObstacleRow::id, tableFile);
    return rows;
  });
}

void fields(Fields& f, FP_SectionDataModel& m) {
  f("sectionNo", m.sectionNo, "sectionNo");
  f("facilityName", m.facilityName, "facilityName");
  f("facilityLevel", within(m.facilityLevel, 0, 6), "facilityLevel");
  f("isSectionUnlocked", m.isSectionUnlocked, "isSectionUnlocked");
  // A section has two production slots, each with an item, its seconds and a harvest flag. The
  // fields of the second carry "2nd".
  f("productionItemName", m.productionItemName, "productionItemName");
  f("progressSecond1st", counted(m.progressSecond1st), "progressSecond1st");
  f("productionItemName2nd", m.productionItemName2nd, "productionItemName2nd");
  f("progressSecond2nd", counted(m.progressSecond2nd), "progressSecond2nd");
  f("isHarvestable", m.isHarvestable, "isHarvestable");
  f("isHarvestable2nd", m.isHarvestable2nd, "isHarvestable2nd");
  f("isPlanted", m.isPlanted, "isPlanted");
  f("usedResearchPointToUpgrade", counted(m.usedResearchPointToUpgrade), "usedResearchPointToUpgrade");
  f("usedVitalityToConstruct", within(m.usedVitalityToConstruct, 0, mostVitality), "usedVitalityToConstruct");
}

void fields(Fields& f, FP_FoodDataModel& m) {
  f("foodName", m.foodName, "foodName");
  f("foodValue", counted(m.foodValue), "foodValue");
}

void fields(Fields& f, BreakObjectDataModel& m) {
  f("breakObjectID", m.breakObjectID, "breakObjectID");
  f("isBroken", m.isBroken, "isBroken");
}

void fields(Fields& f, FP_FacilityDataModel& m) {
  f("facilityNo", m.facilityNo, "facilityNo");
  f("facilityName", m.facilityName, "facilityName");
  f("isResearched", m.isResearched, "isResearched");
  f("isAutomation", m.isAutomation, "isAutomation");
  f("boughtMarketCount", counted(m.boughtMarketCount), "boughtMarketCount");
  f("constructedCount", counted(m.constructedCount), "constructedCount");
}

void fields(Fields& f, FP_SeatedCharacterNameModel& m) {
  f("seatedCharacterName", m.seatedCharacterName, "seatedCharacterName");
  f("orderNumber", counted(m.orderNumber), "orderNumber");
}

void fields(Fields& f, FP_AutoCookingDataModel& m) {
  f("cookName", m.cookName);
  f("priorityNumber", counted(m.priorityNumber));
}

void fields(Fields& f, FoodProductionData& data) {
  f("foodProductionSectionDataModels", data.foodProductionSectionDataModels, "foodProductionSectionDataModel_List");
  f("foodDataModels", data.foodDataModels, "foodDataModel_List");
  f("breakObjectDataModels", data.breakObjectDataModels, "breakObjectDataModel_List");
  f("facilityDataModels", data.facilityDataModels, "facilityDataModel_List");
  f("seatedCharacterNameModels", data.seatedCharacterNameModels, "seatedCharacterNameModels");
  f("autoCookingDataModels", data.autoCookingDataModels);
  f("maxVitality", within(data.maxVitality, 1, mostVitality), "maxVitality");
  f("currentVitality", counted(data.currentVitality), "currentVitality");
  f("totalResearchPoint", counted(data.totalResearchPoint), "totalResearchPoint");
  // The seconds towards the next step, below a full minute here and below 15 minutes (900 seconds)
  // in the line after.
  f("progressSecondsVitality", within(data.progressSecondsVitality, 0, 59), "progressSecondsVitality");
  f("progressSecondsSatietyReduction", within(data.progressSecondsSatietyReduction, 0, 899),
    "progressSecondsSatietyReduction");
  f("isAutoFoodSelectActive", data.isAutoFoodSelectActive, "isAutoFoodSelectActive");
  f("isFoodTabPreferenceActive", data.isFoodTabPreferenceActive, "isFoodTabPreferenceActive");
}

// This and the lookups below give a pointer into the record's own list, which holds only until
// entries are added or removed.
FP_SectionDataModel* FoodProductionData::GetFoodProductionSectionData(int sectionNo) {
  return lookUp(foodProductionSectionDataModels, &FP_SectionDataModel::sectionNo, sectionNo);
}
FP_FoodDataModel* FoodProductionData::GetFoodData(const std::string& foodName) {
  return lookUp(foodDataModels, &FP_FoodDataModel::foodName, foodName);
}
BreakObjectDataModel* FoodProductionData::GetBreakObjectData(int breakObjectID) {
  return lookUp(breakObjectDataModels, &BreakObjectDataModel::breakObjectID, breakObjectID);
}
FP_FacilityDataModel* FoodProductionData::GetFacilityData(int facilityNo) {
  return lookUp(facilityDataModels, &FP_FacilityDataModel::facilityNo, facilityNo);
}
FP_FacilityDataModel* FoodProductionData::GetFacilityDataWithName(const std::string& facilityName) {
  return lookUp(facilityDataModels, &FP_FacilityDataModel::facilityName, facilityName);
}

// Needs complete lists of sections and obstacles, since what the lookups give is used without a
// test for null. It only ever opens: a section that is already unlocked stays so, even with an
// obstacle standing.
void FoodProductionData::CheckAndUnlockAllSections() {
  const auto broken = [this](const ObstacleRow& obstacle) { return GetBreakObjectData(obstacle.id)->isBroken; };
  for (const SectionRow& row : sectionTable()) {
    // A section without obstacles passes as well, as `all_of` is true for an empty list. With
    // three obstacles, two broken ones are not enough.
    if (std::ranges::all_of(row.obstacles, broken)) GetFoodProductionSectionData(row.number)->isSectionUnlocked = true;
  }
}

// Clears facility, production and progress, but the land stays the player's: number and unlocked
// state are carried over into the blank section before it replaces this one.
void FP_SectionDataModel::makeEmpty() {
  FP_SectionDataModel empty;
  empty.sectionNo = sectionNo;
  empty.isSectionUnlocked = isSectionUnlocked;
  *this = empty;
}

// --- what a new game has ---------------------------------------------------------------------------------------------

namespace {

// Sets only the number. Whether the section is open is settled later by
// `CheckAndUnlockAllSections`.
FP_SectionDataModel newSection(const SectionRow& row) {
  FP_SectionDataModel section;
  section.sectionNo = row.number;
  return section;
}

FP_FoodDataModel newFood(const CatalogueRow& row) { return {row.name}; }

BreakObjectDataModel newObstacle(const ObstacleRow& row) { return {row.id}; }

FP_FacilityDataModel newFacility(const CatalogueRow& row) { return {row.number, row.name}; }

}  // namespace

void afterLoad(FoodProductionData& data) {
  using Facility = FP_FacilityDataModel;
  // Compares the unlocked state first and the facility's level second, so an unlocked section at
  // level 0 ranks above a locked one at level 3.
  completeFrom(
      sectionTable(), data.foodProductionSectionDataModels, newSection, &FP_SectionDataModel::sectionNo,
      [](const FP_SectionDataModel& section) { return std::pair(section.isSectionUnlocked, section.facilityLevel); });
  // Leaves research points out, so that they get no stock entry beside their own total.
  const auto stocked = [](const CatalogueRow& food) { return food.key != researchPoint; };
  completeFrom(foodTable() | std::views::filter(stocked), data.foodDataModels, newFood, &FP_FoodDataModel::foodName,
               &FP_FoodDataModel::foodValue);
  completeFrom(obstaclesOf(sectionTable()), data.breakObjectDataModels, newObstacle,
               &BreakObjectDataModel::breakObjectID, &BreakObjectDataModel::isBroken);
  // Must come before the completion below, which matches entries by `facilityNo`. Here the
  // facility's name is what ties an entry to its row.
  numberByName(facilityTable(), data.facilityDataModels, &Facility::facilityNo, &Facility::facilityName);
  // A researched facility ranks above one that is not, whatever was bought; the market count
  // decides only between equals.
  completeFrom(
      facilityTable(), data.facilityDataModels, newFacility, &Facility::facilityNo,
      [](const Facility& facility) { return std::pair(facility.isResearched, facility.boughtMarketCount); },
      &Facility::facilityName);
  // Safe to call only now that sections and obstacles are complete. It also opens sections for a
  // record whose obstacles were broken but whose flag was not set.
  data.CheckAndUnlockAllSections();
  for (FP_SectionDataModel& section : data.foodProductionSectionDataModels) {
    // A facility that stands has at least level 1: a stored 0 becomes 1, while 4 stays 4. Sections
    // without a facility keep their level.
    if (!section.facilityName.empty()) section.facilityLevel = std::max(1, section.facilityLevel);
  }
}

}  // namespace mirewell
