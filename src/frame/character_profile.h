// Who the selected character is and what it can do: picture, name, total level and both skills.
#pragma once

#include "characters/selection.h"
#include "engine/widgets.h"

namespace mirewell {

class CharacterProfile : public Component {
 public:
  void awake() override;
  void onEnable() override { refresh(); }

 private:
  void refresh();

  Wired<SelectedCharacter> selected{this};
  Wired<Object> characterInFrame{this, "characterInFrame"}, noCharacterFrame{this, "noCharacterFrame"};
  Wired<Picture> standingCharacter{this, "standingCharacter"};
  Wired<Picture> charaAttribute_Icon{this, "charaAttribute_Icon"}, charaRole_Image{this, "charaRole_Image"};
  Wired<Text> charaName{this, "charaName"}, total_Level_TMP{this, "total_Level_TMP"};
  Wired<Text> attackName{this, "attackName"};  // healers heal with their attack
  Wired<Text> mainSkillLevel_TMP{this, "mainSkillLevel_TMP"}, mainSkillDetails_TMP{this, "mainSkillDetails_TMP"};
  Wired<Text> subSkillLevel_TMP{this, "subSkillLevel_TMP"}, subSkillDetails_TMP{this, "subSkillDetails_TMP"};
};
COMPONENT(CharacterProfile);

}  // namespace mirewell
