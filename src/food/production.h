// What facilities yield, and what time does to the fields, to vitality and to everyone's stomach.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "food/food_tables.h"

namespace mirewell {

struct FoodAmount {
  std::string name;
  int64_t amount = 0;
  bool operator==(const FoodAmount&) const = default;
};
using FoodAmounts = std::vector<FoodAmount>;

// Of one harvest, or of a workbench's second. Only a barn has a second product.
struct FacilityYield {
  int first = 0, second = 0;
};
FacilityYield yieldOf(const FacilityMaster& facility, int level);
// The same with the products' names. A field yields `crop`.
FoodAmounts oneHarvest(const FP_SectionDataModel& section, const std::string& crop);

enum class FoodTime {
  Passing,  // while the player plays or is away
  Bought,   // only the facilities work: nobody rests, and nobody gets hungry
};
// Gives what went straight to the stock, each food once. Nothing moves before food production is open.
FoodAmounts advanceFood(int64_t seconds, FoodTime time = FoodTime::Passing);
bool anythingProduces();   // on whatever stands there, ripe or not
bool anythingWouldGain();  // by more time: what is ripe only waits for its harvest

// Takes what is ready into the stock, and the section starts anew.
FoodAmounts harvest(FP_SectionDataModel& section);
int growthStage(const FP_SectionDataModel& field);  // 1 young, 2 half grown, 3 ripe

constexpr int secondsAVitalityPoint = 60;

// Both know research points too.
int64_t stockOf(const std::string& food);
void addToStock(const FoodAmounts& foods);
// False, and a line in the log, when the player owns less: a screen has offered what it should not.
bool checkStock(const std::string& food, int64_t needed);

}  // namespace mirewell
