// Buttons that change the loaded records, for testers. The title offers them when the game runs with --debug.
#pragma once

#include "engine/object.h"

namespace mirewell {

class DebugTest : public Component {
 public:
  static inline bool offered = false;

  void start() override { debugButton->show(offered); }
  void OpenDebugScreen();
  void CloseDebugScreen() { debugScreen->hide(); }
  void ButtonOther();
  void AddRokkahoju();
  void AddGoldToDebug();
  ACTIONS(OpenDebugScreen, CloseDebugScreen, ButtonOther, AddRokkahoju, AddGoldToDebug)

 private:
  Wired<Object> selectScreen{this, "selectScreen"};
  Wired<Object> debugButton{this, "debugButton"}, debugScreen{this, "debugScreen"};
};
COMPONENT(DebugTest);

class TitleBugFix_StaminaAndMainMission : public Component {
 public:
  void TakeOverInitialize();
  ACTIONS(TakeOverInitialize)
};
COMPONENT(TitleBugFix_StaminaAndMainMission);

}  // namespace mirewell
