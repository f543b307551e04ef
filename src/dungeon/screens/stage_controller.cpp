#include "dungeon/screens/stage_controller.h"

#include <limits>

#include "dungeon/run/dungeon_entry.h"
#include "dungeon/screens/entry_fee.h"
#include "engine/world.h"
#include "records/menu_data.h"

namespace mirewell {

void StageController::awake() {
  world().listen(*this, {.background =
                             [this](bool away) {
                               if (away) keepWhatWasEarned();
                             },
                         .quit = [this] { keepWhatWasEarned(); }});
}

void StageController::ResultToDungeonAttackScreen() {
  leaveRun();
  battle_Parent->hide();
  dungeon_Attack_Parent->show();
}

// The window does not offer this to an empty party, which would fall before its first step.
void StageController::enter() {
  if (!anyoneIn(saved<PartyMember>().frontParty())) return;
  if (!payEntry(saved<DungeonAttackData>().consume_Stamina_Value)) return;

  run_.emplace(beginRun(), Random(static_cast<uint64_t>(world().random.between(0, std::numeric_limits<int>::max()))));
  adventureRecord->Run_ClearAllRecordText();
  adventureRecord->Close_AdventureRecordScreen();
  lane->show(&*run_);
  panels->show(*run_);
  growth->accompany(&*run_);
  header->show(run_->stage());
  result->object().hide();
  dungeon_Attack_Parent->hide();
  battle_Parent->show();
}

void StageController::setSpeed(int speed) {
  if (run_) run_->setSpeed(speed);
}

void StageController::update() {
  if (!run_ || run_->ended() || world().clock.timeScale() == 0) return;
  for (const RunEvent& event : run_->advance()) tell(event);
  header->show(run_->stage());
  panels->follow();
  if (run_->ended()) OpenResultPanel();
}

void StageController::tell(const RunEvent& event) {
  credit(event);
  lane->tell(event);
  panels->tell(event);
  adventureRecord->tell(event, run_->stage());
}

void StageController::OpenResultPanel() {
  growth->Close_BattleGrowth();
  const RunResult ending = creditResult(*run_);
  if (!ending.cleared && saved<MenuData>().is_AdventureRecordOpen_Active) adventureRecord->openAfterWipeOut();
  if (ending.asksForReview) world().phone->askForReview();
  result->open(ending);
  saveSoon();
}

void StageController::leaveRun() {
  keepWhatWasEarned();
  lane->show(nullptr);
  growth->accompany(nullptr);
  run_.reset();
}

// Experience and counted kills stay the player's, whatever becomes of the run.
void StageController::keepWhatWasEarned() {
  if (run_ && !run_->ended()) saveSoon();
}

}  // namespace mirewell
