// Labels that follow the purse by themselves: <balance> and <price> in scenes/blocks.
#pragma once

#include <optional>

#include "economy/purse.h"
#include "engine/widgets.h"

namespace mirewell {

// A counter with motions="rise" swells and chimes. Not for what trickles in by the second: that is no news.
void answerRise(Object& counter);

class BalanceLabel : public Component {
 public:
  void configure(Attributes& attributes) override;
  void awake() override;
  void onEnable() override {
    shown_.reset();
    update();
  }
  void update() override;

 private:
  Currency currency_ = Currency::Gold;
  std::optional<int64_t> shown_;
};
COMPONENT(BalanceLabel);

// A picture and an amount, in the middle of their place.
class PriceLabel : public Component {
 public:
  void set(Amount price);
  void set(int64_t amount) { set({price_.kind, amount}); }  // of the currency that the scene file names

  void configure(Attributes& attributes) override;
  void awake() override { set(price_); }
  void onEnable() override { update(); }
  void update() override;
  void draw(Painter& painter) override;

 private:
  Wired<Picture> picture_{this, "pricePicture"};
  Wired<Text> text_{this, "priceAmount"};
  Amount price_;
  std::optional<Funds> funds_;  // none for a reward
  std::optional<bool> short_;
};
COMPONENT(PriceLabel);

}  // namespace mirewell
