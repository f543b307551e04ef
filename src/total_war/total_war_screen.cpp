/*
 * Moves between start page, battle and result by showing and hiding them. Below the required
 * floor, opening the mode shows the attention canvas instead, and enabling the screen leads back
 * to the start page.
 */
#include "total_war/total_war_screen.h"

#include "engine/world.h"
#include "total_war/war_attacks.h"

namespace mirewell {

void TotalWarScreenDirector::Open_TotalWarScreen() {
  (totalWarIsOpen(saved<DungeonAttackData>()) ? object() : *attention_).show();
}

void TotalWarScreenDirector::onEnable() {
  Close_ResultCanvas();
  object().act("Run_TutorialTotalWarPart");
}

void TotalWarScreenDirector::Close_TotalWarScreen() {
  if (!battle_->shown()) object().hide();
}

void TotalWarScreenDirector::Button_AttackStart() {
  // The battle is checked first, so a press while it is shown takes no attack.
  if (battle_->shown() || !useAttack(saved<TotalWarData>())) return;
  saveSoon();
  start_->hide();
  battle_->begin();
}

void TotalWarScreenDirector::Close_ResultCanvas() {
  result_->hide();
  battle_->object().hide();
  start_->show();
}

void TotalWarScreenDirector::Open_CumulativeRewardScreen_FromResult() {
  Close_ResultCanvas();
  Open_CumulativeRewardCanvas();
}

void TotalWarEntry::update() {
  const bool open = totalWarIsOpen(saved<DungeonAttackData>());
  lock_->show(!open);
  call_->show(open);
}

}  // namespace mirewell
