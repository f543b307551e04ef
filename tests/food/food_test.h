// A game in which food production is open, and short ways to what a test needs of it.
#pragma once

#include "economy/purse.h"
#include "food/land.h"
#include "food/production.h"
#include "game_test.h"
#include "records/character_data.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {

class FoodTest : public GameTest {
 protected:
  void SetUp() override {
    start();
    saved<DungeonAttackData>().highest_Reached_Floor = 500;
  }

  // On the first free section, for nothing.
  static FP_SectionDataModel& build(FacilityNo kind, int level = 1, const std::string& crop = "") {
    auto& section = *lookUp(foodData().foodProductionSectionDataModels, &FP_SectionDataModel::facilityName, "");
    section.isSectionUnlocked = kindData(kind).isResearched = true;
    ++kindData(kind).boughtMarketCount;
    foodData().currentVitality += facilityMaster(kind).consumeVitalityValue;
    EXPECT_TRUE(construct(section, kind));
    section.facilityLevel = level;
    if (crop.empty()) return section;
    ++kindData(seedOf(crop)).boughtMarketCount;
    EXPECT_TRUE(plant(section, crop));
    return section;
  }

  static CharacterModel& character(size_t i) { return saved<CharacterData>().CharacterDatas[i]; }
  static int secondsOf(const std::string& food) { return foodMaster(food)->needProductionSeconds; }
  static bool done(Task<bool> rule) { return rule.done() && rule.take(); }
};

}  // namespace mirewell
