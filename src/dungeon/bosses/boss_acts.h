// What bosses do beside striking, as their table says.
#pragma once

#include "dungeon/run/stage.h"

namespace mirewell {

void startBoss(Stage& stage, Enemy& boss);
void countStrike(Stage& stage, Enemy& boss);  // one that found someone
void passTime(Stage& stage, Enemy& boss);
// True when the boss's shield took the hit. The one after its last breaks it.
bool shieldTakes(Stage& stage, Enemy& boss, int frame);
void releaseParty(Stage& stage);  // from what has slowed it, when the boss falls

}  // namespace mirewell
