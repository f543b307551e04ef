// The controls of a running fight: how fast it goes, the window that leaves it, and the cover that saves energy.
#pragma once

#include "engine/clock.h"
#include "engine/widgets.h"

namespace mirewell {

class StageController;

class SpeedController : public Component {
 public:
  void Button_SpeedUP();
  void Button_SpeedDown();
  void Button_OpenRetreatWindow();
  void Button_CloseRetreatWindow();
  void Button_OpeEnergySavingWindow() { coverFight(true); }
  void Button_CloseEnergySavingWindow() { coverFight(false); }
  ACTIONS(Button_SpeedUP, Button_SpeedDown, Button_OpenRetreatWindow, Button_CloseRetreatWindow,
          Button_OpeEnergySavingWindow, Button_CloseEnergySavingWindow)

  void onEnable() override;
  void onDisable() override;

 private:
  void choose(int speed);
  void setSpeed(int speed);
  void coverFight(bool cover);

  Wired<StageController> stage{this};
  Wired<Object> retreat_Parent{this, "retreat_Parent"}, energySaving_Parent{this, "energySaving_Parent"};
  Wired<Object> fight{this, "fight"};
  Wired<Object> button_SpeedUP{this, "button_SpeedUP"}, button_SpeedDown{this, "button_SpeedDown"};
  Wired<Text> gameSpeed_TMP{this, "gameSpeed_TMP"};
  Clock::Hold pause_;
};
COMPONENT(SpeedController);

// What the energy-saving cover tells: whether the party is still on its way.
class EnergySavingModeDirector : public Component {
 public:
  void onEnable() override { update(); }
  void update() override;

 private:
  Wired<Object> ResultPanel{this, "ResultPanel"};
  Wired<Object> finishAdventureIcon{this, "EnergySavingMode_FinishAdventureIcon"};
  Wired<Object> adventureGoesOn{this, "adventureGoesOn"};
};
COMPONENT(EnergySavingModeDirector);

}  // namespace mirewell
