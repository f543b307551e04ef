// The map tab of the shop: the areas where materials are gathered, and the way to food production.
#pragma once

#include "engine/widgets.h"
#include "records/camp_data.h"

namespace mirewell {

// One area in the list. Going there and releasing it are operations of the screens that do it, named after the area:
// "Button_GoToPlains", "Button_ReleasePlains". Without such a screen the button cannot be pressed.
class MapRow : public Component {
 public:
  void set(const CampAreaRow& area, bool released);
  void Button_Run() { object().act(operation_); }
  ACTIONS(Button_Run)

 private:
  Wired<Text> mapName{this, "mapName"}, buttonText{this, "mapButtonText"};
  Wired<Picture> mapIcon{this, "mapIcon"};
  Wired<Button> button{this, "mapButton"};
  std::string operation_;
};
COMPONENT(MapRow);

// Offers "Button_Release" + key for every area.
class UnderMapScreenDirector : public Component {
 public:
  void awake() override;
  void onEnable() override { InitializeMapScreen(); }
  const Actions& actions() const override;
  void InitializeMapScreen();

 private:
  Task<> offerRelease(size_t area);

  bool asking_ = false;
  Wired<Rows> maps{this, "maps"};
  Wired<Object> button_OpenFoodProduction{this, "button_OpenFoodProduction"};
  Wired<Object> releaseFPAfter500FloorImage{this, "releaseFPAfter500FloorImage"};
};
COMPONENT(UnderMapScreenDirector);

}  // namespace mirewell
