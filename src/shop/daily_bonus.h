// The daily bonus in the shop: a card that is there until the bonus of the day is claimed.
#pragma once

#include "engine/widgets.h"

namespace mirewell {

class LoginBonusController : public Component {
 public:
  void Get_LoginBonusRC100();
  ACTIONS(Get_LoginBonusRC100)

  void onEnable() override { update(); }
  void update() override;

 private:
  Wired<Object> dailyBonusOpen{this, "dailyBonusOpen"}, dailyBonusReceived{this, "dailyBonusReceived"};
};
COMPONENT(LoginBonusController);

}  // namespace mirewell
