// On the home screen: the way into the dungeon, and from floor 1,000 on the switch between its two sides.
#pragma once

#include "engine/widgets.h"

namespace mirewell {

class DungeonButtonChange : public Component {
 public:
  void Button_ChangeToRear() { offerRear(true); }
  void Button_ChangeFromRear() { offerRear(false); }
  ACTIONS(Button_ChangeToRear, Button_ChangeFromRear)

  void onEnable() override { DungeonButtonCheck(); }

 private:
  void offerRear(bool rear);
  void DungeonButtonCheck();
};
COMPONENT(DungeonButtonChange);

}  // namespace mirewell
