// What the player gets for a mission, a day, a rank or a link:
//
//   if (!claim(missions.is_Received, {Currency::RainbowCrystal, 100})) return;
#pragma once

#include "economy/currency.h"

namespace mirewell {

struct CharacterModel;

using Reward = Amount;

// Marks it, gives it and saves, as one. False when it was marked already: nothing is given then.
bool claim(bool& received, const Reward& reward);
// Gives it and saves, for whoever has just set a mark of another kind, as a count of steps.
void grant(const Reward& reward);
// The character joins the player and counts for the missions. False for one who is there already.
bool welcome(CharacterModel& character);

}  // namespace mirewell
