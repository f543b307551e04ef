/*
 * Lets the player choose a dish and a number of portions in a kitchen, cook them, and look up how
 * to get a missing ingredient. `open` must run before anything else here, since `recipe()` reads
 * the kitchen and dish level that it sets. Changes to dish or count end in `setCount`, which keeps
 * the count in range and announces the change. Cooking itself is left to `cook`.
 */
#include "food/cooking_panel.h"

#include "core/number_text.h"
#include "engine/animation.h"
#include "food/cooking.h"
#include "food/food_texts.h"
#include "food/production.h"

namespace mirewell {

void CookingPanel::open(const FP_SectionDataModel& kitchen) {
  kitchen_ = facilityOn(kitchen);
  kitchenLevel_ = kitchen.facilityLevel;
  const auto last = lastDishLevels_.find(kitchen_->number);
  // The level is remembered by kind of kitchen, not by plot, so it can be too high for this one: 5
  // remembered in a kitchen of level 3 becomes 3.
  dishLevel_ = last == lastDishLevels_.end() ? kitchenLevel_ : std::min(last->second, kitchenLevel_);
  cookCount = 1;
}

void CookingPanel::show() {
  const FoodMasterDataModel& dish = *foodMaster(recipe().cookFoodName);
  const int64_t vitality = recipe().consumeVitalityValue * cookCount;
  present(object(), {{"selectFoodImage", foodPicture(dish.foodName)},
                     {"selectFoodName_TMP", dish.foodName},
                     {"selectFoodNutritionalValue_TMP", numberText(dish.nutritionValue, Notation::Stock)},
                     {"selectFoodSatietyValue_TMP", dish.satietyValue},
                     {"selectFoodValue_TMP", numberText(stockOf(dish.foodName), Notation::Stock)},
                     {"button_PreviousDish", kitchenLevel_ > 1},
                     {"button_NextDish", kitchenLevel_ > 1},
                     {"cookCount_TMP", cookCount},
                     {"consumeVitalityValue_TMP", vitalityCostText(vitality)},
                     {"cookingVitalityOwned", "いまの体力 " + vitalityText(foodData().currentVitality)}});
  part<Text>(object(), "consumeVitalityValue_TMP").warn(vitality > foodData().currentVitality);
  // Stricter than the warning above, which looks at vitality alone: a lack of ingredients disables
  // the button too.
  part<Button>(object(), "button_RunCook").setPressable(cookCount <= cookablePortions(recipe()));
  ingredients_->fill(recipe().consumeFoods.size(),
                     [&](Object& slot, size_t i) { showIngredient(slot, recipe().consumeFoods[i]); });
}

void CookingPanel::showIngredient(Object& slot, const ConsumeFoodData& ingredient) const {
  // Needs grow with the chosen count: 3 a portion for 4 portions is 12. With 10 owned, the amount
  // is marked and the button for ways to get more appears.
  const int64_t needed = ingredient.foodValue * cookCount, owned = stockOf(ingredient.foodName);
  slot.standFor(ingredient.foodName);
  present(slot, {{"foodImage", foodPicture(ingredient.foodName)},
                 {"foodName_TMP", ingredient.foodName},
                 {"foodValue_TMP", neededText(needed)},
                 {"itemCount_TMP", "所持 " + numberText(owned)},
                 {"enoughFood", owned >= needed},
                 {"acquisitionMethodButton", owned < needed}});
  part<Text>(slot, "foodValue_TMP").warn(owned < needed);
}

void CookingPanel::turn(int by) {
  // Goes round in a circle. In a kitchen of level 4, one step back from dish 1 gives (0 + 4 - 1) %
  // 4 + 1 = 4, and one step on from dish 4 gives 1. Adding the level keeps the remainder from
  // going negative.
  dishLevel_ = (dishLevel_ - 1 + kitchenLevel_ + by) % kitchenLevel_ + 1;
  lastDishLevels_[kitchen_->number] = dishLevel_;
  SetCookCountToMax();
}

void CookingPanel::SetCookCountToMax() { setCount(cookablePortions(recipe())); }

void CookingPanel::setCount(int64_t count) {
  // The count never falls below 1, even if nothing can be cooked; `show` then disables the button
  // instead.
  const int64_t before = std::exchange(cookCount, std::clamp<int64_t>(count, 1, mostPortionsAtOnce));
  // The hint plays only when the count rises and vitality is the sole obstacle: with ingredients
  // for 20 and vitality for 8, going from 8 to 9 plays it. `SetCookCountToMax` can't set it off,
  // since it exceeds what is cookable only by raising 0 to 1, and the count before was at least 1.
  const bool onlyVitalityLacks = cookCount <= portionsInStock(recipe()) && cookCount > cookablePortions(recipe());
  if (cookCount > before && onlyVitalityLacks) part<Animator>(object(), "lackVitalityFadeOutImage").restart("foodHint");
  foodChanged();
}

Task<> CookingPanel::ExecuteCooking() {
  if (!co_await cook(recipe(), cookCount)) co_return;
  part<Animator>(object(), "selectFoodImage").restart("foodHop");
  foodChanged("SE_Cook");
}

void CookingPanel::Button_OpenAcquisitionMethod() {
  acquisition_->InitializeAcquisitionMethodScreen(recipe().consumeFoods[ingredients_->tapped()].foodName);
}

void AcquisitionMethodScreenDirector::InitializeAcquisitionMethodScreen(const std::string& food) {
  const WayToFood way = wayTo(food);
  const FoodSource source = sourceOf(food);
  present(object(), {{"acquisitionTitle", food + "の入手方法"},
                     {"lackFoodImage", foodPicture(food)},
                     {"acquisitionMethodImage", source.facility.picture(source.level)},
                     {"productionFacilityInfo", way.where},
                     {"button_GotoResearch", way.needsResearch()},
                     {"button_GotoMarket", way.needsMarket()}});
  steps_->fill(way.steps.size(), [&](Object& row, size_t i) {
    present(row, {{"stepNumber", i + 1}, {"stepText", way.steps[i].text}, {"checkMark", way.steps[i].done}});
  });
  object().show();
}

void AcquisitionMethodScreenDirector::goTo(const char* tab) {
  // Both windows close before the tab changes, or they would stay open over it.
  object().hide();
  details_->hide();
  object().act(tab);
}

}  // namespace mirewell
