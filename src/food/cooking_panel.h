// A kitchen's part of the facility window: the dish, its ingredients and how many to cook; and the window that tells
// how a lacking ingredient is got.
#pragma once

#include <map>

#include "food/food_tables.h"
#include "food/food_view.h"

namespace mirewell {

class AcquisitionMethodScreenDirector : public Component {
 public:
  void InitializeAcquisitionMethodScreen(const std::string& food);
  void Button_GotoResearch() { goTo("ResearchTabSelected"); }
  void Button_GotoMarket() { goTo("MarketTabSelected"); }
  ACTIONS(Button_GotoResearch, Button_GotoMarket)

 private:
  void goTo(const char* tab);

  Wired<Rows> steps_{this, "acquisitionSteps"};
  Wired<Object> details_{this, "facilityDetailsScreen"};
};
COMPONENT(AcquisitionMethodScreenDirector);

class CookingPanel : public Component {
 public:
  void open(const FP_SectionDataModel& kitchen);  // on the dish that was last turned to, else on the newest
  void show();
  int dishLevel() const { return dishLevel_; }

  void SelectPreviousDish() { turn(-1); }
  void SelectNextDish() { turn(1); }
  void IncreaseCookCountByOne() { setCount(cookCount + Button::steps()); }
  void DecreaseCookCountByOne() { setCount(cookCount - Button::steps()); }
  void IncreaseCookCountByTen() { setCount(cookCount + int64_t{10} * Button::steps()); }
  void DecreaseCookCountByTen() { setCount(cookCount - int64_t{10} * Button::steps()); }
  void SetCookCountToMax();
  Task<> ExecuteCooking();
  void Button_OpenAcquisitionMethod();
  ACTIONS(SelectPreviousDish, SelectNextDish, IncreaseCookCountByOne, DecreaseCookCountByOne, IncreaseCookCountByTen,
          DecreaseCookCountByTen, SetCookCountToMax, ExecuteCooking, Button_OpenAcquisitionMethod)

 private:
  const CookMasterDataModel& recipe() const { return kitchen_->recipes[static_cast<size_t>(dishLevel_ - 1)]; }
  void turn(int by);
  void setCount(int64_t count);
  void showIngredient(Object& slot, const ConsumeFoodData& ingredient) const;

  Wired<Rows> ingredients_{this, "consumeFoodUIs"};
  Wired<AcquisitionMethodScreenDirector> acquisition_{this, "acquisitionMethodScreen"};
  const FacilityMaster* kitchen_ = nullptr;
  int kitchenLevel_ = 1, dishLevel_ = 1;
  int64_t cookCount = 1;
  std::map<FacilityNo, int> lastDishLevels_;
};
COMPONENT(CookingPanel);

}  // namespace mirewell
