// Working the land: clearing it, building on it, planting, upgrading and tearing down. Each rule tests what it needs
// when it is called, changes nothing when it says no, and saves when it says yes.
#pragma once

#include <optional>

#include "food/food_tables.h"

namespace mirewell {

// --- clearing --------------------------------------------------------------------------------------------------------

constexpr int researchPointsAnObstacle = 200;
inline bool isTree(const ObstacleRow& obstacle) { return obstacle.kind == "木"; }
inline int vitalityToClear(const ObstacleRow& obstacle) { return isTree(obstacle) ? 10 : 30; }
bool stands(const ObstacleRow& obstacle);
bool clearObstacle(const ObstacleRow& obstacle);  // the last one in front of a section opens it

// --- building --------------------------------------------------------------------------------------------------------

enum class Buildable { Yes, NotResearched, AtLimit, NotBought };
Buildable buildable(FacilityNo kind);
bool construct(FP_SectionDataModel& section, FacilityNo kind);

std::optional<int> upgradeCost(const FP_SectionDataModel& section);  // none at the highest level
Task<bool> upgradeFacility(FP_SectionDataModel& section);

// Gives back the vitality, the research points and the seed that went into it. What was not harvested is lost.
void resetFacility(FP_SectionDataModel& section);

int levelOf(FacilityNo kind);  // the highest that stands, or 0

// --- planting --------------------------------------------------------------------------------------------------------

int freeSeeds(const std::string& crop);
bool plant(FP_SectionDataModel& field, const std::string& crop);  // the one before is harvested if it is ripe

}  // namespace mirewell
