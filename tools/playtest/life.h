// One player's life, from a new game on, with three visits a day.
#pragma once

#include "regular.h"

namespace mirewell {

Diary live(uint64_t seed, const Manner& manner, int days);
// Leaves the saves of the last evening in the folder. Gives the time of the next morning's visit.
Moment liveAndKeep(uint64_t seed, int days, const std::string& folder);

}  // namespace mirewell
