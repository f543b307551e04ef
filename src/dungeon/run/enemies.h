// Who lives in a dungeon: its monsters, which grow from floor to floor, and its bosses. The table stands in data/.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/fields.h"
#include "engine/random.h"

namespace mirewell {

// How often an enemy strikes, and whom.
struct AttackLoop {
  float firstWait = 0;
  float interval = 0, fastInterval = 0;  // seconds; the second one at speed 20
  int deadlyEvery = 0;                   // of the strikes that find someone
  std::string draw;                      // key of a Draw
};

// Whom an enemy strikes: a number is drawn, and each place in the order of the frames has its part of the numbers.
struct Draw {
  std::string key;
  int frames = 0;            // for a party with so many open frames; 0: for any
  std::vector<int> highest;  // the highest number that is drawn, by how many are in reach
  std::vector<int> upTo;     // the last number of each place
  size_t place(size_t inReach, Random& random) const;
};

struct Growth {
  double add = 0, times = 1;
  // One step, with each operation rounded to this precision.
  template <class Real>
  int64_t after(int64_t value) const {
    return static_cast<int64_t>((static_cast<Real>(value) + static_cast<Real>(add)) * static_cast<Real>(times));
  }
};

// What the monsters of a hundred floors start from, and how they grow.
struct Band {
  int floor = 1;  // the first one
  int hp = 0, bigHp = 0, attack = 0, defence = 0, exp = 0, gold = 0;
  Growth hpGrowth, attackGrowth, defenceGrowth;  // on every floor
  Growth expGrowth, goldGrowth;                  // on every fifth one
  int skipExp = 0, skipGold = 0;                 // what a skip of these floors pays on top
};

struct EnemyRow {
  std::string key, name, picture;
};

struct MonsterRow : EnemyRow {
  int band = 1;  // the first floor of the hundred where it lives
  bool big = false, rare = false;
};

struct EnemyStrengths {
  int64_t maxHp = 0, attack = 0, defence = 0, magicDefence = 0;
};
struct Loot {
  int64_t exp = 0, gold = 0, stone = 0;
  int special = 0;  // if there are any
};

// What a boss does when it has struck so often, or when so many seconds have passed.
struct BossMove {
  int strike = 0, second = 0;                   // one of the two
  int every = 0, last = 0;                      // and again, up to the last time
  bool once = false;                            // not again when the boss counts its strikes anew
  float later = 0;                              // seconds from then until it works
  int attack = 0;                               // it grows
  int64_t heal = 0;                             // it regains HP
  float resistance = 0;                         // it takes less from magic
  float slow = 0;                               // it raises its shield, whose breaking slows the party by this share
  int strikesAll = 0;                           // it strikes everyone in reach so many times
  int servants = 0;                             // strike on their own
  float servantShare = 0, servantInterval = 0;  // with so much of its attack, every so many seconds
  std::string effect, text;                     // for pictures and logs
  bool due(int count) const;
};

struct BossRow : EnemyRow {
  int floor = 0;
  EnemyStrengths strengths;
  Loot loot;
  AttackLoop loop;
  float shareForAll = 1;  // of its attack, when it strikes everyone
  int64_t healPerSecond = 0;
  bool healsBeyondMax = false;
  int period = 0;  // after so many strikes it counts them anew for its moves; 0: never
  int shield = 0;  // hits that its shield takes
  std::vector<BossMove> moves;
};

struct EnemyTable {
  std::vector<Band> bands;
  std::vector<MonsterRow> monsters;
  std::vector<BossRow> bosses;
  AttackLoop monsterLoop;
  std::vector<Draw> draws;
  bool dropsInSinglePrecision = false;

  const Band& band(int floor) const;  // the last one that begins there or before
  const Draw& draw(const AttackLoop& loop, int openFrames) const;
  const BossRow* boss(int floor) const;
};
EnemyTable readEnemies(const std::string& file);

struct MonsterValues {
  EnemyStrengths strengths;
  Loot loot;
};
// A monster as it stands on that floor, before artifacts and limitations.
MonsterValues monsterValues(const EnemyTable& table, const MonsterRow& monster, int floor);

}  // namespace mirewell
