// The screens of a journey under way. They only ask and show: run/journey.cpp decides what comes when.
#pragma once

#include "engine/animation.h"
#include "expedition/battle/lane_battle_screen.h"
#include "expedition/journey_board.h"
#include "expedition/run/journey.h"

namespace mirewell {

// Stands between the journey and the player. The Traveller overrides are tasks the journey waits
// on, and the button methods hand answer() the question they belong to, with the tapped row where
// there is a list. Such an answer is a position in the list that came with the question, so rows
// must keep that list's order: journey.cpp looks the number up with at().
class WorldMapScreenDirector : public Component, private Traveller {
 public:
  void begin(const Difficulty& difficulty);
  // Null while run_ is empty. The pointer leads into run_ itself, so it must not be kept once run_
  // is emptied or filled anew.
  ExpeditionRun* run() { return run_ ? &*run_ : nullptr; }

  void SelectSpace();
  void Button_GetTreasure() { answer(Asked::Treasure, offers_->tapped()); }
  void Button_ChoiceCharacter() { answer(Asked::Recruit, candidates_->tapped()); }
  void ButtonAction() { answer(Asked::Action, choices_->tapped()); }
  void Button_BuyDisplayItem() { answer(Asked::Ware, wares_->tapped()); }
  // Leaving the trader answers the same question as buying, with one number past the last row:
  // with six wares, taps give 0 to 5 and leaving gives 6.
  void Run_StartOffToWorldMap() { answer(Asked::Ware, wares_->count()); }
  void Run_ConfirmButtonToWorldMap() { answer(Asked::Confirmation); }
  void Run_GotoNextStage() { answer(Asked::Border); }
  void Button_OpenFailedScreenWithAPLack() { answer(Asked::GivingUp); }
  void UpdateConversationText();
  void OpenTeamMemberScreen();
  void OpenTreasureScreen();
  void OpenModeDetailsScreen();
  void ToggleIconInfo() { legend_->show(!legend_->switchedOn()); }
  void Button_OpenConfirmImmediateRetreat();
  void Button_ReturnToHome() { object().act("Close_Journey"); }
  ACTIONS(SelectSpace, Button_GetTreasure, Button_ChoiceCharacter, ButtonAction, Button_BuyDisplayItem,
          Run_StartOffToWorldMap, Run_ConfirmButtonToWorldMap, Run_GotoNextStage, Button_OpenFailedScreenWithAPLack,
          UpdateConversationText, OpenTeamMemberScreen, OpenTreasureScreen, OpenModeDetailsScreen, ToggleIconInfo,
          Button_OpenConfirmImmediateRetreat, Button_ReturnToHome)

 private:
  enum class Asked { Nothing, Space, Treasure, Recruit, Action, Ware, Confirmation, Border, GivingUp };
  // The first fitting tap is the answer; all others come to nothing.
  Task<size_t> answerTo(Asked question);
  Task<size_t> answerIn(const char* window, Asked question);
  // `choice` stays 0 for questions with a single possible answer, such as Confirmation or Border.
  void answer(Asked question, size_t choice = 0);

  Task<> play();
  void celebrate();
  void showStanding();
  void showCounter(const char* id, int value);
  void showPage(std::string_view page);
  Task<> holdTouches(double forSeconds);

  Task<size_t> chooseSpace(const std::vector<int>& next) override;
  Task<size_t> chooseTreasure(const Treasures& offers) override;
  Task<size_t> chooseRecruit(const Companions& candidates) override;
  Task<size_t> chooseAction(const std::vector<TaleChoice>& choices) override;
  // Asked again after each purchase or refusal with the same list, in which sold wares keep their
  // places. An empty answer is what ends the trade.
  Task<std::optional<size_t>> chooseWare(const std::vector<Ware>& wares) override;
  // `decided` has to be called before this task finishes: battle() reads the outcome straight
  // afterwards, and the callback refers to its local variables.
  Task<> fight(LaneSetup setup, std::function<void(const LaneOutcome&)> decided) override;
  void see(const Scenery& scenery) override;
  void seeSpoils(const Spoils& spoils) override;
  Task<> showResult(Happening happening) override;
  Task<> refuse(JourneyLack lack) override;
  // The next map is opened once this task has finished, so until then the run still holds the old
  // one.
  Task<> crossBorder() override;

  // Has to be filled with emplace: ExpeditionRun holds a reference to its difficulty and so cannot
  // be assigned.
  std::optional<ExpeditionRun> run_;
  Asked asked_ = Asked::Nothing;
  size_t answer_ = 0, conversationCount = 0;

  Wired<LaneBattleScreen> laneScreen_{this, "td_Parent"};
  Wired<JourneyBoard> board_{this};
  Wired<Object> map_{this, "wolrdMap_Parent"}, page_{this, "otherTDScreen_BG"}, legend_{this, "iconInformation"};
  Wired<Object> result_{this, "expeditionResultCanvas"}, details_{this, "runDetailsCanvas"};
  Wired<Rows> offers_{this, "treasureOffers"}, choices_{this, "taleChoices"}, wares_{this, "traderWares"};
  Wired<Rows> candidates_{this, "charaChoiceList"};
};
COMPONENT(WorldMapScreenDirector);

}  // namespace mirewell
