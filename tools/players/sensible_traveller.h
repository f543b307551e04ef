// A player of journeys without a window, for simulations. It knows the tales and looks after its action points, as
// someone does who travels every day, but it plans no further than it can see and does not aim at the sub missions.
#pragma once

#include "expedition/run/journey.h"

namespace mirewell {

// Plays one journey with the player's records, battles and all, and credits what it earns.
JourneyReport playJourney(const Difficulty& difficulty, Random& random);
// The same for whoever wants to look at the run afterwards.
JourneyReport playJourney(ExpeditionRun& run);

}  // namespace mirewell
