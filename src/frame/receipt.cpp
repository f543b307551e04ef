#include "frame/receipt.h"

#include "core/number_text.h"
#include "engine/animation.h"

namespace mirewell {

std::string rewardText(Currency kind, const std::string& amount) {
  return nameOf(kind) + std::string(kind == Currency::MaxStamina ? "+" : "×") + amount;
}

void Receipt::awake() {
  slip_->get<Animator>()->onEnd([this] { slip_->hide(); });
}

void Receipt::show(const Reward& reward) {
  present(object(), {{"receiptPicture", pictureOf(reward.kind)},
                     {"receiptText", rewardText(reward.kind, numberText(reward.amount))},
                     {"receiptSlip", true}});
  slip_->get<Animator>()->restart("received");
}

}  // namespace mirewell
