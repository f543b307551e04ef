// The food production record: all the land, foods and facilities are there, also after damage.
#include "records/food_production_data.h"

#include "game_test.h"
#include "record_test.h"

namespace mirewell {
namespace {

TEST(FoodRecord, KeepsEveryField) { expectEveryFieldSurvives<FoodProductionData>(); }

class Food : public GameTest {
 protected:
  void SetUp() override { start(); }
  FoodProductionData& food() { return saved<FoodProductionData>(); }
};

// The lookups return null for what is missing. Facilities are numbered 1 to 32 without a gap, and
// research points are looked up to prove that they have no row among the foods.
TEST_F(Food, IsCompleteInANewGame) {
  for (int number = 1; number <= 32; ++number) EXPECT_NE(food().GetFacilityData(number), nullptr) << number;
  EXPECT_EQ(food().GetFacilityDataWithName("畑")->facilityNo, 2);
  EXPECT_EQ(food().foodDataModels.size(), 36u);
  EXPECT_EQ(food().GetFoodData("研究ポイント"), nullptr) << "research points are no stock";
  EXPECT_EQ(food().currentVitality, 100);

  // There is room for every building that can be bought, and all of it has to be cleared first.
  EXPECT_EQ(food().foodProductionSectionDataModels.size(), 51u);
  for (const SectionRow& section : sectionTable()) {
    EXPECT_FALSE(food().GetFoodProductionSectionData(section.number)->isSectionUnlocked);
    for (const ObstacleRow& obstacle : section.obstacles)
      EXPECT_FALSE(food().GetBreakObjectData(obstacle.id)->isBroken);
  }
}

// Each list is damaged in its own way: a lesser double in front, a cut end, nothing left, a
// missing first row. Repair must fill the gaps and still keep progress, so 9 wins over the doubled
// 2 and section 1 stays unlocked.
TEST_F(Food, GetsBackWhatADamagedFileLacks) {
  FoodProductionData data = food();
  data.GetFoodData("トマット")->foodValue = 9;
  data.foodDataModels.insert(data.foodDataModels.begin(), {"トマット", 2});
  data.GetFoodProductionSectionData(1)->isSectionUnlocked = true;
  data.foodProductionSectionDataModels.resize(20);
  data.breakObjectDataModels.clear();
  data.facilityDataModels.erase(data.facilityDataModels.begin());
  afterLoad(data);

  EXPECT_EQ(data.GetFoodData("トマット")->foodValue, 9);
  EXPECT_EQ(data.foodDataModels.size(), 36u);
  EXPECT_TRUE(data.GetFoodProductionSectionData(1)->isSectionUnlocked);
  EXPECT_EQ(data.foodProductionSectionDataModels.size(), 51u);
  EXPECT_EQ(data.breakObjectDataModels.size(), food().breakObjectDataModels.size());
  EXPECT_NE(data.GetFacilityData(1), nullptr);
}

// Goes through a real save and restart, so the repair on loading does the work. The field cannot
// make research points and is emptied, with both its flags cleared; the workbench has an unknown
// product and gets research points instead. The one field standing is counted anew as 1, and the
// cooking and seating rows are dropped.
TEST_F(Food, GrowsOnlyWhatItsFacilitiesCanMake) {
  *food().GetFoodProductionSectionData(1) = {.sectionNo = 1,
                                             .facilityName = "畑",
                                             .productionItemName = "研究ポイント",
                                             .isHarvestable = true,
                                             .isPlanted = true};
  *food().GetFoodProductionSectionData(2) = {.sectionNo = 2, .facilityName = "作業台", .productionItemName = "x"};
  food().autoCookingDataModels = {{"トマット", 1}};
  food().seatedCharacterNameModels = {{"x", 0}};
  saveSoon();
  close();
  start();
  const FP_SectionDataModel& field = *food().GetFoodProductionSectionData(1);
  EXPECT_FALSE(field.isPlanted || field.isHarvestable || !field.productionItemName.empty());
  EXPECT_EQ(food().GetFoodProductionSectionData(2)->productionItemName, "研究ポイント");
  EXPECT_EQ(food().GetFacilityDataWithName("畑")->constructedCount, 1);
  EXPECT_TRUE(food().autoCookingDataModels.empty() && food().seatedCharacterNameModels.empty());
}

}  // namespace
}  // namespace mirewell
