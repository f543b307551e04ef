/*
 * Keeps clock, stage and buttons at the speed chosen for the offered dungeon. Both buttons go
 * through choose(), which may save; onEnable() calls setSpeed() directly and so does not.
 */
#include "dungeon/screens/speed_controller.h"

#include "dungeon/screens/auto_mode.h"
#include "dungeon/screens/stage_controller.h"
#include "engine/world.h"

namespace mirewell {
namespace {

// Returned by reference, because setSpeed() writes the new speed back through it.
int& chosenSpeed() { return choiceFor(offeredDungeon()).speed; }

}  // namespace

void SpeedController::onEnable() {
  retreat_Parent->hide();
  coverFight(false);
  setSpeed(gameSpeed(chosenSpeed()));
}

void SpeedController::onDisable() {
  // The clock is shared, so both the pause and the speed must end with the fight.
  pause_.reset();
  world().clock.setTimeScale(1);
}

void SpeedController::Button_SpeedUP() { choose(fasterSpeed(gameSpeed(chosenSpeed()))); }

void SpeedController::Button_SpeedDown() { choose(slowerSpeed(gameSpeed(chosenSpeed()))); }

void SpeedController::choose(int speed) {
  setSpeed(speed);
  if (offeredDungeon().savesSpeedAtOnce) saveSoon();
}

void SpeedController::setSpeed(int speed) {
  chosenSpeed() = speed;
  world().clock.setTimeScale(static_cast<float>(timeScale(speed)));
  stage->setSpeed(speed);
  gameSpeed_TMP->set("×" + std::to_string(speed));
  // At either end of the range the button that leads no further disappears.
  button_SpeedDown->show(speed != gameSpeeds.front());
  button_SpeedUP->show(speed != highestSpeed);
}

void SpeedController::Button_OpenRetreatWindow() {
  retreat_Parent->show();
  // The clock stays paused as long as pause_ holds this; closing the window or disabling the
  // controller lets go.
  pause_ = world().clock.pause();
}

void SpeedController::Button_CloseRetreatWindow() {
  retreat_Parent->hide();
  pause_.reset();
}

// What nobody sees is not drawn, while the run goes on.
void SpeedController::coverFight(bool cover) {
  energySaving_Parent->show(cover);
  fight->show(!cover);
}

// --- the cover -------------------------------------------------------------------------------------------------------

void EnergySavingModeDirector::update() {
  // In auto mode a result does not count as the end.
  const bool finished = ResultPanel->shown() && !autoModeActive();
  finishAdventureIcon->show(finished);
  adventureGoesOn->show(!finished);
}

}  // namespace mirewell
