// Says for a moment what was just received, or why not. Most balances are out of sight behind a window, or nowhere on
// the screen.
#pragma once

#include "economy/reward.h"
#include "engine/widgets.h"

namespace mirewell {

// "虹結晶×100", "加護の最大値+2"
std::string rewardText(Currency kind, const std::string& amount);

// scenes/frame/receipt.xml, laid over the list that pays. It takes no taps.
class Receipt : public Component {
 public:
  void show(const Reward& reward);
  void show(const std::string& picture, const std::string& text);  // anything else that needs no answer

  void awake() override;
  void onDisable() override { slip_->hide(); }

 private:
  Wired<Object> slip_{this, "receiptSlip"};
};
COMPONENT(Receipt);

}  // namespace mirewell
