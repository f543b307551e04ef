// What stamina brings back of the crystals that it was bought with.
#pragma once

#include "dungeon/run/rules.h"

namespace mirewell {

struct Crystals {
  double found = 0;  // with monsters and bosses
  double rare = 0;   // on rare stages, of which one run in a dozen meets one
};

// The mean for so much stamina, spent with the player's artifacts on runs that skip to their goal.
Crystals crystalsFor(int stamina, const DungeonRules& rules, int goal);

}  // namespace mirewell
