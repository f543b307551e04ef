#include "dungeon/screens/result_panel.h"

#include "dungeon/run/dungeon_attack_data.h"
#include "engine/world.h"
#include "menu/menu_data.h"

namespace mirewell {

void ResultPanel::open(const RunResult& result) {
  showOutcome(result);
  getExp_TMP->set(std::to_string(result.totals.exp));
  dropGold_TMP->set(std::to_string(result.totals.gold));
  dropStone_TMP->set(std::to_string(result.totals.stone));
  dropRainbowCrystal_TMP->set(std::to_string(result.totals.crystals));
  needConsumeStamina_TMP_Result->set(
      std::to_string(saved<DungeonAttackData>().dungeonAttackModel.consume_Stamina_Value));
  autoMode->setCleared(result.cleared);
  object().show();
}

void ResultPanel::showOutcome(const RunResult& result) {
  const std::string goal = std::to_string(result.goal);
  resultEffect_Parent->show(result.cleared);
  dungeonResult_Clear->show(result.cleared);
  dungeonResult_Failed->show(!result.cleared);
  clearFloor->show(result.cleared && !result.limitation);
  clearFloor_TMP->set(goal);
  limitation_Clear->show(result.limitation);
  limitation_TheGoalFloor_TMP->set(goal);
  limitation_TotalDifficulty_TMP->set(std::to_string(result.difficulty));
  newDifficulty->show(result.newDifficulty);
  failedFloor->show(!result.cleared);
  failedFloor_TMP->set(std::to_string(result.floor));
  theGoalFloorFailed_TMP->set(goal);
}

// --- the effect ------------------------------------------------------------------------------------------------------

void ResultEffectDirector::onEnable() {
  const MenuModel& menu = saved<MenuData>().menuData;
  resultEffect->show(menu.is_ResultEffect_Active);
  if (menu.is_ResultEffect_Active) routine(throwConfetti());
  if (!menu.is_ResultSE_Active) return;
  world().sounds->play("SE_BattleResult");
  setMusicVolume(0.1f);
}

// Several handfuls, the first as soon as the window has come up.
Task<> ResultEffectDirector::throwConfetti() {
  constexpr int handfuls = 4, pieces = 45;
  for (int i = 0; i < handfuls; ++i) {
    co_await realSeconds(0.25);
    confetti->burst(pieces);
  }
}

void ResultEffectDirector::onDisable() { setMusicVolume(1); }

void ResultEffectDirector::setMusicVolume(float share) {
  world().sounds->setVolume("BGM_BattleDungeon",
                            static_cast<float>(saved<MenuData>().menuData.BGMVolume) / 100 * share);
}

}  // namespace mirewell
