// A character's small card, in the party's frames and in every list of characters.
#pragma once

#include "engine/widgets.h"
#include "records/character_data.h"

namespace mirewell {

class CharacterTile : public Component {
 public:
  void show(const CharacterModel* character);  // null for an empty place
  const std::string& character() const { return name_; }

 private:
  Wired<Object> noCharacter{this, "noCharacter"}, card{this, "characterCard"};
  std::string name_;
};
COMPONENT(CharacterTile);

}  // namespace mirewell
