// What a summoned figure does: it walks until something is in its reach, and strikes in its rhythm.
#include "expedition/battle/field.h"

namespace mirewell {
namespace {

using enum LaneEvent::Kind;
using Target = LaneTarget<LaneMonster>;

// The lift puts a flyer's band at 1.05 to 2.05, which the air ray at 1.5 meets and the ground ray
// at 0.5 misses. A walker's band, 0 to 1, is the reverse.
constexpr float figureHalfWidth = 0.3f, figureHeight = 1, flyersLift = 1.05f;
constexpr float meleeInterval = 1.5f, smallestInterval = 0.1f;
constexpr Ticks beforeFirstHeal = ticks(2), ticksPerHealersLook = ticks(0.5f);
constexpr int hitsToPushFront = 10, hitsToPushRear = 2;
constexpr float sightOfTheEnd = 0.5f;

// `wait` is the pause between acts, `interval` what strike() passes on to scale the hits. Haste of
// 0.2 gives a hand-to-hand fighter a wait of 1.2 but leaves the interval at 1.5; for a shooter
// both shrink together.
void setRhythm(LaneFigure& figure, float haste) {
  const float own = figure.values().interval * static_cast<float>(100 - figure.number(figure.kit().haste)) / 100;
  switch (figure.kit().way) {
    case Way::Touches:
      figure.wait = meleeInterval * (1 - haste);
      break;
    case Way::Shoots:
      figure.wait = own * (1 - haste - figure.hastened());
      break;
    case Way::Heals:
      figure.wait = own * (1 - figure.hastened());
      break;
  }
  // Hastes add up and may reach 1 or more, which would make the wait zero or negative.
  figure.wait = std::max(figure.wait, smallestInterval);
  figure.interval = figure.kit().way == Way::Touches ? meleeInterval : figure.wait;
}

// At its own height first. Who fights hand to hand reaches no other.
Target target(LaneField& field, const LaneFigure& figure) {
  // The circle competes with the monsters by distance and is aimed at only when it is strictly
  // nearer than the nearest of them.
  const auto at = [&](float height) { return aim(field.monsters, field.circle, figure.body, height, figure.reach); };
  const Target first = at(figure.flies() ? airHeight : groundHeight);
  if (first || figure.kit().way == Way::Touches) return first;
  return at(figure.flies() ? groundHeight : airHeight);
}

void gainCost(LaneField& field, const LaneFigure& figure, int points) {
  field.cost.gain(points);
  field.events.push_back({Cost, figure.body, {}, points});
}

int64_t wound(LaneField& field, LaneMonster& monster, int64_t amount, HitKind kind) {
  // Each hit counts towards a push, even one that the defence reduces to nothing.
  monster.body.stagger(laneMonsters().push, field.now, field.random);
  const int64_t defence = monster[kind == HitKind::Magic ? Strength::MagicDefence : Strength::Defence];
  // Defence divides: 1000 against 30 takes 33. At zero or below the hit does nothing, which also
  // avoids dividing by zero. The loss is not cut to the HP left, so hp may drop below 0.
  const int64_t loss = defence > 0 ? std::max<int64_t>(amount / defence, 0) : 0;
  monster.hp -= loss;
  return loss;
}

// A slow is a share of how fast the monster is at that moment: one that stands stays where it is.
void weaken(LaneField& field, const LaneFigure& figure, LaneMonster& monster) {
  const Boost& weakens = figure.kit().weakens;
  if (figure.number(weakens.seconds) > 0) receiveAsNumbers(monster, figure.effect(weakens, field.now));

  const int seconds = figure.number(figure.here->slowSeconds);
  // A running slow is neither renewed nor deepened; the next one can only begin when it has ended.
  if (seconds <= 0 || !monster.inWave() || field.now < monster.slowEnd) return;
  monster.slowEnd = field.now + seconds * ticksPerSecond;
  monster.slowedSpeed = monster.body.pace * (1 - static_cast<float>(figure.number(figure.here->slowPercent)) / 100);
}

// `struck` has to hold a monster or the circle. Chance is drawn in a fixed order, first for the
// cost, then for the strike, then for pushes; changing the order changes how a seeded battle runs.
void strike(LaneField& field, LaneFigure& figure, const Target& struck) {
  const int costChance = figure.number(figure.here->costChance);
  if (costChance > 0 && succeeds(costChance, field.random)) gainCost(field, figure, 1);
  const Strike strike = figure.strike(field.now, field.random);
  if (strike.heals.targets > 0) healAround(field, figure, strike.heals);

  // All hits go to the same target, even if an early one kills it; the fall is checked once, after
  // the last.
  for (size_t i = 0; i < static_cast<size_t>(strike.count); ++i) {
    const Hit& hit = strike.hits[i];
    const int64_t amount = scaledHit(hit.amount, figure, figure.interval);
    const int64_t loss = struck.who ? wound(field, *struck.who, amount, figure.here->kind.value_or(hit.kind))
                                    : struck.base->take(amount);
    const LaneBody& body = struck.who ? struck.who->body : struck.base->body;
    field.events.push_back({hit.critical ? Critical : Dealt, body, figure.body, loss});
  }
  if (struck.who) {
    weaken(field, figure, *struck.who);
    if (!struck.who->alive()) field.fell(struck.who->body);
  } else if (struck.base->hp == 0) {
    field.fell(struck.base->body);
  }
  boostAround(field, figure);
  if (strike.isLast) {
    figure.hp = 0;
    field.fell(figure.body);
    // Tells actInRhythm() not to plan another act, which would overwrite this.
    figure.nextAct = never;
  }
}

void actInRhythm(LaneField& field, LaneFigure& figure) {
  if (figure.kit().way == Way::Heals) {
    tend(field, figure);
  } else if (const Target struck = target(field, figure)) {
    strike(field, figure, struck);
  }
  if (figure.nextAct == never) return;
  // A burst of 40 percent turns a wait of 1.5 seconds into 0.9. The next act is planned even when
  // nothing was in reach, so the rhythm runs on while the figure walks.
  const int burst = field.now < figure.burst.end ? figure.burst.percent : 0;
  const float wait = figure.wait * static_cast<float>(100 - burst) / 100;
  figure.nextAct = field.now + ticks(std::max(wait, smallestInterval));
}

void look(LaneField& field, LaneFigure& figure) {
  const bool heals = figure.kit().way == Way::Heals;
  // Counted from the figure's own entry, so those who came at different ticks do not all search at
  // once: one that entered at tick 100 looks at 101, 103 and so on. In between the pace stays as
  // it was.
  if ((field.now - figure.entered - 1) % (heals ? ticksPerHealersLook : ticksPerLook) != 0) return;
  const bool held = heals ? hasCompany(field, figure) : static_cast<bool>(target(field, figure));
  figure.body.pace = held ? 0 : figure.body.speed;
}

// Also from the end of the centre lane, which is open once the circle has fallen and only the boss is left.
void returnToCentre(LaneField& field, LaneBody& body) {
  // Walkers turn back from about 16.4, half a unit before the end.
  if (body.x + sightOfTheEnd < lane_x::end) return;
  body.lane = Lane::Centre;
  body.x = lane_x::returned;
  field.events.push_back({Returned, body});
}

}  // namespace

LaneFigure& enter(LaneField& field, const FigureValues& values, Lane lane) {
  // Adding to the vector may move all figures, so pointers and references to earlier ones must not
  // be kept across this call; the one returned holds only until the next entry.
  LaneFigure& figure = field.figures.emplace_back(laneFigure(values, field.setup.treasures));
  const CharacterRow& row = figure.row();
  const LaneFigureRow& own = laneFigures().of(row);
  const float haste =
      static_cast<float>(field.setup.treasures.sum(TreasureEffect::Haste, row)) / 100 + field.setup.artifacts.Sleipnir;
  const bool flies = row.role == Role::Flying;
  const float low = flies ? flyersLift : 0;

  figure.body = {{lane_x::summoned, figureHalfWidth, 1}, ++field.lastId, lane, low, low + figureHeight};
  figure.body.speed = (own.speed > 0 ? own.speed : row.walkingSpeed) * (1 + haste);
  // Flyers keep 0 and so are never pushed.
  if (!flies) figure.body.hitsToPush = row.role == Role::AvantGarde ? hitsToPushFront : hitsToPushRear;
  figure.here = &laneKit(row);
  figure.reach = own.reach;
  figure.entered = field.now;
  setRhythm(figure, haste);
  figure.nextAct = field.now + (figure.kit().way == Way::Heals ? beforeFirstHeal : 0);
  if (figure.number(figure.here->cost) > 0) {
    // The first payment comes a second early: with costEvery at 5 it falls due 4 seconds after
    // entry, then every 5.
    figure.nextCost = field.now + (figure.number(figure.here->costEvery) - 1) * ticksPerSecond;
  }
  field.events.push_back({Summoned, figure.body});
  return figure;
}

// Who has fallen still finishes what falls due until it has vanished.
void act(LaneField& field, LaneFigure& figure) {
  figure.pass(field.now - 1, field.now);
  // Looking comes before moving so that a figure stops in the same step in which it finds a
  // target, and the return to the centre comes before acting so that it strikes from its new
  // place.
  look(field, figure);
  figure.body.move(field.now);
  returnToCentre(field, figure.body);
  if (field.now >= figure.nextAct) actInRhythm(field, figure);
  if (field.now >= figure.nextCost) {
    gainCost(field, figure, figure.number(figure.here->cost));
    // At least one second, so that a period of 0 cannot make the cost fall due in each step.
    figure.nextCost = field.now + std::max(figure.number(figure.here->costEvery), 1) * ticksPerSecond;
  }
}

}  // namespace mirewell
