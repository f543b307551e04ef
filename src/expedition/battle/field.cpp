/*
 * Sets up the car and the circle of a lane battle and holds the rules that bodies and bases share:
 * walking, being pushed, losing HP and falling. A fall is only marked with its tick and reported
 * as an event; the body itself stays.
 */
#include "expedition/battle/field.h"

namespace mirewell {
namespace {

constexpr float carHalfWidth = 0.95f, carHeight = 1.4f, circleHalfWidth = 0.5f, circleHeight = 2.2f;

}  // namespace

void LaneBody::move(Ticks now) {
  // A push overrides walking and also carries a fallen body. The test for an end above 0 keeps the
  // empty hop of an unpushed body from counting at tick 0.
  if (now <= hop.end && hop.end > 0) {
    x = hop.x(now);
  } else if (standing()) {
    x += pace / ticksPerSecond;
  }
}

void LaneBody::stagger(const std::array<float, 2>& push, Ticks now, Random& random) {
  // With hitsToPush at 10, nine hits only count and the tenth throws.
  if (hitsToPush == 0 || ++hitsTaken < hitsToPush) return;
  hitsTaken = 0;
  const float way = push[0] + (push[1] - push[0]) * random.share();
  const float to = std::clamp(x - static_cast<float>(facing) * way, lane_x::returned, lane_x::spawned);
  hop = {.from = x, .to = to, .begin = now, .end = now + ticksOfPush};
}

int LaneBase::take(int64_t attack) {
  // Never more than the HP left, so hp stops at 0 and the loss is the true one: an attack of 950
  // with divisor 100 takes 9, or 5 when only 5 are left.
  const auto loss = static_cast<int>(std::clamp<int64_t>(attack / divisor, 0, hp));
  hp -= loss;
  return loss;
}

LaneField::LaneField(LaneSetup from) : setup(std::move(from)), random(setup.seed), cost(setup.treasures) {
  const Difficulty& difficulty = *setup.difficulty;
  const int repaired = std::min(setup.carHp + setup.treasures.sum(TreasureEffect::BattleRepair), setup.carMaxHp);
  car = {{{lane_x::car, carHalfWidth, 1}, ++lastId, Lane::Centre, 0, carHeight},
         repaired,
         setup.carMaxHp,
         difficulty.carDivisor};
  circle = {{{lane_x::circle, circleHalfWidth, -1}, ++lastId, Lane::Centre, 0, circleHeight},
            difficulty.circleHp,
            difficulty.circleHp,
            difficulty.circleDivisor};
}

void LaneField::fell(LaneBody& body) {
  // A body falls once; further calls neither move the tick nor report it again.
  if (!body.standing()) return;
  body.fell = now;
  events.push_back({LaneEvent::Kind::Fell, body});
}

}  // namespace mirewell
