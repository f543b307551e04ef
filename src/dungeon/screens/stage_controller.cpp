/*
 * Takes the player through a dungeon. enter() builds a run, has the entry paid and moves the run
 * into run_; showRun() then hands it to the widgets. From there update() advances it, sends each
 * event through tell() and opens the result once the run has ended. The view and the growth window
 * hold a pointer to the run, which leaveRun() takes back before it destroys the run. onEnable()
 * has to choose panels_ before a run can be shown.
 */
#include "dungeon/screens/stage_controller.h"

#include <limits>

#include "core/log_sink.h"
#include "dungeon/screens/entry_fee.h"
#include "engine/log.h"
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

void StageController::onEnable() {
  const bool rear = offeredDungeon().rear;
  rearDungeon_Parent->show(rear);
  rearBackdrop->show(rear);
  frontPanels->object().show(!rear);
  rearPanels->object().show(rear);
  // The cast gives both branches one type, since the two kinds of panels share only the base
  // class.
  panels_ = rear ? static_cast<PartyPanels*>(&*rearPanels) : &*frontPanels;
  ResultToDungeonAttackScreen();
}

void StageController::ResultToDungeonAttackScreen() {
  leaveRun();
  showInHeader(Currency::Stone);
  battle_Parent->hide();
  dungeon_Attack_Parent->show();
  object().act("Run_MainBGM");
}

// The entry is still there when the window closes.
void StageController::Open_Limitation_Window() {
  object().act("Open_Mission_Screen");
  object().act("Open_Limitation_Screen");
}

void StageController::leaveForMissions(const char* tab) {
  ReturnFromBattleResult();
  object().act("Open_Mission_Screen");
  object().act(tab);
}

// The window does not offer this to an empty party, which would fall before its first step. The stamina is taken when
// the run stands, so one that cannot start costs nothing.
void StageController::enter() {
  const DungeonRules& rules = offeredDungeon();
  if (!anyoneIn(partyFor(rules))) return;
  // Built into a local first: if building fails or the entry is not paid, run_ keeps what it held.
  std::optional<DungeonRun> next = nextRun();
  if (!next) return ReturnFromBattleResult();
  if (!payEntry(choiceFor(rules).price)) return;
  run_ = std::move(next);
  showRun();
}

// The try covers the whole body, so a failure in the rules, in beginRun() or in the run's
// constructor is logged here and becomes an empty result, which sends enter() home before anything
// is paid.
std::optional<DungeonRun> StageController::nextRun() try {
  const auto seed = static_cast<uint64_t>(world().random.between(0, std::numeric_limits<int>::max()));
  return DungeonRun(beginRun(offeredDungeon()), Random(seed));
} catch (const std::exception& failure) {
  const std::string who = saved<PartyMember>().is_RearPartyOpened ? "RearStageController" : "StageController";
  BacktraceLogger::LogWithRCValue(fill("[{0}.OnEnable] で致命的な例外が発生: {1}", {who, failure.what()}));
  return std::nullopt;
}

void StageController::showRun() {
  adventureRecord->Run_ClearAllRecordText();
  adventureRecord->Close_AdventureRecordScreen();
  view->show(&*run_);
  panels_->show(*run_);
  growth->accompany(&*run_);
  header->show(run_->stage());
  const Currency prize = run_->stage().setup.rules->specialDrop;
  showInHeader(prize);
  // The warning names this dungeon's special drop, so it is written anew for each run.
  present(object(),
          {{"retreatWarning",
            fill("撤退すると、拾ったゴールドや魔石、{0}は\nすべて失われます。経験値は残ります。", {nameOf(prize)})}});
  result->object().hide();
  dungeon_Attack_Parent->hide();
  battle_Parent->show();
  object().act("Run_BattleDungeonBGM");
}

// Rainbow crystals always stand there; blue spirit stones take the place of the stones.
void StageController::showInHeader(Currency prize) {
  blueSpritStoneFrame->show(prize == Currency::BlueSpriteStone);
  stoneFrame->show(prize != Currency::BlueSpriteStone);
}

void StageController::setSpeed(int speed) {
  // Without a run the speed is dropped, not remembered here.
  if (run_) run_->setSpeed(speed);
}

void StageController::update() {
  // The ended() test also keeps the result from opening twice: the frame that ends the run opens
  // it, and later frames stop here.
  if (!run_ || run_->ended() || world().clock.timeScale() == 0) return;
  for (const RunEvent& event : run_->advance()) tell(event);
  header->show(run_->stage());
  panels_->follow();
  if (run_->ended()) OpenResultPanel();
}

void StageController::tell(const RunEvent& event) {
  // Credited first, so the widgets hear of an event whose gains are already booked.
  credit(event);
  view->tell(event);
  panels_->tell(event);
  adventureRecord->tell(event, run_->stage());
}

void StageController::OpenResultPanel() {
  growth->Close_BattleGrowth();
  // The result is credited before the panel opens, and the save is asked for last so that it
  // includes the credit.
  const RunResult ending = creditResult(*run_);
  if (!ending.cleared && saved<MenuData>().is_AdventureRecordOpen_Active) adventureRecord->openAfterWipeOut();
  if (ending.asksForReview) world().phone->askForReview();
  result->open(ending);
  object().act("RewardCheck");
  if (ending.startsStory) object().act("StartFloor1000Story");
  saveSoon();
}

void StageController::leaveRun() {
  // Has to come before the reset, because it looks at run_ to decide whether to save.
  keepWhatWasEarned();
  view->show(nullptr);
  growth->accompany(nullptr);
  run_.reset();
}

// Experience and counted kills stay the player's, whatever becomes of the run.
void StageController::keepWhatWasEarned() {
  // A run that has ended was already put down for saving by OpenResultPanel().
  if (run_ && !run_->ended()) saveSoon();
}

}  // namespace mirewell
