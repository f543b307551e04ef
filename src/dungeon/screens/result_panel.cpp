/*
 * Puts the result of a run into its window and, if the settings allow, adds a sound and confetti.
 * ResultPanel::open() fills all texts before it shows the object; ResultEffectDirector starts by
 * itself when it is enabled.
 */
#include "dungeon/screens/result_panel.h"

#include "core/number_text.h"
#include "engine/log.h"
#include "engine/world.h"
#include "frame/balance_label.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

std::string lossText(const RunTotals& lost, Currency special) {
  std::string things;
  // Amounts of 0 are left out, and the separator is written only before later entries: gold 50,
  // stone 0 and special 3 name two things with one "、" between them. If nothing is left, the
  // empty-handed sentence stands instead.
  for (const Amount& loss :
       {Amount{Currency::Gold, lost.gold}, {Currency::Stone, lost.stone}, {special, lost.special}}) {
    if (loss.amount == 0) continue;
    things += fill("{0}{1} {2}", {things.empty() ? "" : "、", nameOf(loss.kind), numberText(loss.amount)});
  }
  if (things.empty()) return "手ぶらで逃げ帰った…";
  return things + " を失った…\n経験値は残った。";
}

}  // namespace

void ResultPanel::open(const RunResult& result) {
  const DungeonRules& rules = offeredDungeon();
  // Some names appear twice, as clearFloor, failedFloor and lostLoot do: the bool decides whether
  // the object is seen, the string is its text.
  present(object(), {{"resultEffect_Parent", result.cleared},
                     {"dungeonResult_Clear", result.cleared},
                     {"dungeonResult_Failed", !result.cleared},
                     {"clearFloor", result.cleared && !result.limitation},
                     {"clearFloor", std::to_string(result.goal) + "層に到達"},
                     {"limitation_Clear", result.limitation},
                     {"limitation_TheGoalFloor_TMP", std::to_string(result.goal) + "層"},
                     {"limitation_TotalDifficulty_TMP", result.difficulty},
                     {"limitation_NewDifficulty", result.newDifficulty},
                     {"button_ResultToLimitation", result.newDifficulty},
                     {"failedFloor", !result.cleared},
                     {"failedFloor",
                      fill("{0}層で倒れた（目標 {1}層）", {std::to_string(result.floor), std::to_string(result.goal)})},
                     {"getExp_TMP", result.totals.exp},
                     {"dropGold_TMP", result.totals.gold},
                     {"dropStone_TMP", result.totals.stone},
                     {"dropSpecial_TMP", result.totals.special},
                     {"specialPicture", pictureOf(rules.specialDrop)},
                     {"lostLoot", !result.cleared},
                     {"lostLoot", lossText(result.lost, rules.specialDrop)}});
  // The price is read from the current choice for this dungeon, not from the finished run.
  part<PriceLabel>(object(), "needConsumeStamina_TMP_Result").set(choiceFor(rules).price);
  autoMode->setCleared(result.cleared);
  object().show();
  if (saved<MenuData>().is_ResultSE_Active) object().act(result.cleared ? "Run_SE_BattleResult" : "Run_SE_WipeOut");
}

// --- the effect ------------------------------------------------------------------------------------------------------

void ResultEffectDirector::onEnable() {
  // The setting is read anew each time the object is enabled, so a change counts from the next
  // result on.
  const bool wanted = saved<MenuData>().is_ResultEffect_Active;
  resultEffect->show(wanted);
  if (wanted) routine(throwConfetti());
}

// Several handfuls, the first as soon as the window has come up.
Task<> ResultEffectDirector::throwConfetti() {
  constexpr int handfuls = 4, pieces = 20;
  for (int i = 0; i < handfuls; ++i) {
    // Waiting comes before the burst, so the handfuls fly at about 0.25, 0.5, 0.75 and 1 s, 80
    // pieces in all.
    co_await realSeconds(0.25);
    confetti->burst(pieces);
  }
}

}  // namespace mirewell
