// The end of a run: how it went and what it has won.
#pragma once

#include "dungeon/run/run_records.h"
#include "dungeon/screens/auto_mode.h"
#include "engine/animation.h"

namespace mirewell {

class ResultPanel : public Component {
 public:
  void open(const RunResult& result);

 private:
  void showOutcome(const RunResult& result);

  Wired<AutoModeDirector> autoMode{this};
  Wired<Object> resultEffect_Parent{this, "resultEffect_Parent"};
  Wired<Object> dungeonResult_Clear{this, "dungeonResult_Clear"}, dungeonResult_Failed{this, "dungeonResult_Failed"};
  Wired<Object> clearFloor{this, "clearFloor"}, failedFloor{this, "failedFloor"};
  Wired<Object> limitation_Clear{this, "limitation_Clear"}, newDifficulty{this, "limitation_NewDifficulty"};
  Wired<Text> clearFloor_TMP{this, "clearFloor_TMP"}, failedFloor_TMP{this, "failedFloor_TMP"};
  Wired<Text> theGoalFloorFailed_TMP{this, "theGoalFloorFailed_TMP"};
  Wired<Text> limitation_TheGoalFloor_TMP{this, "limitation_TheGoalFloor_TMP"};
  Wired<Text> limitation_TotalDifficulty_TMP{this, "limitation_TotalDifficulty_TMP"};
  Wired<Text> getExp_TMP{this, "getExp_TMP"}, dropGold_TMP{this, "dropGold_TMP"}, dropStone_TMP{this, "dropStone_TMP"};
  Wired<Text> dropRainbowCrystal_TMP{this, "dropRainbowCrystal_TMP"};
  Wired<Text> needConsumeStamina_TMP_Result{this, "needConsumeStamina_TMP_Result"};
};
COMPONENT(ResultPanel);

// The joy over a cleared run, as the settings want it: the dungeon's music steps back for the fanfare.
class ResultEffectDirector : public Component {
 public:
  void onEnable() override;
  void onDisable() override;

 private:
  Task<> throwConfetti();
  void setMusicVolume(float share);

  Wired<Object> resultEffect{this, "resultEffect"};
  Wired<Particles> confetti{this, "resultConfetti"};
};
COMPONENT(ResultEffectDirector);

}  // namespace mirewell
