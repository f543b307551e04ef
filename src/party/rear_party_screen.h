// The rear party on the party screen: the way there and back, and the frames that have to be bought.
#pragma once

#include "engine/widgets.h"
#include "party/party_screen.h"

namespace mirewell {

// The rear party is there once the main dungeon's last floor has been reached.
class FrontOrRearChecker : public Component {
 public:
  void onEnable() override;
  void Button_ToRearParty();
  void Button_ToFrontParty();
  ACTIONS(Button_ToRearParty, Button_ToFrontParty)

 private:
  void turnTo(Formation::Side side);

  Wired<Party_Formation_Director> party{this};
  Wired<GrowthWindows> growthWindows{this};
};
COMPONENT(FrontOrRearChecker);

class RearPartyFrameUnlockDirector : public Component {
 public:
  Task<> Button_OpenUnlockFrameScreen();
  ACTIONS(Button_OpenUnlockFrameScreen)
};
COMPONENT(RearPartyFrameUnlockDirector);

}  // namespace mirewell
