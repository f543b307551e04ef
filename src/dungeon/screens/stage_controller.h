// Either dungeon on the screen: the way in, one run after the other, and the way home. The run itself is a plain
// object; this steps it and passes on what happens to those who show it.
#pragma once

#include <optional>

#include "dungeon/screens/adventure_record.h"
#include "dungeon/screens/battle_growth.h"
#include "dungeon/screens/battle_header.h"
#include "dungeon/screens/character_panels.h"
#include "dungeon/screens/dungeon_view.h"
#include "dungeon/screens/rear_panels.h"
#include "dungeon/screens/result_panel.h"

namespace mirewell {

// Holds at most one run and the widgets that show it. Buttons come in through the methods named in
// ACTIONS: both ways of entering lead to enter(), so another run after a result passes the same
// checks and payment as the first. The ways home only start an action on the object; the run
// itself goes in leaveRun(), reached from onDisable() or ResultToDungeonAttackScreen().
class StageController : public Component {
 public:
  void Run_Entry_The_Dungeon() { enter(); }
  void OneMoreEntreDungeon() { enter(); }
  void ResultToDungeonAttackScreen();
  void ResultToMainMissionScreen() { leaveForMissions("Open_Main_Mission_Screen"); }
  void ResultToLimitationScreen() { leaveForMissions("Open_Limitation_Screen"); }
  void Open_Limitation_Window();
  // Does not touch the run: an unfinished one is saved and dropped when this component is
  // disabled.
  void RetreatFromDungeon() { object().act("ReturnToHome"); }
  void ReturnFromBattleResult() { object().act("ReturnToHome"); }
  void Button_Run_AutoMode() { setAutoMode(!autoModeActive()); }
  ACTIONS(Run_Entry_The_Dungeon, OneMoreEntreDungeon, ResultToDungeonAttackScreen, ResultToMainMissionScreen,
          ResultToLimitationScreen, Open_Limitation_Window, RetreatFromDungeon, ReturnFromBattleResult,
          Button_Run_AutoMode)

  void awake() override;
  void onEnable() override;
  void update() override;
  void onDisable() override { leaveRun(); }

  void setSpeed(int speed);

 private:
  void enter();
  // Empty when the run could not be built; the failure is logged by then.
  std::optional<DungeonRun> nextRun();
  void showRun();
  void showInHeader(Currency prize);
  void leaveForMissions(const char* tab);
  void tell(const RunEvent& event);
  void OpenResultPanel();
  void leaveRun();
  void keepWhatWasEarned();

  Wired<Object> dungeon_Attack_Parent{this, "dungeon_Attack_Parent"}, battle_Parent{this, "battle_Parent"};
  Wired<BattleHeader> header{this};
  Wired<DungeonView> view{this};
  Wired<Object> rearDungeon_Parent{this, "rearDungeon_Parent"}, rearBackdrop{this, "rearBackdrop"};
  Wired<Object> stoneFrame{this, "stoneFrame"}, blueSpritStoneFrame{this, "blueSpritStoneFrame"};
  Wired<CharacterPanels_Battle> frontPanels{this};
  Wired<RearSelectCharaController> rearPanels{this};
  Wired<BattleGrowthWindow> growth{this};
  Wired<AdventureRecordDirector> adventureRecord{this};
  Wired<ResultPanel> result{this};

  // Filled by a successful enter() and kept after the run has ended, until leaveRun() or the next
  // run replaces it. Code that uses it has to check for both empty and ended.
  std::optional<DungeonRun> run_;
  // Points to frontPanels or rearPanels and owns nothing. Null until the first onEnable().
  PartyPanels* panels_ = nullptr;  // of the run's party
};
COMPONENT(StageController);

}  // namespace mirewell
