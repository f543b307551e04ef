// The floors below the start of a run: the party has been there, and gets what it would have won again.
#pragma once

#include "dungeon/run/stage.h"

namespace mirewell {

// The full hundred at or below the floor that the skip goes by; the first floor when there is none.
int startFloor(int skipFrom);

// Plays the floors below the stage's by the dice alone. Their loot goes into the run's totals and events.
void skipFloors(Stage& stage);

}  // namespace mirewell
