// What tells the main dungeon from the rear one.
#pragma once

#include <array>

#include "dungeon/run/enemies.h"
#include "economy/currency.h"
#include "records/party_member.h"

namespace mirewell {

struct DungeonRules {
  // By their order among those of their kind, so that they do not stand on one spot.
  std::array<float, rearFrames> shootersReach{}, flyersReach{};
  int rareStageOdds = 0;  // a rare stage is one in so many floors, a hundred times over
  Currency specialDrop = Currency::RainbowCrystal;
  float secondsBetweenEntries = 0;  // of the figures, at the start of a run
  EnemyTable enemies;
};
const DungeonRules& mainDungeon();

}  // namespace mirewell
