// How the party acts: its kits, played on the stage.
#include <algorithm>

#include "dungeon/run/acts.h"

namespace mirewell {
namespace {

constexpr float halfWidth = 0.1f;
constexpr float behindHealer = 3, aheadOfHealer = 4.5f;  // how far heals reach
constexpr float nearStriker = 4;
constexpr float secondsToLastBreath = 0.52f;

// Where the first frame stands at the start of a run, how far the next ones stand behind, and where flyers are.
constexpr float firstX = 2.5f, nextX = 0.2f, flyersX = 2.9f;

bool stands(const PartyFigure& figure) { return !figure.fallen; }

// How far ahead of `from` the other stands; behind is below 0.
float ahead(const PartyFigure& from, const PartyFigure& other) {
  return (other.body.x - from.body.x) * static_cast<float>(from.body.facing);
}

bool canHeal(const PartyFigure& healer, const PartyFigure& other) {
  const float way = ahead(healer, other);
  return stands(other) && other.floor == healer.floor && way >= -behindHealer && way <= aheadOfHealer;
}

// Figures in the order of a number, the lowest first; equal ones stay in the order of their frames.
struct Order {
  std::array<PartyFigure*, rearFrames> figures{};
  std::array<float, rearFrames> numbers{};
  size_t count = 0;

  void add(PartyFigure& figure, float number) {
    size_t place = count++;
    for (; place > 0 && numbers[place - 1] > number; --place) {
      figures[place] = figures[place - 1];
      numbers[place] = numbers[place - 1];
    }
    figures[place] = &figure;
    numbers[place] = number;
  }
};

void boost(const Stage& stage, const PartyFigure& from, PartyFigure& to) {
  for (const Boost& boost : from.kit().boosts) {
    if (boost.changes.bits != 0) to.receive(from.effect(boost, stage.now));
  }
}

// Heals the places from `first` up to `last` in the order of need.
void healPlaces(Stage& stage, const PartyFigure& healer, const Order& inNeed, size_t first, size_t last,
                const Healing& healing, bool additional) {
  FigureHealed healed{
      .frame = healer.frame, .amount = additional ? healing.extra : healing.amount, .additional = additional};
  for (size_t i = first; i < last; ++i) {
    PartyFigure& figure = *inNeed.figures[i];
    if (!healing.anywhere && !canHeal(healer, figure)) continue;  // nobody takes the place
    figure.heal(healed.amount);
    healed.targets = static_cast<uint16_t>(healed.targets | 1 << figure.frame);
  }
  if (healed.targets != 0) stage.events.emplace_back(healed);
}

void heal(Stage& stage, PartyFigure& healer, const Healing& healing) {
  Order inNeed;
  size_t inReach = 0;
  for (PartyFigure& figure : stage.party) {
    if (stands(figure)) inNeed.add(figure, figure.hpShare());
    if (canHeal(healer, figure)) ++inReach;
  }
  const size_t plain = std::min(inReach, static_cast<size_t>(healing.targets));
  size_t all = plain;
  healPlaces(stage, healer, inNeed, 0, plain, healing, false);
  if (healing.extra > 0 && healing.extraTargets == 0) {
    healPlaces(stage, healer, inNeed, 0, plain, healing, true);
  } else if (healing.extra > 0) {
    all = std::min(inReach, plain + static_cast<size_t>(healing.extraTargets));
    healPlaces(stage, healer, inNeed, plain, all, healing, true);
  }
  for (size_t i = 0; i < all; ++i) {
    if (canHeal(healer, *inNeed.figures[i])) boost(stage, healer, *inNeed.figures[i]);
  }
}

// Those ahead first, and the nearest of them.
void boostNear(Stage& stage, PartyFigure& from, int count) {
  Order near;
  for (PartyFigure& figure : stage.party) {
    const float way = ahead(from, figure);
    if (&figure == &from || !stands(figure) || figure.floor != from.floor || std::abs(way) > nearStriker) continue;
    near.add(figure, way >= 0 ? way : nearStriker - way);
  }
  for (size_t i = 0; i < std::min(near.count, static_cast<size_t>(count)); ++i) boost(stage, from, *near.figures[i]);
}

}  // namespace

void placeParty(Stage& stage) {
  const float side = stage.floor % 2 == 1 ? -1.0f : 1.0f;
  for (size_t frame = 0; frame < rearFrames; ++frame) {
    if (!stage.setup.party[frame]) continue;
    PartyFigure& figure = stage.party.emplace_back(*stage.setup.party[frame]);
    figure.frame = static_cast<int>(frame);
    figure.floor = stage.floor;
    const bool flies = figure.row().reach == "Flying";
    const float x = flies ? flyersX : firstX + nextX * static_cast<float>(frame);
    figure.body = {x * side, halfWidth, side < 0 ? 1 : -1};
  }
  setReach(stage);
}

void setReach(Stage& stage) {
  size_t shooters = 0, flyers = 0;
  for (PartyFigure& figure : stage.party) {
    const std::string& kind = figure.row().reach;
    // A flyer keeps its place, whoever falls.
    if (kind == "Flying") figure.reach = stage.setup.rules->flyersReach[flyers++];
    if (kind == "Long" && stands(figure)) figure.reach = stage.setup.rules->shootersReach[shooters++];
  }
}

Enemy* nearestAhead(Stage& stage, const PartyFigure& figure) {
  Enemy* nearest = nullptr;
  if (figure.floor != stage.floor) return nearest;
  for (Enemy& enemy : stage.enemies) {
    if (enemy.dying) continue;
    if (!nearest || figure.body.wayTo(enemy.body) < figure.body.wayTo(nearest->body)) nearest = &enemy;
  }
  return nearest;
}

void actParty(Stage& stage) {
  for (PartyFigure& figure : stage.party) {
    if (!stands(figure)) continue;
    figure.pass(stage.before, stage.now);
    const Way way = figure.kit().way;
    if (way == Way::Touches || stage.now < figure.nextAct) continue;
    if (way == Way::Heals) {
      heal(stage, figure, figure.tend(stage.random));
    } else if (Enemy* enemy = nearestAhead(stage, figure); enemy && figure.body.wayTo(enemy->body) <= figure.reach) {
      strike(stage, figure, *enemy);
    }
    figure.nextAct = stage.now + ticks(figure.secondsToNext(stage.setup.pace(), stage.now, stage.random));
  }
}

void strike(Stage& stage, PartyFigure& figure, Enemy& enemy) {
  const Strike strike = figure.strike(stage.now, stage.random);
  if (strike.heals.targets > 0) heal(stage, figure, strike.heals);
  for (size_t i = 0; i < static_cast<size_t>(strike.count); ++i) takeHit(stage, enemy, figure.frame, strike.hits[i]);

  const Kit& kit = figure.kit();
  const Effect weakening = figure.effect(kit.weakens, stage.now);
  if (weakening.end > stage.now) enemy.receive(weakening);
  if (const int allies = figure.number(kit.boostedNear); allies > 0) boostNear(stage, figure, allies);
  if (strike.isLast) figure.fallsAt = stage.now + ticks(secondsToLastBreath);
}

}  // namespace mirewell
