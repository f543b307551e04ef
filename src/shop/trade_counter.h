// The window in which the player says how much is sold or exchanged: scenes/shop/trade_counter.xml.
#pragma once

#include <functional>
#include <optional>

#include "engine/widgets.h"
#include "shop/trade.h"

namespace mirewell {

struct Deal {
  std::string ware, details;           // what the window is about
  std::optional<TradeRate> rate = {};  // lets the player count
  // All there can be. Beside a rate it is the player's choice to use subordinate materials.
  std::function<Quote()> whole = {};
  int64_t wanted = 1;  // the count with which it opens, if the player can pay it
};

class TradeCounter : public Component {
 public:
  void open(Deal deal);
  void GetValueChanged_Slider();
  Task<> Button_RunExchange();
  ACTIONS(GetValueChanged_Slider, Button_RunExchange)

  void update() override;

 private:
  bool takesWhole() const { return !deal_.rate || useSubordinateMaterial->on(); }
  void showQuote();

  Deal deal_;
  Quote quote_;
  bool payable_ = false;
  Wired<NumberChooser> count_{this};
  Wired<Toggle> useSubordinateMaterial{this, "useSubordinateMaterial"};
  Wired<Button> button_RunExchange{this, "button_RunExchange"};
};
COMPONENT(TradeCounter);

}  // namespace mirewell
