// The one window that sells something once or ten times for rainbow crystals, and the result of an instant production.
#pragma once

#include "food/food_boosts.h"
#include "food/food_view.h"

namespace mirewell {

class FoodBoostWindow : public Component {
 public:
  void offerInstantHarvest(const FoodAmounts& oneHarvest);
  void offerInstantProduction();
  void offerVitality();

  Task<> Button_Once() { return buy(BoostSize::Once); }
  Task<> Button_10Time() { return buy(BoostSize::TenTimes); }
  ACTIONS(Button_Once, Button_10Time)

 private:
  struct Goods {
    std::string picture, name, amount;
  };
  struct Choice {
    std::string caption;
    std::vector<Goods> goods;
  };
  struct Offer {
    std::string title, text;
    std::function<Choice(BoostSize)> choice;
    std::function<Task<bool>(BoostSize)> buy;
  };
  Object& cardOf(BoostSize size) { return part(object(), size == BoostSize::Once ? "boostOnce" : "boost10Time"); }
  void open(Offer offer);
  Task<> buy(BoostSize size);
  Task<bool> produce(BoostSize size);

  Wired<Object> result_{this, "instantProductionResultScreen"};
  Offer offer_;
};
COMPONENT(FoodBoostWindow);

// Offers the ways into it to the whole screen.
class FoodBoostButtons : public Component {
 public:
  void Button_OpenALLInstantProductionScreen() { window_->offerInstantProduction(); }
  void Button_OpenVitalityRecoveryScreen() { window_->offerVitality(); }
  ACTIONS(Button_OpenALLInstantProductionScreen, Button_OpenVitalityRecoveryScreen)

 private:
  Wired<FoodBoostWindow> window_{this, "foodBoostWindow"};
};
COMPONENT(FoodBoostButtons);

}  // namespace mirewell
