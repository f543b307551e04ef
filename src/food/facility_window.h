// The window of a facility: one frame with its level, its products and its upgrade. A field adds the choice of its
// seed, and a kitchen has its cooking in the products' place.
#pragma once

#include "food/boost_windows.h"
#include "food/cooking_panel.h"
#include "food/production.h"

namespace mirewell {

class SeedPanel : public Component {
 public:
  void open(FP_SectionDataModel& field);  // on the crop that grows there
  void show();
  const std::string& crop() const;

  void SelectNextSeed() { turn(1); }
  void SelectPreviousSeed() { turn(-1); }
  void Button_RunPlant();
  ACTIONS(SelectNextSeed, SelectPreviousSeed, Button_RunPlant)

 private:
  void turn(int by);

  int sectionNo_ = 0;
  size_t selectedSeedIndex = 0;
};
COMPONENT(SeedPanel);

class FacilityDetailsScreenDirector : public FoodView {
 public:
  void OpenedDetailsScreen(int sectionNo);
  Task<> UpgradeFacility();
  void Button_OpenInstantHarvestScreen();
  Task<> Button_OpenFacilityResetScreen();
  ACTIONS(UpgradeFacility, Button_OpenInstantHarvestScreen, Button_OpenFacilityResetScreen)
  void refresh() override;

 private:
  FP_SectionDataModel& section() const { return sectionData(selectedSectionNo); }
  const FacilityMaster& facility() const { return *facilityOn(section()); }
  void showHead();
  void showProduct(Object& panel, const FoodAmount& product);
  void showNextLevel();

  Wired<Rows> products_{this, "facilityProducts"}, stars_{this, "facilityStars"};
  Wired<SeedPanel> seeds_{this};
  Wired<CookingPanel> cooking_{this};
  Wired<FoodBoostWindow> boosts_{this, "foodBoostWindow"};
  int selectedSectionNo = 0;
};
COMPONENT(FacilityDetailsScreenDirector);

}  // namespace mirewell
