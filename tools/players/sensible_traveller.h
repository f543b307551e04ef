// A player of journeys without a window, for simulations. It knows the tales and looks after its action points, as
// someone does who travels every day, but it plans no further than it can see and does not aim at the sub missions.
#pragma once

#include "expedition/run/journey.h"

namespace mirewell {

struct PlayedJourney : JourneyReport {
  float seconds = 0;  // what it takes a person who fights at speed ×10, with the time to read and choose
};

// Plays one journey with the player's records, battles and all, and credits what it earns.
PlayedJourney playJourney(const Difficulty& difficulty, Random& random);

}  // namespace mirewell
