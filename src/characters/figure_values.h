// What a character of the player's brings into a fight.
#pragma once

#include "battle/figure.h"
#include "characters/battle_status.h"

namespace mirewell {

FigureValues figureValues(const CharacterModel& character, const Belongings& owned, const StatusOptions& options);

}  // namespace mirewell
