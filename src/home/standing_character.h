// Who stands on the home screen: the character that the player has chosen, else the first one there is.
#pragma once

#include "engine/widgets.h"

namespace mirewell {

class Standing_Chara_Change : public Component {
 public:
  void onEnable() override { Sprite_Controll(); }
  void Sprite_Controll();

 private:
  Wired<Picture> standing_Character{this, "standing_Character"}, blink{this, "standing_Character_Blink"};
};
COMPONENT(Standing_Chara_Change);

}  // namespace mirewell
