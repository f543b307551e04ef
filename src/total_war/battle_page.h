// The battle page: steps the battle, shows its total, seconds and rank, and hands over to the result. The game's pace
// and the music are this page's for as long as it is shown, and are given back however it is left.
#pragma once

#include <optional>

#include "engine/animation.h"
#include "engine/clock.h"
#include "total_war/result_page.h"
#include "total_war/war_field.h"

namespace mirewell {

class TotalDamageManager : public Component {
 public:
  void begin();  // shows the page

  Task<> Button_GameSpeedUp() { return GameSpeedChange(+1); }
  Task<> Button_GameSpeedDown() { return GameSpeedChange(-1); }
  ACTIONS(Button_GameSpeedUp, Button_GameSpeedDown)

  void onDisable() override;

 private:
  Task<> fight();
  Task<> finish();
  Task<> GameSpeedChange(int by);
  void GameSpeedSetting();
  void showStep();
  void UpdateProgressBar(const Purification& reached);
  void PlayBreakingAnimation(int passed);

  Wired<WarField> field_{this};
  Wired<ResultCanvasDirector> result_{this, "warResultPage"};
  Wired<Button> faster_{this, "Button_GameSpeedUp"}, slower_{this, "Button_GameSpeedDown"};
  Wired<Plate> frontBar_{this, "warFrontBar"}, backBar_{this, "warBackBar"};
  Wired<Object> barEdge_{this, "warBarEdge"};
  Wired<Animator> effects_{this, "warRankEffects"}, tenthRank_{this, "warTenthRank"};
  Wired<Particles> confetti_{this, "warRecordConfetti"};

  std::optional<WarBattle> battle_;
  int rank_ = 1;  // that is being fought
  Clock::Hold timeOver_;
};
COMPONENT(TotalDamageManager);

}  // namespace mirewell
