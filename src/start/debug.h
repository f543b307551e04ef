// Buttons that change the loaded records, for testers. The title offers them when the game runs with --debug. Only
// ButtonOther saves; the other changes reach the disk with the record's next save.
#pragma once

#include "engine/object.h"

namespace mirewell {

class DebugTest : public Component {
 public:
  static inline bool offered = false;

  void start() override { debugButton->show(offered); }
  void OpenDebugScreen();

  void ButtonOther();
  void Button_Debug();
  void Button_AllBuildingLevelTo0();
  void Button_AddCampMaterial();
  void AddRokkahoju();
  void AddGoldToDebug();
  void OneFreeHighSpeedAcquisition();
  void SaveDataCopy();  // the first version's save file, to the clipboard
  ACTIONS(OpenDebugScreen, ButtonOther, Button_Debug, Button_AllBuildingLevelTo0, Button_AddCampMaterial, AddRokkahoju,
          AddGoldToDebug, OneFreeHighSpeedAcquisition, SaveDataCopy)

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
