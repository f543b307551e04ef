// The window before a run of either dungeon: how far it goes, with whom, and what it costs.
#pragma once

#include "dungeon/run/run_records.h"
#include "engine/widgets.h"

namespace mirewell {

// Every handler that alters the run goes through the same path: the change is made on entry() and
// the EntryAlert it yields is handed to changed(). The handlers keep no copy of the choice, so the
// window works from what dungeon() and entry() deliver at that moment.
class Dungeon_Attack_Window_Controller : public Component {
 public:
  void GetValueChanged_Slider() { choose(floorSelect_Slider->value()); }
  // Counts from the goal in force, not from the slider's position, so a press builds on whatever
  // set the goal last.
  void Button_Floor_Plus() { choose(dungeon().goal + Button::steps()); }
  void Button_Floor_Minus() { choose(dungeon().goal - Button::steps()); }
  void DungeonSkipActive() { changed(entry().switchSkip()); }
  void ChangeDungeonSkipFloor();
  void Limitation_Check_Button() { changed(entry().switchLimitation()); }
  // Presets are counted from 0 here, while the button names count from 1.
  void No1_Formation_Is_True_Button() { usePreset(0); }
  void No2_Formation_Is_True_Button() { usePreset(1); }
  void No3_Formation_Is_True_Button() { usePreset(2); }
  void Button_Open_Party_Canvas() { object().act("Open_PartyOrganization"); }
  void MakeEntryPossible();  // leads to what is missing
  void Close_Dungeon_Attack_Window() { object().act("ReturnToHome"); }
  ACTIONS(GetValueChanged_Slider, Button_Floor_Plus, Button_Floor_Minus, DungeonSkipActive, ChangeDungeonSkipFloor,
          Limitation_Check_Button, No1_Formation_Is_True_Button, No2_Formation_Is_True_Button,
          No3_Formation_Is_True_Button, Button_Open_Party_Canvas, MakeEntryPossible, Close_Dungeon_Attack_Window)

  void onEnable() override;
  void update() override;
  // Leaving the window by any way that disables it saves the choice, not only the close button.
  void onDisable() override { saveChoice(); }

 private:
  static DungeonChoice dungeon() { return choiceFor(offeredDungeon()); }
  static DungeonEntry entry();
  // Slider, plus and minus pass the floor on unclamped: with goal 1 and one step down, chooseGoal
  // receives 0.
  void choose(int floor) { changed(entry().chooseGoal(floor)); }
  void changed(EntryAlert alert);
  void show(EntryAlert alert);
  void showChoice();
  void showHighestFloor();
  void saveChoice();
  void usePreset(size_t preset);
  void showParty();

  Wired<Slider> floorSelect_Slider{this, "floorSelect_Slider"};
  Wired<Object> highest_Reached_Floor{this, "highest_Reached_Floor"}, highestFloorArrow{this, "highestFloorArrow"};
  Wired<Object> presetButtons{this, "presetButtons"};
  Wired<Rows> partyFaces{this, "partyFaces"};

  Wired<Button> button_EntryTheDungeon{this, "button_EntryTheDungeon"};
  Wired<Object> entry_Dungeon_Button_Grayout{this, "entry_Dungeon_Button_Grayout"};
  Wired<Text> entryRefusal{this, "entryRefusal"};

  Wired<Object> entryAlert{this, "entryAlert"};
  Wired<Text> entryAlertText{this, "entryAlertText"};

  bool unsaved_ = false;
};
COMPONENT(Dungeon_Attack_Window_Controller);

}  // namespace mirewell
