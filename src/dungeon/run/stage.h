// The stage of a run: who stands where, on which floor, and what the run has brought so far. Screens read it; the rules
// of the run change it.
#pragma once

#include <optional>
#include <vector>

#include "battle/figure.h"
#include "battle/line.h"
#include "dungeon/run/game_speed.h"
#include "dungeon/run/rules.h"
#include "dungeon/run/run_events.h"

namespace mirewell {

// The artifacts that change a run: shares, or whole numbers.
struct RunArtifacts {
  float Sleipnir = 0, Osiris = 0, Loki = 0, Solomon = 0, YogSothoth = 0, Norn = 0, Carbunclo = 0, GoldenPowder = 0;
  float Gorgon = 0, Andvaranaut = 0;
  int Areion = 0, Gungnir = 0, Gram = 0;
};

// What a limitation gives the enemies.
struct Handicaps {
  float monsterAttack = 0, monsterDefence = 0, bossAttack = 0, bossDefence = 0;
};

// All that a run needs to know.
struct RunSetup {
  const DungeonRules* rules = nullptr;
  std::array<std::optional<FigureValues>, rearFrames> party;
  int openFrames = frontFrames;  // enemies choose among so many places
  int goal = 1;
  int skipFrom = 0;  // the floor that the skip goes by; 0: the run starts on floor 1
  int speed = 1;
  RunArtifacts artifacts;
  Handicaps handicaps;

  bool isQuick() const { return speed == highestSpeed; }
  Pace pace() const { return {.interval = isQuick() ? 0.5f : 1, .Sleipnir = artifacts.Sleipnir}; }
};

struct PartyFigure : Figure {
  using Figure::Figure;
  int frame = 0;
  Body body;
  int floor = 1;     // figures reach a new floor one after another
  float reach = 0;   // of those who shoot, fly or heal
  float stride = 1;  // what slowing strikes have left of the speed of those who touch
  Ticks nextAct = 0;
  Ticks fallsAt = never;
  bool fallen = false;
  bool fighting = false;  // stands and acts, or is about to swing

  bool waiting = false;  // for its turn to enter the run
  Hop hop;               // thrown back by the touch of an enemy

  bool stands() const { return !fallen && !waiting; }
};

// What a boss remembers of its table.
struct BossState {
  int strikes = 0, seconds = 0;  // counted towards its moves
  int64_t firstHp = 0;           // what its bar counts as full
  Ticks nextSecond = 0, nextHeal = 0;
  bool shielded = false;
  int shield = 0;  // hits that the shield still takes
  float slow = 0;  // by which a blow at the whole party slows it
  float resistance = 0;
  struct Servants {
    float share = 0, interval = 0;
    std::vector<Ticks> next;  // when each of them strikes
  } servants;
  // Moves that work later: after some game time, or when their picture has come so far.
  struct Pending {
    const BossMove* move = nullptr;
    Ticks at = 0;
    int64_t step = 0;
  };
  std::vector<Pending> pending;
};

struct Enemy : Fighter {
  const EnemyRow* row = nullptr;
  const AttackLoop* loop = nullptr;
  const Draw* draw = nullptr;
  const BossRow* boss = nullptr;  // none for monsters
  bool rare = false;
  Body body;
  Loot loot;
  Ticks nextStrike = 0;
  int strikes = 0;     // that found someone, since the last deadly one
  bool dying = false;  // it still strikes, but cannot be hit
  Ticks goneAt = never;
  BossState state;
};

struct RunTotals {
  int64_t exp = 0, gold = 0, stone = 0;
  int special = 0;  // of the dungeon's special drop
};

struct Stage {
  RunSetup setup;
  Random random;
  Ticks now = 0, before = 0;  // this step and the last one
  int64_t step = 0;           // of real time
  int floor = 1;
  bool rareStage = false;          // the next floor is one
  std::vector<PartyFigure> party;  // by frame, the fallen too
  std::vector<Enemy> enemies;      // of the current floor
  RunTotals totals;
  std::vector<RunEvent> events;  // of this step
};

}  // namespace mirewell
