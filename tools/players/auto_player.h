// A simple player of lane battles, for tests and simulations. It plays as a person does who has understood the game but
// does not count: ranks while there is calm, a front before those who need one, the side lanes once the centre is safe.
#pragma once

#include "expedition/battle/lane_battle.h"

namespace mirewell {

// A whole battle without a screen. One that nobody can end is left after half an hour of game time.
LaneOutcome playOut(const LaneSetup& setup);

// Does what it would do at this moment.
void playAMove(LaneBattle& battle);

}  // namespace mirewell
