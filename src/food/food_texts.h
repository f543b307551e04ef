// The words of food production: durations, amounts, what a level brings, and the way to an ingredient.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "food/food_tables.h"

namespace mirewell {

std::string productionTimeText(int seconds, FacilityWork work);  // a field says 2時間, the others 2時間0分
std::string timeToFullVitalityText();

std::string vitalityText(int64_t vitality);
std::string vitalityCostText(int64_t vitality);
std::string neededText(int64_t count);
std::string nutritionText(float nutrition);

std::string nameAndLevel(const FacilityMaster& facility, int level);
std::string nextLevelText(const FacilityMaster& facility, int level);
std::string reachedLevelText(const FacilityMaster& facility, int level);
std::string resetText(const FP_SectionDataModel& section);  // what is lost, and what comes back

// How the player comes by a food, and how far along that way the player is.
struct WayToFood {
  struct Step {
    std::string text;
    bool done = false;
  };
  std::string where;
  std::vector<Step> steps;

  bool needsResearch() const { return !steps[0].done; }
  bool needsMarket() const { return steps[0].done && !steps[1].done; }
};
WayToFood wayTo(const std::string& food);

}  // namespace mirewell
