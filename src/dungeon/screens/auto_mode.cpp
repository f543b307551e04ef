/*
 * Counts down to the next run while the auto mode holds, and starts that run when the wait is
 * over. Each update first asks whether a run may follow, then brings up the countdown, and only
 * then counts a step.
 */
#include "dungeon/screens/auto_mode.h"

#include "records/menu_data.h"
#include "records/stamina_data.h"

namespace mirewell {
namespace {

DungeonChoice dungeon() { return choiceFor(offeredDungeon()); }

}  // namespace

bool autoModeActive() { return dungeon().autoMode; }

void AutoModeDirector::onEnable() {
  theGoalFloor_TMP_Under->set(std::to_string(dungeon().goal) + "層");
  counting_ = false;
  show(false);
}

void AutoModeDirector::show(bool counting) {
  countdownObjects->show(counting);
  theGoalFloor_Under->show(!counting);
}

// Switched on after a wipe-out that has ended it, the auto mode holds from the next run on.
bool AutoModeDirector::nextRunFollows() const {
  return autoModeActive() && (cleared_ || saved<MenuData>().is_FailedButAutoModeActive);
}

void AutoModeDirector::update() {
  if (!nextRunFollows()) {
    // The exchange hides the countdown once, not in every update.
    if (std::exchange(counting_, false)) show(false);
    return;
  }
  if (!std::exchange(counting_, true)) {
    countdown_.start();
    show(true);
  }
  // While the refill or an opened record is up, the count stands still and later goes on from
  // there.
  if (!refill->shown() && !record->read()) count();
}

void AutoModeDirector::count() {
  const bool over = countdown_.advance();
  button_AutoModeStart->set(countdown_.bar());
  autoModeTimer_TMP->set(countdown_.text());
  if (!over) return;
  // Too little stamina for the price switches the auto mode off, and the next update hides the
  // countdown.
  if (saved<StaminaNewData>().staminaCurrentValue < dungeon().price) {
    setAutoMode(false);
  } else {
    object().act("OneMoreEntreDungeon");
  }
}

}  // namespace mirewell
