/*
 * Presents a picture and a line of text on a slip and restarts the slip's animation, whose end
 * hides it again. A newer receipt replaces what the slip still shows.
 */
#include "frame/receipt.h"

#include "core/number_text.h"
#include "engine/animation.h"

namespace mirewell {

std::string rewardText(Currency kind, const std::string& amount) {
  return nameOf(kind) + std::string(kind == Currency::MaxStamina ? "+" : "×") + amount;
}

void Receipt::awake() {
  // Registered once here; without it the slip would stay.
  slip_->get<Animator>()->onEnd([this] { slip_->hide(); });
}

void Receipt::show(const Reward& reward) {
  show(pictureOf(reward.kind), rewardText(reward.kind, numberText(reward.amount)));
}

void Receipt::show(const std::string& picture, const std::string& text) {
  present(object(), {{"receiptPicture", picture}, {"receiptText", text}, {"receiptSlip", true}});
  slip_->get<Animator>()->restart("received");
}

}  // namespace mirewell
