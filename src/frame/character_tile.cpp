/*
 * Shows either a character's card or the empty place, and remembers the name so that others can
 * ask whom the tile stands for.
 */
#include "frame/character_tile.h"

#include "characters/growth.h"
#include "core/number_text.h"

namespace mirewell {

void CharacterTile::show(const CharacterModel* character) {
  noCharacter->show(!character);
  card->show(character);
  // An empty place has an empty name_, though the object itself stands for "nobody".
  name_ = character ? character->characterName : "";
  object().standFor(character ? name_ : "nobody");
  if (!character) return;
  // The look is chosen by number: rarity 3 takes "rarity3".
  card->get<Plate>()->setLook("rarity" + std::to_string(character->rarity));
  present(object(), {{"face", picture("face", character->row())},
                     {"charaAttribute_Icon", pictureOf(character->charaAttribute)},
                     {"charaRole", pictureOf(character->charaRole)},
                     {"charaName", character->characterName},
                     {"total_Level_TMP", levelText(totalLevel(*character))}});
}

}  // namespace mirewell
