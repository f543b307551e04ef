/*
 * Works out how many portions of a dish can be cooked, cooks them, and keeps the list for
 * automatic cooking. `cook` checks everything first, then pays through the purse, and only then
 * changes stock and vitality.
 */
#include "food/cooking.h"

#include "economy/purse.h"
#include "engine/log.h"
#include "food/land.h"
#include "food/production.h"

namespace mirewell {

const CookMasterDataModel& recipeOf(const std::string& dish) {
  const FoodSource source = sourceOf(dish);
  // Levels count from 1, so a dish of level 3 is `recipes[2]`. A level beyond the recipes throws.
  return source.facility.recipes.at(static_cast<size_t>(source.level - 1));
}

bool kitchenKnows(const std::string& dish) {
  const FoodSource source = sourceOf(dish);
  return levelOf(source.facility.number) >= source.level;
}

int64_t portionsInStock(const CookMasterDataModel& recipe) {
  // The scarcest ingredient decides: 7 in stock at 2 a portion and 10 at 5 give 3 and 2, hence 2.
  // The cap also holds for a recipe without ingredients.
  int64_t portions = mostPortionsAtOnce;
  for (const auto& [name, count] : recipe.consumeFoods) portions = std::min(portions, stockOf(name) / count);
  return portions;
}

int64_t cookablePortions(const CookMasterDataModel& recipe) {
  return std::min<int64_t>(portionsInStock(recipe), foodData().currentVitality / recipe.consumeVitalityValue);
}

Task<bool> cook(const CookMasterDataModel& recipe, int64_t portions) {
  if (portions < 1 || portions > mostPortionsAtOnce) co_return false;
  // Reads stock, vitality and kitchen anew at each call, so the bill can be tested again after a
  // wait.
  const auto possible = [&] { return portions <= cookablePortions(recipe) && kitchenKnows(recipe.cookFoodName); };
  Bill bill{.price = {}, .label = "Cooking", .stillOffered = possible};
  FoodAmounts change{{recipe.cookFoodName, portions}};
  for (const auto& [name, count] : recipe.consumeFoods) {
    if (!checkStock(name, count * portions)) co_return false;
    // Research points are paid through the bill, so they must stay out of `change` or they would
    // be taken twice.
    if (name == researchPointName) {
      bill.price.push_back({Currency::ResearchPoint, count * portions});
    } else {
      change.push_back({name, -count * portions});
    }
  }
  if (co_await purse().spend(bill) != Paid) co_return false;
  addToStock(change);
  foodData().currentVitality -= static_cast<int>(recipe.consumeVitalityValue * portions);
  saveSoon();
  co_return true;
}

bool onAutoCookingList(const std::string& dish) {
  return lookUp(foodData().autoCookingDataModels, &FP_AutoCookingDataModel::cookName, dish);
}

bool addToAutoCookingList(const std::string& dish) {
  auto& list = foodData().autoCookingDataModels;
  // Comes before the test for a full list, so a dish already listed gives true even when all
  // places are taken.
  if (onAutoCookingList(dish)) {
    log(LogLevel::Warning, dish + " はすでに選択されています。");
    return true;
  }
  if (list.size() >= mostAutoCookingDishes) return false;
  list.push_back({dish, static_cast<int>(list.size()) + 1});
  logInfo(dish + " を自動調理に追加しました。");
  saveSoon();
  return true;
}

void clearAutoCookingList() {
  foodData().autoCookingDataModels.clear();
  saveSoon();
}

}  // namespace mirewell
