// What tells the main dungeon from the rear one. Both are the same run on the same screens; each is one row of these.
#pragma once

#include <array>
#include <string>

#include "dungeon/run/enemies.h"
#include "economy/currency.h"
#include "records/party_member.h"

namespace mirewell {

// An amount with an artifact's share more. The two round differently.
inline int64_t more(int64_t amount, float share) {
  return static_cast<int64_t>((1 + share) * static_cast<float>(amount));
}
inline int64_t withShare(int64_t amount, float share) {
  return amount + static_cast<int64_t>(share * static_cast<float>(amount));
}

// How often enemies leave the dungeon's special drop: so many of the numbers that can be drawn win.
struct SpecialOdds {
  int monster = 0, skippedMonster = 0, monsterNumbers = 1;
  int boss = 1, bossNumbers = 1;
  bool artifactsHelp = false;
};

// Where a skip pays otherwise than the floors would have.
struct SkipRules {
  bool firstHundredRaisesSum = false;  // artifacts raise what its floors bring together, not what each monster does
  int rareGold = 0;                    // what a rare monster's gold grows from; 0: from its hundred's gold
};

struct DungeonRules {
  bool rear = false;  // whose party, settings and highest floor it goes by
  int lastFloor = 0;
  std::string scenery;  // how the pictures of its floors are called

  // --- the party ---
  // By their order among those of their kind, so that they do not stand on one spot.
  std::array<float, rearFrames> shootersReach{}, flyersReach{};
  float wayBetweenFrames = 0, secondsBetweenEntries = 0;  // of the figures, at the start of a run
  float flyersHeight = 0;

  // --- loot ---
  int rareStageOdds = 0;  // a rare stage is one in so many floors, a hundred times over
  Currency specialDrop = Currency::RainbowCrystal;
  SpecialOdds specialOdds;
  int64_t (*monsterGold)(int64_t gold, float Gorgon) = more;
  SkipRules skip;

  // --- what is told and kept ---
  std::string rareLine, skippedRareLine;  // {0}: what was found; {1}: the gold
  int firstReviewFloor = 0;               // from here on, each new hundred asks for a review
  std::string newHundredLine;             // for the log; {0}: the floor
  bool savesSpeedAtOnce = false;

  EnemyTable enemies;
};
const DungeonRules& mainDungeon();
const DungeonRules& rearDungeon();

// Each hundred floors have six pictures that take turns, "floor_100_1" to "floor_100_6", and their boss's, "floor_100".
constexpr int picturesOfAHundred = 6;
std::string floorPicture(const DungeonRules& rules, int floor);

}  // namespace mirewell
