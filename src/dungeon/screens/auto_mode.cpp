#include "dungeon/screens/auto_mode.h"

#include "dungeon/run/dungeon_attack_data.h"
#include "economy/stamina_data.h"
#include "menu/menu_data.h"

namespace mirewell {
namespace {

const DungeonAttackModel& dungeon() { return saved<DungeonAttackData>().dungeonAttackModel; }

}  // namespace

bool autoModeActive() { return dungeon().is_AutoModeActive; }

void AutoModeDirector::onEnable() {
  theGoalFloor_TMP_Under->set(std::to_string(dungeon().the_Goal_Floor));
  counting_ = false;
  show(false);
}

void AutoModeDirector::show(bool counting) {
  countdownObjects->show(counting);
  theGoalFloor_Under->show(!counting);
}

void AutoModeDirector::update() {
  if (!autoModeActive()) {
    if (std::exchange(counting_, false)) show(false);
    return;
  }
  if (!cleared_ && !saved<MenuData>().menuData.is_FailedButAutoModeActive) return launch(setAutoMode(false));
  if (!std::exchange(counting_, true)) {
    countdown_.start();
    show(true);
  }
  count();
}

void AutoModeDirector::count() {
  const bool over = countdown_.advance();
  button_AutoModeStart->place.at.w = countdown_.bar();
  autoModeTimer_TMP->set(countdown_.text());
  if (!over) return;
  if (saved<StaminaNewData>().stamina.staminaCurrentValue < dungeon().consume_Stamina_Value) {
    launch(setAutoMode(false));
  } else {
    object().act("OneMoreEntreDungeon");
  }
}

}  // namespace mirewell
