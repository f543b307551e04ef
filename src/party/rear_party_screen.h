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
  Wired<Object> frontParty_Parent{this, "frontParty_Parent"}, rearParty_Parent{this, "rearParty_Parent"};
  Wired<Object> formationButtons{this, "formationButtons"}, rearPartyTitle{this, "rearPartyTitle"};
  Wired<Object> buttonToRearParty{this, "buttonToRearParty"}, buttonToFrontParty{this, "buttonToFrontParty"};
  Wired<Object> afterFloor1000ClearUnlockImage{this, "afterFloor1000ClearUnlockImage"};
};
COMPONENT(FrontOrRearChecker);

class RearPartyFrameUnlockDirector : public Component {
 public:
  void Button_OpenUnlockFrameScreen();
  void Button_CloseUnlockFrameScreen() { show(false); }
  void Button_RunUnlockFrame();
  ACTIONS(Button_OpenUnlockFrameScreen, Button_CloseUnlockFrameScreen, Button_RunUnlockFrame)

 private:
  void show(bool open);

  Wired<Object> unlockFrameScreen_Parent{this, "unlockFrameScreen_Parent"};
  Wired<Text> ConsumeBlueSpritStoneCount_TMP{this, "ConsumeBlueSpritStoneCount_TMP"};
  Wired<Button> button_RunUnlockFrame{this, "button_RunUnlockFrame"};
  Wired<Object> rainbowCrystalFrame{this, "rainbowCrystalFrame"}, blueSpritStoneFrame{this, "blueSpritStoneFrame"};
};
COMPONENT(RearPartyFrameUnlockDirector);

}  // namespace mirewell
