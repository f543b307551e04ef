// Who the selected character is and what it can do: picture, name, total level and both skills.
#pragma once

#include "characters/selection.h"
#include "engine/widgets.h"

namespace mirewell {

const char* statName(const CharacterRow& character, StatKind kind);  // healers heal with their attack
std::string starsText(int rarity);

// Fills a screen that introduces a character: a picture "introPortrait", frame/name_plate.xml and
// frame/skill_texts.xml.
void introduce(Object& screen, const CharacterRow& character, int mainSkillLevel, int subSkillLevel);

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
  Wired<Text> attackName{this, "attackName"};
};
COMPONENT(CharacterProfile);

}  // namespace mirewell
