// How characters grow: what a level gives, what it costs and where it ends.
#pragma once

#include "engine/task.h"
#include "records/character_data.h"

namespace mirewell {

// Each of the four stats has a level of its own, and each ends here.
int levelCap(const CharacterModel& character);

// The sum of the four levels, by which characters are compared.
int totalLevel(const CharacterModel& character);

// How many levels the player buys at a press: 1, 5 or 10. A stored number may be any.
int levelUpBurst(int stored);
int nextLevelUpBurst(int burst);

// One press of a level-up button raises a stat by as many levels as the burst says, or by what is left below the cap.
// A press is bought whole or not at all.
float valueAfterPress(const CharacterModel& character, StatKind kind, int burst);
int64_t priceOfPress(const CharacterModel& character, StatKind kind, int burst);
// The player's press: pays from the purse. False when nothing was bought.
Task<bool> buyLevelUp(CharacterModel& character, StatKind kind, int burst);
// The same out of `exp`, to reckon with.
bool pressLevelUp(CharacterModel& character, StatKind kind, int burst, int64_t& exp);

// Back to level 1 with the stats of that level. Gives the experience that the levels had cost.
int64_t resetLevels(CharacterModel& character);

// Computes a stat anew from its value at level 1.
void regrow(CharacterModel& character, StatKind kind);
// The same for all four stats and the price of the next level.
void regrow(CharacterModel& character);

}  // namespace mirewell
