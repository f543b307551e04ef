// The frame of total war: the way in and out, and the turn from the start page to the battle, its result and back.
// The mode lies over the home screen. Battle and result cover the header and the bottom buttons too.
#pragma once

#include "engine/widgets.h"
#include "total_war/battle_page.h"

namespace mirewell {

class TotalWarScreenDirector : public Component {
 public:
  void Open_TotalWarScreen();
  void Close_TotalWarScreen();
  void Button_AttackStart();
  void Close_ResultCanvas();
  void Open_CumulativeRewardCanvas() { cumulativeRewards_->show(); }
  void Open_CumulativeRewardScreen_FromResult();
  ACTIONS(Open_TotalWarScreen, Close_TotalWarScreen, Button_AttackStart, Close_ResultCanvas,
          Open_CumulativeRewardCanvas, Open_CumulativeRewardScreen_FromResult)

  void onEnable() override;

 private:
  Wired<TotalDamageManager> battle_{this, "warBattlePage"};
  Wired<Object> start_{this, "warStartPage"}, result_{this, "warResultPage"};
  Wired<Object> attention_{this, "totalWarAttentionCanvas"}, cumulativeRewards_{this, "cumulativeRewardCanvas"};
};

// The button on the home screen.
class TotalWarEntry : public Component {
 public:
  void Open_TotalWarScreen() { director_->Open_TotalWarScreen(); }
  ACTIONS(Open_TotalWarScreen)

  void onEnable() override { update(); }
  void update() override;

 private:
  Wired<TotalWarScreenDirector> director_{this, "totalWar_Parent"};
  Wired<Object> lock_{this, "totalWarLock"}, call_{this, "totalWarCall"};
};

COMPONENT(TotalWarScreenDirector);
COMPONENT(TotalWarEntry);

}  // namespace mirewell
