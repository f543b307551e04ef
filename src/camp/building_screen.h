// The camp's buildings on the screen: their plots, the question before a level is built, and its show.
#pragma once

#include "camp/buildings.h"
#include "engine/widgets.h"
#include "frame/receipt.h"

namespace mirewell {

class BuildingUpgradeScreenDirector : public Component {
 public:
  Task<> OpenBuildingUpgradeScreen();
  ACTIONS(OpenBuildingUpgradeScreen)
  void awake() override;
  void onEnable() override { showPlots(); }
  void update() override;

 private:
  void showPlots();
  Task<> showResult(Building building, int level);

  Wired<Rows> plots_{this, "campBuildings"};
  Wired<Object> question_{this, "questionWindow"}, works_{this, "animation_BuildingUpgrade"};
  Wired<Object> result_{this, "buildingUpgradeResultScreenCanvas"};
};
COMPONENT(BuildingUpgradeScreenDirector);

// The button that takes the goddess's stamina, in the camp and at home.
class GoddessStaminaButton : public Component {
 public:
  void Button_ReceiveProductStamina();
  ACTIONS(Button_ReceiveProductStamina)
  void onEnable() override { update(); }
  void update() override;

 private:
  Wired<Receipt> receipt_{this, "staminaReceipt"};  // of the screen that it stands on
};
COMPONENT(GoddessStaminaButton);

}  // namespace mirewell
