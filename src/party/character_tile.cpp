/*
 * Fills a small card from a character, or shows an empty place for null, and keeps the name by
 * which other components find the character.
 */
#include "party/character_tile.h"

#include "characters/growth.h"

namespace mirewell {

void CharacterTile::show(const CharacterModel* character) {
  noCharacter->show(!character);
  card->show(character);
  // Set before the return, so an empty place does not answer with the previous character's name.
  name_ = character ? character->characterName : "";
  if (!character) return;
  card->get<Plate>()->setLook("rarity" + std::to_string(character->rarity));
  face->set(picture("face", character->row()));
  charaAttribute_Icon->set("icon_" + character->charaAttribute);
  charaRole->set("icon_" + character->charaRole);
  charaName->set(character->characterName);
  total_Level_TMP->set("Lv." + std::to_string(totalLevel(*character)));
}

}  // namespace mirewell
