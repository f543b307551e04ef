// A text that shows one of the player's balances and follows it by itself.
#pragma once

#include <cstdint>
#include <optional>

#include "engine/widgets.h"

namespace mirewell {

struct Balance;

// <text components="BalanceLabel" balance="totalGold"/>
class BalanceLabel : public Component {
 public:
  void configure(Attributes& attributes) override;
  void onEnable() override { refresh(); }
  void update() override { refresh(); }

 private:
  void refresh();

  const Balance* balance_ = nullptr;
  std::optional<int64_t> shown_;
};
COMPONENT(BalanceLabel);

}  // namespace mirewell
