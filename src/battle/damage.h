// How an attack becomes a loss of HP. The same for everyone who fights.
#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/random.h"

namespace mirewell {

enum class HitKind : uint8_t { Physics, Magic };

// A hit before it meets anyone: what it takes depends on who is hit.
struct Hit {
  int64_t amount = 0;
  HitKind kind = HitKind::Physics;
  bool critical = false;
};

// The two ways to count a loss; the greater one applies.
struct Blow {
  int64_t through = 0;  // what the defence lets through; 0 when it holds
  int64_t least = 0;    // what every hit takes
  int64_t loss() const { return std::max<int64_t>({through, least, 0}); }
};
// `spared` is the share of the loss that the one who is hit does not take.
Blow blow(int64_t attack, int64_t defence, float spared = 0);

// True with that chance in percent.
inline bool succeeds(int percent, Random& random) { return random.between(1, 100) <= percent; }
// A critical hit is worth half as much again, times `bonus`. `percent` of the hit is taken last, so that nothing is cut
// to a whole number on the way.
Hit critical(int64_t amount, HitKind kind, float ratio, float bonus, Random& random, int percent = 100);

}  // namespace mirewell
