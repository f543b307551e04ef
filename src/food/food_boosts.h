// What rainbow crystals buy in food production: time, harvests, vitality and empty stomachs. Each is saved with its
// price.
#pragma once

#include <optional>

#include "economy/currency.h"
#include "food/production.h"

namespace mirewell {

enum class BoostSize { Once, TenTimes };
constexpr Amount boostPrice(BoostSize size) { return {Currency::RainbowCrystal, size == BoostSize::Once ? 100 : 1000}; }

int instantProductionHours(BoostSize size);
Task<std::optional<FoodAmounts>> buyInstantProduction(BoostSize size);  // none when it was not paid

int instantHarvestHours(BoostSize size);
// What a day, or eleven, of harvests like this one come to. The section itself is not touched.
FoodAmounts instantHarvest(FoodAmounts oneHarvest, BoostSize size);
Task<bool> buyInstantHarvest(FoodAmounts oneHarvest, BoostSize size);

int vitalityAfterRefill(BoostSize size);  // may lie above the maximum
Task<bool> buyVitality(BoostSize size);

bool anyoneHasEaten();
Task<bool> buySatietyReset();

}  // namespace mirewell
