// The window of the cumulative rewards: the next one to receive, and below it all that are to come.
#pragma once

#include "engine/widgets.h"

namespace mirewell {

class CumulativeRewardScreenManager : public Component {
 public:
  Task<> Button_ReceiveReward();
  ACTIONS(Button_ReceiveReward)

  void onEnable() override;

 private:
  void RefreshCumulativeRewardScrollView();
  void NextRewardInfoUpdate();

  Wired<Rows> rows_{this, "cumulativeRewardList"};
  Wired<Scroll> scroll_{this, "cumulativeRewardList"};
  Wired<Button> receive_{this, "Button_ReceiveReward"};
};
COMPONENT(CumulativeRewardScreenManager);

}  // namespace mirewell
