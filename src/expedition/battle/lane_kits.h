// What the lane battle makes of the characters' kits: its own arithmetic, and the skills that work nowhere else.
#pragma once

#include <optional>
#include <string_view>

#include "battle/figure.h"
#include "expedition/treasures.h"

namespace mirewell {

struct LaneKit {
  std::string_view key;
  std::optional<HitKind> kind = {};  // where it is not the kit's
  bool tank = false;                 // defence counts by whole tenths
  int healDivisor = 12;
  Number slowSeconds = 0, slowPercent = 0;  // of whoever is struck
  Number costChance = 0;                    // in percent, of a cost point for a strike
  Number costEvery = 0, cost = 0;           // so many points every so many seconds
};
const LaneKit& laneKit(const CharacterRow& character);

// The character as the treasures make it. Who does not stand in front has less HP here.
Figure laneFigure(FigureValues values, const HeldTreasures& treasures);

// A hit is worth more the longer the striker waits for it. The hits of one strike share the interval.
int64_t scaledHit(int64_t amount, const Figure& striker, float interval);

}  // namespace mirewell
