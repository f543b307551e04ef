// Cooking takes ingredients and vitality, and no time.
#pragma once

#include <cstdint>

#include "food/food_tables.h"

namespace mirewell {

constexpr int64_t mostPortionsAtOnce = 99'999;

const CookMasterDataModel& recipeOf(const std::string& dish);
bool kitchenKnows(const std::string& dish);  // its kitchen stands, and at the dish's level

int64_t portionsInStock(const CookMasterDataModel& recipe);  // by the ingredients alone
int64_t cookablePortions(const CookMasterDataModel& recipe);
Task<bool> cook(const CookMasterDataModel& recipe, int64_t portions);

// The dishes that the player has marked for automatic cooking. Nothing cooks by this list; it is only kept.
constexpr size_t mostAutoCookingDishes = 7;
bool onAutoCookingList(const std::string& dish);
bool addToAutoCookingList(const std::string& dish);  // false when the list is full
void clearAutoCookingList();

}  // namespace mirewell
