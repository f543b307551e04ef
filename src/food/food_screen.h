// The frame of food production: its three maps and three tabs, the help, and the messages of what was harvested.
#pragma once

#include "food/food_view.h"
#include "food/production.h"

namespace mirewell {

class FoodProductionScreenDirector : public Component {
 public:
  void Button_GotoNextMap() { turnMap(1); }
  void Button_GotoPreviousMap() { turnMap(-1); }
  ACTIONS(Button_GotoNextMap, Button_GotoPreviousMap)

 private:
  void turnMap(int by);

  Wired<Object> forests_{this, "forests"};
  size_t mapState = 0;
};
COMPONENT(FoodProductionScreenDirector);

class FP_TabManager : public Component {
 public:
  void ResearchTabSelected() { tabs_->select(research); }
  void MarketTabSelected() { tabs_->select(market); }
  void FoodTabSelected() { tabs_->select(food); }
  ACTIONS(ResearchTabSelected, MarketTabSelected, FoodTabSelected)
  void onEnable() override;

 private:
  static constexpr size_t research = 0, market = 1, food = 2;

  Wired<Tabs> tabs_{this, "foodTabs"};
  bool opened_ = false;
};
COMPONENT(FP_TabManager);

// Opens on the page that was read last.
class FPHelpDirector : public Component {
 public:
  void Button_ArrowLeft() { turn(-1); }
  void Button_ArrowRight() { turn(1); }
  ACTIONS(Button_ArrowLeft, Button_ArrowRight)
  void onEnable() override { turn(0); }

 private:
  void turn(int by);

  Wired<Object> pages_{this, "foodHelpPages"};
  size_t screenState = 0;
};
COMPONENT(FPHelpDirector);

class HarvestLogDirector : public Component {
 public:
  void ShowHarvestLog(const FoodAmounts& foods);  // what finds no free line is not told
  void onDisable() override;

 private:
  Task<> tell(Object& line);
};
COMPONENT(HarvestLogDirector);

class VitalityGauge : public FoodView {
 public:
  void refresh() override;
};
COMPONENT(VitalityGauge);

}  // namespace mirewell
