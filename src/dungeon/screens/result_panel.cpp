#include "dungeon/screens/result_panel.h"

#include "engine/world.h"
#include "records/dungeon_attack_data.h"
#include "records/menu_data.h"

namespace mirewell {

void ResultPanel::open(const RunResult& result) {
  present(object(), {{"resultEffect_Parent", result.cleared},
                     {"dungeonResult_Clear", result.cleared},
                     {"dungeonResult_Failed", !result.cleared},
                     {"clearFloor", result.cleared && !result.limitation},
                     {"clearFloor_TMP", result.goal},
                     {"limitation_Clear", result.limitation},
                     {"limitation_TheGoalFloor_TMP", result.goal},
                     {"limitation_TotalDifficulty_TMP", result.difficulty},
                     {"limitation_NewDifficulty", result.newDifficulty},
                     {"failedFloor", !result.cleared},
                     {"failedFloor_TMP", result.floor},
                     {"theGoalFloorFailed_TMP", result.goal},
                     {"getExp_TMP", result.totals.exp},
                     {"dropGold_TMP", result.totals.gold},
                     {"dropStone_TMP", result.totals.stone},
                     {"dropRainbowCrystal_TMP", result.totals.special},
                     {"needConsumeStamina_TMP_Result", saved<DungeonAttackData>().consume_Stamina_Value}});
  autoMode->setCleared(result.cleared);
  object().show();
}

// --- the effect ------------------------------------------------------------------------------------------------------

void ResultEffectDirector::onEnable() {
  const MenuData& menu = saved<MenuData>();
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
  world().sounds->setVolume("BGM_BattleDungeon", static_cast<float>(saved<MenuData>().BGMVolume) / 100 * share);
}

}  // namespace mirewell
