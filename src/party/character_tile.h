// A character's small card, in the party's frames and in every list of characters.
#pragma once

#include "core/characters.h"
#include "engine/widgets.h"

namespace mirewell {

class CharacterTile : public Component {
 public:
  void show(const CharacterModel* character);  // null for an empty place
  const std::string& character() const { return name_; }

 private:
  Wired<Object> noCharacter{this, "noCharacter"}, card{this, "characterCard"};
  Wired<Picture> face{this, "face"}, charaAttribute_Icon{this, "charaAttribute_Icon"}, charaRole{this, "charaRole"};
  Wired<Text> charaName{this, "charaName"}, total_Level_TMP{this, "total_Level_TMP"};
  std::string name_;
};
COMPONENT(CharacterTile);

}  // namespace mirewell
