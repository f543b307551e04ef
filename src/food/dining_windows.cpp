// The windows over the dining table: the menu, the health check and the convenience settings.
#include "core/number_text.h"
#include "economy/notice.h"
#include "engine/animation.h"
#include "engine/world.h"
#include "food/cooking.h"
#include "food/dining_screen.h"
#include "food/food_texts.h"
#include "frame/receipt.h"

namespace mirewell {
namespace {

// The windows derived from this hold no table of their own: they change the one in the food screen
// by reference, so a dish served in the menu is at once part of the health check's preview.
class DiningWindow : public FoodView {
 protected:
  DiningTable& table() const { return screen_->table; }

 private:
  Wired<FoodMainScreenDirector> screen_{this, "foodScreen"};
};

// --- the menu --------------------------------------------------------------------------------------------------------

class FoodMenuScreenManager : public DiningWindow {
 public:
  // A tap serves one; a finger that stays serves more and more, until there is a reason to stop.
  void OnClickFoodMenuContent() {
    using enum DiningTable::Serving;
    const std::string& dish = listed_[entries_->tapped()]->foodName;
    int served = 0;
    // Starting with Served means that a call with no steps due serves nothing and reports no
    // refusal either.
    DiningTable::Serving last = Served;
    while (served < Button::steps() && (last = table().serve(dish)) == Served) ++served;
    // Any refusal cancels the button, but running out of stock gives no message. Both a message
    // and a change can follow from one call: with five steps due and room for three, three are
    // served and the fourth is refused as TooMuch.
    if (last != Served) entries_->row(entries_->tapped()).get<Button>()->cancelled();
    if (last == TooMuch) receipt_->show(foodPicture(dish), "これ以上は食べきれません");
    if (last == TooManyKinds) receipt_->show(foodPicture(dish), "並べられる料理は7種類までです");
    if (served > 0) foodChanged("SE_SelectFood");
  }
  void DeselectFoodByIndex() {
    // The index of the slot is used as the index into dishes(), so refresh has to hand the dishes
    // to the slots in the table's own order.
    table().takeAway(table().dishes()[chosen_->tapped()].name);
    foodChanged();
  }
  void Button_CloseClearingSelected() {
    table().clearDishes();
    object().hide();
    foodChanged();
  }
  ACTIONS(OnClickFoodMenuContent, DeselectFoodByIndex, Button_CloseClearingSelected)
  void refresh() override;

 private:
  Wired<Rows> entries_{this, "foodMenuContents"}, chosen_{this, "selectedFoodObjects"};
  Wired<Receipt> receipt_{this};
  // Runs parallel to the rows of entries_: a tapped row's number is looked up here. refresh
  // therefore renews both together, and neither may be sorted or filtered alone.
  std::vector<const FoodMasterDataModel*> listed_;
};
COMPONENT(FoodMenuScreenManager);

void FoodMenuScreenManager::refresh() {
  listed_ = ownedDishes();
  entries_->fill(listed_.size(), [&](Object& entry, size_t i) {
    const int64_t count = table().countOf(listed_[i]->foodName);
    showDishEntry(entry, *listed_[i]);
    present(entry, {{"selectedCountBG", count > 0}, {"selectedCount_TMP", count}});
  });
  showDishPictures(*chosen_, table().dishes());
  // With dishes on the table the plain close button gives way to two others, one to keep the
  // selection and one to clear it while closing.
  const bool laid = !table().dishes().empty();
  present(object(), {{"notingFood_TMPObject", listed_.empty()},
                     {"menuSatiety", std::to_string(table().satiety()) + " / " + std::to_string(table().hunger())},
                     {"button_CloseFoodMenuScreen", !laid},
                     {"button_DecideSelectFood", laid},
                     {"button_CloseFoodMenuScreenSelectClearing", laid}});
  // The lower bound of 1 avoids a division by zero when nobody sits at the table. With 45 satiety
  // served for a hunger of 60 the gauge stands at 0.75.
  part<Gauge>(object(), "menuGauge").set(static_cast<double>(table().satiety()) / std::max(1, table().hunger()));
}

// --- the health check ------------------------------------------------------------------------------------------------

class HealthCheckScreenDirector : public DiningWindow {
 public:
  void Button_NextChara() { turnTo(orderNumber_ + 1); }
  // Going back adds the number of diners less one, because orderNumber_ is unsigned and must not
  // drop below zero; refresh then takes the remainder. With three diners, 0 becomes 2, the last
  // one, and 1 becomes 3 and so 0.
  void Button_BeforeChara() { turnTo(orderNumber_ + table().diners().size() - 1); }
  ACTIONS(Button_NextChara, Button_BeforeChara)
  void onEnable() override { turnTo(0); }

  void refresh() override {
    // The meal is calculated anew at each refresh, so the figures follow the dishes and diners of
    // the moment. Nothing is written to the characters here.
    const std::vector<Helping> helpings = table().preview();
    // With nobody at the table there is no one to show, and the remainder below would divide by
    // zero.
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
  // The highest level needs its own text, because missing() returns 0 there and would read as if
  // the next level were about to come.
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
    // Both settings are written from their switches whichever of them changed, so one action
    // serves the two.
    foodData().isAutoFoodSelectActive = autoSelect_->on();
    foodData().isFoodTabPreferenceActive = tabFirst_->on();
    saveSoon();
  }
  ACTIONS(Button_SaveSeatedCharacterName, SwitchChanged)

  void refresh() override {
    // Saving while nobody sits at the table empties the remembered list, and the text then says
    // that nothing is saved.
    const size_t remembered = foodData().seatedCharacterNameModels.size();
    present(object(), {{"rememberedSeats",
                        remembered ? std::to_string(remembered) + "人の席順を保存しています" : "保存していません"}});
    autoSelect_->set(foodData().isAutoFoodSelectActive);
    tabFirst_->set(foodData().isFoodTabPreferenceActive);
  }

 private:
  Wired<Toggle> autoSelect_{this, "toggle_AutoFoodSelect"}, tabFirst_{this, "toggle_FoodTabPreference"};
};
COMPONENT(ConvenienceSettingScreenDirector);

// Picks dishes for the automatic cooking list instead of for a meal. It needs nothing from the
// dining table and so derives from FoodView directly.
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
    // This filter and the stock decide what can be tapped, not what is listed: a dish on the list
    // whose stock has run out loses its entry above but keeps its picture below.
    std::erase_if(dishes_, [](const FoodMasterDataModel* dish) { return !kitchenKnows(dish->foodName); });
    entries_->fill(dishes_.size(), [&](Object& entry, size_t i) {
      showDishEntry(entry, *dishes_[i]);
      present(entry, {{"selectedCountBG", onAutoCookingList(dishes_[i]->foodName)}});
    });
    // The amount carries the priority here, not a number of dishes, so that the list can be sorted
    // by it and passed to showDishPictures. The smallest priority comes first.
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
