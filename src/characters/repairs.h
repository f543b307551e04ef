// Whatever follows from a table is computed anew when a game is loaded: a table that is tuned holds for old saves, too.
#pragma once

#include "records/character_data.h"

namespace mirewell {

// Lets a character follow the master table, and computes its stats, its prices and its potential from its levels. What
// the player has made of it stays.
void repairStatus(CharacterModel& character);

}  // namespace mirewell
