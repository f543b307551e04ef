// The screen of a lane battle, `td_Parent`. Its one entry shows it over everything, plays the battle with its music and
// its ending, and hides it again:
//
//   Wired<LaneBattleScreen> laneScreen{this, "td_Parent"};
//   const LaneOutcome outcome = co_await laneScreen->fight(setup);
//
// The music follows the screens that are shown, so the caller hides its map meanwhile.
#pragma once

#include <functional>
#include <optional>

#include "engine/animation.h"
#include "engine/clock.h"
#include "expedition/battle/battlefield_view.h"

namespace mirewell {

class LaneBattleScreen : public Component {
 public:
  // `decided` hears the outcome in the step in which it is certain, before the ending is shown: the place to pay and
  // save what must not be lost when the game is closed during the show.
  Task<LaneOutcome> fight(LaneSetup setup, std::function<void(const LaneOutcome&)> decided = {});
  LaneBattle* battle() { return battle_ ? &*battle_ : nullptr; }

  // Starts the waves and the cost. Whoever offers "Run_TutorialTDPart" is asked instead, and calls this when it is
  // done.
  void BeginLaneBattle();

  void Button_SummonHandChara();
  void Run_CostRankUp();
  void Button_UPCharaGenePos() { view_->moveChoice(-1); }
  void Button_DownCharaGenePos() { view_->moveChoice(1); }
  void Button_SpeedUP() { setSpeed(speed_ + 1); }
  void Button_SpeedDown() { setSpeed(speed_ - 1); }
  void Button_OpenPauseWindow() { open(*pause_Canvas); }
  void Button_ClosePauseWindow() { pause_Canvas->hide(); }
  void Button_OpenRetreatWindow() { open(*setting_Parent); }
  void Button_CloseRetreatWindow() { setting_Parent->hide(); }
  void Button_OpenConfirmImmediateRetreat() { open(*confirmImmediateRetreatScreen); }
  void Button_CloseConfirmImmediateRetreat() { closeWindows(); }
  void Button_ImmediateRetreat() { battle_->leave(); }
  void Open_expeditionResultEffect_Parent() { ending_->hide(); }
  ACTIONS(BeginLaneBattle, Button_SummonHandChara, Run_CostRankUp, Button_UPCharaGenePos, Button_DownCharaGenePos,
          Button_SpeedUP, Button_SpeedDown, Button_OpenPauseWindow, Button_ClosePauseWindow, Button_OpenRetreatWindow,
          Button_CloseRetreatWindow, Button_OpenConfirmImmediateRetreat, Button_CloseConfirmImmediateRetreat,
          Button_ImmediateRetreat, Open_expeditionResultEffect_Parent)

  void update() override;
  void onDisable() override;

 private:
  void enter(LaneSetup setup);
  bool covered() const;
  void open(Object& window);
  void closeWindows();
  void setSpeed(int step);
  Task<> showEnding(LaneEnd end);
  void showStanding();
  void showCost();
  void showCard(Object& slot, const std::optional<LaneCard>& card) const;

  std::optional<LaneBattle> battle_;
  int speed_ = 0;  // the place among the speeds
  Clock::Hold hold_;

  Wired<BattlefieldView> view_{this};
  Wired<Rows> hand_{this, "laneHand"};
  Wired<Gauge> carGauge_{this, "laneCarGauge"}, foeGauge_{this, "laneFoeGauge"}, costGauge_{this, "TD_CostGauge_Image"};
  Wired<Button> rankUp_{this, "Run_CostRankUp"};
  Wired<Object> pause_Canvas{this, "pause_Canvas"}, setting_Parent{this, "setting_Parent"};
  Wired<Object> confirmImmediateRetreatScreen{this, "confirmImmediateRetreatScreen"}, ending_{this, "laneEnding"};
  Wired<Particles> confetti_{this, "laneConfetti"};
};
COMPONENT(LaneBattleScreen);

}  // namespace mirewell
