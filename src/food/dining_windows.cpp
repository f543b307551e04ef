// The windows over the dining table: the menu, the health check and the convenience settings.
#include <cmath>

#include "core/number_text.h"
#include "economy/notice.h"
#include "engine/animation.h"
#include "engine/world.h"
#include "food/cooking.h"
#include "food/dining_screen.h"
#include "food/food_texts.h"

namespace mirewell {
namespace {

class DiningWindow : public FoodView {
 protected:
  DiningTable& table() const { return screen_->table; }

 private:
  Wired<FoodMainScreenDirector> screen_{this, "foodScreen"};
};

// --- the menu --------------------------------------------------------------------------------------------------------

class FoodMenuScreenManager : public DiningWindow {
 public:
  bool serve(const std::string& dish) {
    using enum DiningTable::Serving;
    const DiningTable::Serving serving = table().serve(dish);
    if (serving == Served) foodChanged("SE_SelectFood");
    if (serving == TooMuch) showNotice("これ以上は食べきれません。");
    if (serving == TooManyKinds) showNotice("一度に並べられる料理は7種類までです。");
    return serving == Served;
  }

  void DeselectFoodByIndex() {
    table().takeAway(table().dishes()[chosen_->tapped()].name);
    foodChanged();
  }
  void Button_CloseClearingSelected() {
    table().clearDishes();
    object().hide();
    foodChanged();
  }
  ACTIONS(DeselectFoodByIndex, Button_CloseClearingSelected)
  void refresh() override;

 private:
  Wired<Rows> entries_{this, "foodMenuContents"}, chosen_{this, "selectedFoodObjects"};
};
COMPONENT(FoodMenuScreenManager);

// A tap serves one; a finger that stays serves more and more quickly.
class FoodMenuContent : public Component {
 public:
  std::string dish;

  void awake() override {
    Button& button = *object().get<Button>();
    button.onPress([this] { hold_ = {.on = true}; });
    button.onRelease([this] { hold_.on = false; });
    button.onLeave([this] { hold_.on = false; });
    button.onDrag([this](Vec at) {
      if (!hold_.from) hold_.from = at;
      const Vec way = at - *hold_.from;
      hold_.on &= std::hypot(way.x, way.y) <= maxAllowedMovement;
    });
    button.onTap([this] {
      if (!std::exchange(hold_, {}).served) menu_->serve(dish);
    });
  }

  void update() override {
    if (!hold_.on || (hold_.wait -= world().clock.gameStep()) > 0) return;
    hold_.time += world().clock.gameStep();  // one step for each round, however long that has waited
    hold_.wait = hold_.time >= 0.4 ? 0.005 : hold_.time >= 0.2 ? 0.01 : hold_.time >= 0.1 ? 0.03 : initialHoldTime;
    if (hold_.time < initialHoldTime) return;
    hold_.served = true;
    hold_.on = menu_->serve(dish);
  }

 private:
  static constexpr double initialHoldTime = 0.05, maxAllowedMovement = 150;
  struct Hold {
    bool on = false, served = false;
    double time = 0, wait = initialHoldTime;
    std::optional<Vec> from = {};
  };

  Wired<FoodMenuScreenManager> menu_{this, "foodMenuScreenCanvas"};
  Hold hold_;
};
COMPONENT(FoodMenuContent);

void FoodMenuScreenManager::refresh() {
  const auto dishes = ownedDishes();
  entries_->fill(dishes.size(), [&](Object& entry, size_t i) {
    const int64_t count = table().countOf(dishes[i]->foodName);
    entry.get<FoodMenuContent>()->dish = dishes[i]->foodName;
    showDishEntry(entry, *dishes[i]);
    present(entry, {{"selectedCountBG", count > 0}, {"selectedCount_TMP", count}});
  });
  showDishPictures(*chosen_, table().dishes());
  const bool laid = !table().dishes().empty();
  present(object(), {{"notingFood_TMPObject", dishes.empty()},
                     {"menuSatiety", std::to_string(table().satiety()) + " / " + std::to_string(table().hunger())},
                     {"button_CloseFoodMenuScreen", !laid},
                     {"button_DecideSelectFood", laid},
                     {"button_CloseFoodMenuScreenSelectClearing", laid}});
  part<Gauge>(object(), "menuGauge").set(static_cast<double>(table().satiety()) / std::max(1, table().hunger()));
}

// --- the health check ------------------------------------------------------------------------------------------------

class HealthCheckScreenDirector : public DiningWindow {
 public:
  void Button_NextChara() { turnTo(orderNumber_ + 1); }
  void Button_BeforeChara() { turnTo(orderNumber_ + table().diners().size() - 1); }
  ACTIONS(Button_NextChara, Button_BeforeChara)
  void onEnable() override { turnTo(0); }

  void refresh() override {
    const std::vector<Helping> helpings = table().preview();
    if (helpings.empty()) return;
    orderNumber_ %= helpings.size();
    const Helping& helping = helpings[orderNumber_];
    showDinerFace(object(), helping.diner, helping.before.satiety >= contentSatiety);
    showMealChange(object(), helping);
    showDishPictures(*dishes_, table().dishes());
    present(object(), {{"orderNumber_TMP", orderNumber_ + 1},
                       {"getNutritionValue_TMP", nutritionText(helping.nutrition)},
                       {"beforeNutritionToNextLevel_TMP", missingText(helping.before)},
                       {"afterNutritionToNextLevel_TMP", missingText(helping.after)},
                       {"totalNutritionValue_TMP", numberText(table().nutrition())},
                       {"totalSatietyLevel_TMP", table().satiety()},
                       {"button_BeforeChara", helpings.size() > 1},
                       {"button_AfterChara", helpings.size() > 1}});
  }

 private:
  static std::string missingText(const Nourishment& state) {
    if (state.level >= highestFoodLevel) return "食事Lv.は最大です";
    return "LvUPまで栄養値" + nutritionText(static_cast<float>(state.missing()));
  }
  void turnTo(size_t diner) {
    orderNumber_ = diner;
    refresh();
  }

  Wired<Rows> dishes_{this, "SelectedFoodImageList"};
  size_t orderNumber_ = 0;
};
COMPONENT(HealthCheckScreenDirector);

// --- the convenience settings ----------------------------------------------------------------------------------------

class ConvenienceSettingScreenDirector : public DiningWindow {
 public:
  void Button_SaveSeatedCharacterName() {
    table().rememberSeating();
    part<Animator>(object(), "savedSeatedCharacterNameImage").restart("foodSavedHint");
    refresh();
  }
  void SwitchChanged() {
    foodData().isAutoFoodSelectActive = autoSelect_->on();
    foodData().isFoodTabPreferenceActive = tabFirst_->on();
    saveSoon();
  }
  ACTIONS(Button_SaveSeatedCharacterName, SwitchChanged)

  void refresh() override {
    const size_t remembered = foodData().seatedCharacterNameModels.size();
    present(object(),
            {{"rememberedSeats", remembered ? std::to_string(remembered) + "人を保存しています" : "保存していません"}});
    autoSelect_->set(foodData().isAutoFoodSelectActive);
    tabFirst_->set(foodData().isFoodTabPreferenceActive);
  }

 private:
  Wired<Toggle> autoSelect_{this, "toggle_AutoFoodSelect"}, tabFirst_{this, "toggle_FoodTabPreference"};
};
COMPONENT(ConvenienceSettingScreenDirector);

class AutoCookingFoodSelectScreenDirector : public FoodView {
 public:
  void OnClickFoodMenuContent() {
    const std::string& dish = dishes_[entries_->tapped()]->foodName;
    if (!addToAutoCookingList(dish)) showNotice("自動調理に設定できる料理は最大7種類です。");
    refresh();
  }
  void Button_CloseCancelSelection() {
    clearAutoCookingList();
    object().hide();
  }
  ACTIONS(OnClickFoodMenuContent, Button_CloseCancelSelection)

  void refresh() override {
    dishes_ = ownedDishes();
    std::erase_if(dishes_, [](const FoodMasterDataModel* dish) { return !kitchenKnows(dish->foodName); });
    entries_->fill(dishes_.size(), [&](Object& entry, size_t i) {
      showDishEntry(entry, *dishes_[i]);
      present(entry, {{"selectedCountBG", onAutoCookingList(dishes_[i]->foodName)}});
    });
    FoodAmounts listed;
    for (const auto& [name, priority] : foodData().autoCookingDataModels) listed.push_back({name, priority});
    std::ranges::sort(listed, {}, &FoodAmount::amount);
    showDishPictures(*listed_, listed);
    present(object(), {{"noAutoCookingFood", dishes_.empty()}});
  }

 private:
  Wired<Rows> entries_{this, "autoCookingFoodContents"}, listed_{this, "selectFoodList"};
  std::vector<const FoodMasterDataModel*> dishes_;
};
COMPONENT(AutoCookingFoodSelectScreenDirector);

}  // namespace
}  // namespace mirewell
