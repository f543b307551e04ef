// Repairs of characters whose stored values went wrong in earlier versions of the game.
#pragma once

#include "records/character_data.h"

namespace mirewell {

// Gives a character its fixed values back and computes its stats and prices anew from its levels. What the player has
// made of it stays. Only the characters of the first version can need it; the others are left as they are.
void repairStatus(CharacterModel& character);

// Quenna grew too slowly in attack, Tsubaki started too low. Does nothing to a sound character.
void repairAttack(CharacterModel& character);

}  // namespace mirewell
