#include "dungeon/screens/speed_controller.h"

#include <algorithm>
#include <array>

#include "dungeon/screens/auto_mode.h"
#include "dungeon/screens/stage_controller.h"
#include "engine/world.h"
#include "menu/others_data.h"

namespace mirewell {
namespace {

struct Speed {
  int speed;
  float timeScale;
};
constexpr std::array<Speed, 4> speeds{{{1, 1}, {2, 2}, {5, 5}, {20, 10}}};

int& gameSpeed() { return saved<OthersData>().othersData.gameSpeed; }

// A speed that does not exist counts as the slowest.
size_t chosen() {
  const auto found = std::ranges::find(speeds, gameSpeed(), &Speed::speed);
  return found == speeds.end() ? 0 : static_cast<size_t>(found - speeds.begin());
}

}  // namespace

void SpeedController::onEnable() {
  retreat_Parent->hide();
  coverFight(false);
  GameSpeedSetting();
}

void SpeedController::onDisable() {
  pause_.reset();
  world().clock.setTimeScale(1);
}

void SpeedController::change(int places) {
  const auto place = static_cast<int>(chosen()) + places;
  gameSpeed() = speeds[static_cast<size_t>(std::clamp(place, 0, static_cast<int>(speeds.size()) - 1))].speed;
  GameSpeedSetting();
}

void SpeedController::GameSpeedSetting() {
  const Speed& speed = speeds[chosen()];
  gameSpeed() = speed.speed;
  world().clock.setTimeScale(speed.timeScale);
  stage->setSpeed(speed.speed);
  gameSpeed_TMP->set("×" + std::to_string(speed.speed));
  button_SpeedDown->show(speed.speed != speeds.front().speed);
  button_SpeedUP->show(speed.speed != speeds.back().speed);
}

void SpeedController::Button_OpenRetreatWindow() {
  retreat_Parent->show();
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
  const bool finished = ResultPanel->shown() && !autoModeActive();
  finishAdventureIcon->show(finished);
  adventureGoesOn->show(!finished);
}

}  // namespace mirewell
