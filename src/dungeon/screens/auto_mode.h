// The auto mode: when a run has ended, the next one follows by itself after a few seconds.
#pragma once

#include "dungeon/run/run_records.h"
#include "dungeon/screens/adventure_record.h"
#include "engine/widgets.h"

namespace mirewell {

bool autoModeActive();

// On each button that switches the auto mode: its mark follows the record.
class AutoModeCheckMarkDirector : public Component {
 public:
  void onEnable() override { update(); }
  void update() override { autoModeCheck->show(autoModeActive()); }

 private:
  Wired<Object> autoModeCheck{this, "autoModeCheck"};
};
COMPONENT(AutoModeCheckMarkDirector);

// On the result: counts down to the next run, or shows the goal while it does not.
class AutoModeDirector : public Component {
 public:
  void setCleared(bool cleared) { cleared_ = cleared; }

  void onEnable() override;
  void update() override;

 private:
  bool nextRunFollows() const;
  void count();
  void show(bool counting);

  Wired<Object> countdownObjects{this, "autoModeCountdown"}, theGoalFloor_Under{this, "theGoalFloor_Under"};
  Wired<Gauge> button_AutoModeStart{this, "button_AutoModeStart"};
  Wired<Object> refill{this, "stamina_Recovery_Parent"};
  Wired<AdventureRecordDirector> record{this};
  Wired<Text> autoModeTimer_TMP{this, "autoModeTimer_TMP"}, theGoalFloor_TMP_Under{this, "theGoalFloor_TMP_Under"};

  bool cleared_ = false, counting_ = false;
  AutoModeCountdown countdown_;
};
COMPONENT(AutoModeDirector);

}  // namespace mirewell
