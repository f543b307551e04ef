// What can be built on an empty plot, and why not; and the window that asks before it is built.
#pragma once

#include "food/food_tables.h"
#include "food/food_view.h"

namespace mirewell {

class ConfirmFacilityConstructionScreenDirector : public FoodView {
 public:
  void InitializeConfirmScreen(int sectionNo, FacilityNo kind);
  void Run_ConstructionFacility();
  ACTIONS(Run_ConstructionFacility)
  void refresh() override;

 private:
  Wired<Rows> products_{this, "constructionProducts"};
  Wired<Object> choice_{this, "facilityConstructionScreenCanvas"};
  int sectionNo_ = 0;
  FacilityNo kind_{};
};
COMPONENT(ConfirmFacilityConstructionScreenDirector);

class FacilityConstructionScreenManager : public FoodView {
 public:
  void open(int sectionNo);
  void Button_SelectFacility();
  ACTIONS(Button_SelectFacility)
  void refresh() override;

 private:
  Wired<Rows> kinds_{this, "constructionKinds"};
  Wired<ConfirmFacilityConstructionScreenDirector> confirmation_{this, "confirmFacilityConstructionScreen"};
  int sectionNo_ = 0;
};
COMPONENT(FacilityConstructionScreenManager);

}  // namespace mirewell
