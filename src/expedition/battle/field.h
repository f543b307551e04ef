// Who stands where in a lane battle, and what its rules do to them in one step. The screen only reads it.
#pragma once

#include <vector>

#include "battle/line.h"
#include "expedition/battle/cost_pool.h"
#include "expedition/battle/lane_kits.h"
#include "expedition/battle/lane_setup.h"
#include "expedition/battle/lane_tables.h"

namespace mirewell {

enum class Lane : uint8_t { Upper, Centre, Lower };
constexpr std::array allLanes{Lane::Upper, Lane::Centre, Lane::Lower};

// Places along a lane.
namespace lane_x {
constexpr float returned = -0.625f;  // where those stand again who have walked a lane to its end
constexpr float car = 0, summoned = 1.12f, spawned = 16.1f, circle = 16.4f, end = 16.9f;
}  // namespace lane_x

// Rays run at two heights: where those on foot strike, and where flyers do.
constexpr float groundHeight = 0.5f, airHeight = 1.5f;

constexpr Ticks ticksPerLook = 2;  // so often the walkers look whether their way is free
constexpr Ticks ticksToVanish = ticks(0.6f), ticksOfPush = ticks(0.55f);

struct LaneBody : Body {
  int id = 0;  // never given twice in a battle
  Lane lane = Lane::Centre;
  float low = 0, high = 1;  // its band of heights
  Ticks fell = never;       // from then on no ray meets it

  float speed = 0, pace = 0;  // when it walks, and now
  Hop hop = {};               // the last push
  int hitsTaken = 0;          // since then
  int hitsToPush = 0;         // 0: it is never pushed

  bool standing() const { return fell == never; }
  bool metBy(const LaneBody& from, float height, float reach) const {
    return lane == from.lane && from.reaches(*this, reach) && standing() && low <= height && height <= high;
  }
  void move(Ticks now);
  // Counts a hit. The one too many throws it back, by a way within `push`.
  void stagger(const std::array<float, 2>& push, Ticks now, Random& random);
};

struct LaneFigure : Figure {
  explicit LaneFigure(const Figure& figure) : Figure(figure) {}

  LaneBody body;
  const LaneKit* here = nullptr;
  float reach = 0;
  float wait = 0, interval = 0;  // seconds between two acts, and those that its hits are worth
  Ticks nextAct = 0, nextCost = never;

  bool flies() const { return body.low > groundHeight; }
};

struct LaneMonster : Fighter {
  enum class Kind : uint8_t { Melee, Ranged, Flying, Boss, Guard, Treasure };
  Kind kind = Kind::Melee;
  const LaneMonsterRow* row = nullptr;
  LaneBody body;
  float reach = 0, interval = 0;
  Ticks entered = 0, nextAct = 0;
  int strikes = 0;  // since the last deadly one
  float slowedSpeed = 0;
  Ticks slowEnd = 0;

  bool inWave() const { return kind <= Kind::Boss; }
};

// The car or the circle.
struct LaneBase {
  LaneBody body;
  int hp = 0, maxHp = 0, divisor = 1;

  int take(int64_t attack);  // gives the loss
  float hpShare() const { return static_cast<float>(hp) / static_cast<float>(maxHp); }
};

struct LaneWave {
  int planned = 0, spawned = 0;
  Ticks next = never;
  std::vector<const LaneMonsterRow*> pool;
};

// Something that the screen may want to show.
struct LaneEvent {
  enum class Kind : uint8_t {
    Summoned,
    Returned,  // to the centre lane
    Spawned,
    BossCame,
    Dealt,  // by a figure
    Critical,
    Taken,  // by a figure or the car
    Barred,
    Healed,
    Rose,
    Fell,
    Cost,
    BonusCoins,
    BonusActionPoint,
    BonusPick,
  };
  struct Who {
    Who() = default;
    Who(const LaneBody& body) : id(body.id), lane(body.lane), x(body.x), height((body.low + body.high) / 2) {}
    int id = 0;
    Lane lane = Lane::Centre;
    float x = 0, height = 0;
  };
  Kind kind;
  Who to, by = {};
  int64_t amount = 0;
};

struct LaneField {
  explicit LaneField(LaneSetup from);

  LaneSetup setup;
  Random random;
  Ticks now = 0;
  CostPool cost;
  LaneBase car, circle;
  LaneWave wave;
  std::vector<LaneFigure> figures;
  std::vector<LaneMonster> monsters;
  LaneOutcome tally;
  std::vector<LaneEvent> events;
  int lastId = 0;

  float between(float lowest, float highest) { return lowest + (highest - lowest) * random.share(); }
  void fell(LaneBody& body);
};

// The nearest of `all` that a ray meets, or none.
template <class Who>
Who* firstMet(std::vector<Who>& all, const LaneBody& from, float height, float reach) {
  Who* first = nullptr;
  for (Who& one : all) {
    if (one.body.metBy(from, height, reach) && (!first || from.wayTo(one.body) < from.wayTo(first->body))) first = &one;
  }
  return first;
}

// What a ray meets first: one of the other side, or its base.
template <class Who>
struct LaneTarget {
  Who* who = nullptr;
  LaneBase* base = nullptr;
  explicit operator bool() const { return who || base; }
};
template <class Who>
LaneTarget<Who> aim(std::vector<Who>& all, LaneBase& base, const LaneBody& from, float height, float reach) {
  Who* first = firstMet(all, from, height, reach);
  const bool baseFirst =
      base.body.metBy(from, height, reach) && (!first || from.wayTo(base.body) < from.wayTo(first->body));
  return baseFirst ? LaneTarget<Who>{.base = &base} : LaneTarget<Who>{.who = first};
}

// figure_acts.cpp
LaneFigure& enter(LaneField& field, const FigureValues& values, Lane lane);
void act(LaneField& field, LaneFigure& figure);
// figure_care.cpp
void tend(LaneField& field, LaneFigure& healer);
void healAround(LaneField& field, LaneFigure& striker, const Healing& healing);
void boostAround(LaneField& field, LaneFigure& striker);
bool hasCompany(const LaneField& field, const LaneFigure& healer);
// An effect whose percentages have become numbers: shares of what the fighter has at this moment.
void receiveAsNumbers(Fighter& fighter, Effect effect);
// monster_acts.cpp
void act(LaneField& field, LaneMonster& monster);
// wave.cpp
void planWave(LaneField& field);   // who can come, and how many will
void beginWave(LaneField& field);  // and places those of the side lanes
void spawnWhenDue(LaneField& field);
LaneMonster& spawn(LaneField& field, const LaneMonsterRow& row);

}  // namespace mirewell
