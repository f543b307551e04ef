// How the party acts: its kits, played on the stage.
#include <algorithm>

#include "battle/care.h"
#include "dungeon/run/acts.h"

namespace mirewell {
namespace {

constexpr float halfWidth = 0.1f;
constexpr float behindHealer = 3, aheadOfHealer = 4.5f;  // how far heals reach
constexpr float nearStriker = 4;
constexpr float secondsToLastBreath = 0.52f;

// Where the first frame stands at the start of a run, and where flyers are.
constexpr float firstX = 2.5f, flyersX = 2.9f;

bool canHeal(const PartyFigure& healer, const PartyFigure& other) {
  const float way = healer.body.ahead(other.body);
  return other.stands() && other.floor == healer.floor && way >= -behindHealer && way <= aheadOfHealer;
}

using Order = Ranking<PartyFigure>;

// Heals the places from `first` up to `last` in the order of need.
void healPlaces(Stage& stage, const PartyFigure& healer, const Order& inNeed, size_t first, size_t last,
                const Healing& healing, bool additional) {
  FigureHealed healed{
      .frame = healer.frame, .amount = additional ? healing.extra : healing.amount, .additional = additional};
  for (size_t i = first; i < last; ++i) {
    PartyFigure& figure = *inNeed.who[i];
    if (!healing.anywhere && !canHeal(healer, figure)) continue;  // nobody takes the place
    // The two events report different things. If a heal of 500 raises a figure's HP by only 120,
    // FigureRegained says 120 while FigureHealed still says 500.
    const int64_t before = figure.hp;
    figure.heal(healed.amount);
    if (figure.hp > before) stage.events.emplace_back(FigureRegained{figure.frame, figure.hp - before});
    healed.targets.add(figure.frame);
  }
  if (healed.targets.count > 0) stage.events.emplace_back(healed);
}

void heal(Stage& stage, PartyFigure& healer, const Healing& healing) {
  Order inNeed;
  size_t inReach = 0;
  for (PartyFigure& figure : stage.party) {
    // The ranking takes everyone who stands, wherever they are, but only those in reach count for
    // the number of places. A needier figure out of reach can therefore use up a place, which is
    // lost unless the healing works anywhere.
    if (figure.stands()) inNeed.addInNeed(figure);
    if (canHeal(healer, figure)) ++inReach;
  }
  const HealedPlaces places = healedPlaces(healing, inReach);
  healPlaces(stage, healer, inNeed, 0, places.plain, healing, false);
  // Uses the ranking from before the plain heal; the order is not worked out anew.
  healPlaces(stage, healer, inNeed, places.extraFrom, places.extraTo, healing, true);
  for (size_t i = 0; i < places.all(); ++i) {
    // Boosts need the healer's reach even when the healing itself works anywhere.
    if (canHeal(healer, *inNeed.who[i])) boost(healer, *inNeed.who[i], stage.now);
  }
}

// Those ahead first, and the nearest of them.
void boostNear(Stage& stage, PartyFigure& from, int count) {
  Order near;
  for (PartyFigure& figure : stage.party) {
    const float way = from.body.ahead(figure.body);
    if (&figure == &from || !figure.stands() || figure.floor != from.floor || std::abs(way) > nearStriker) continue;
    // Moves everyone behind past everyone ahead: 3.9 ahead ranks as 3.9, but 1 behind ranks as 4 +
    // 1 = 5.
    near.add(figure, way >= 0 ? way : nearStriker - way);
  }
  for (size_t i = 0; i < std::min(near.count, static_cast<size_t>(count)); ++i) boost(from, *near.who[i], stage.now);
}

}  // namespace

void placeParty(Stage& stage) {
  const float side = stage.floor % 2 == 1 ? -1.0f : 1.0f;
  for (size_t frame = 0; frame < rearFrames; ++frame) {
    if (!stage.setup.party[frame]) continue;
    PartyFigure& figure = stage.party.emplace_back(*stage.setup.party[frame]);
    figure.frame = static_cast<int>(frame);
    figure.floor = stage.floor;
    // Counts the figures placed so far, so an empty frame costs no time: at 2 seconds between
    // entries the third figure comes in after 4. The position below goes by the frame number
    // instead, so an empty frame leaves a gap.
    figure.entered = ticks(stage.setup.rules->secondsBetweenEntries * static_cast<float>(stage.party.size() - 1));
    figure.waiting = figure.entered > 0;
    const bool flies = figure.row().reach == Reach::Flying;
    const float x = flies ? flyersX : firstX + stage.setup.rules->wayBetweenFrames * static_cast<float>(frame);
    figure.body = {x * side, halfWidth, side < 0 ? 1 : -1};
  }
  // Has to follow the loop, since reaches are dealt out in order over the whole party.
  setReach(stage);
}

void setReach(Stage& stage) {
  size_t shooters = 0, flyers = 0;
  for (PartyFigure& figure : stage.party) {
    const Reach kind = figure.row().reach;
    // A flyer keeps its place, whoever falls.
    if (kind == Reach::Flying) figure.reach = stage.setup.rules->flyersReach[flyers++];
    // A fallen shooter takes no entry, so after a new call those behind it move up: if the first
    // of three has fallen, the second gets entry 0 and the third entry 1. Each table needs an
    // entry for every figure that draws on it.
    if (kind == Reach::Long && !figure.fallen) figure.reach = stage.setup.rules->shootersReach[shooters++];
  }
}

Enemy* nearestAhead(Stage& stage, const PartyFigure& figure) {
  Enemy* nearest = nullptr;
  // Null also comes back when all enemies are dying, so callers must test for it.
  if (figure.floor != stage.floor) return nearest;
  for (Enemy& enemy : stage.enemies) {
    if (enemy.dying) continue;
    if (!nearest || figure.body.wayTo(enemy.body) < figure.body.wayTo(nearest->body)) nearest = &enemy;
  }
  return nearest;
}

void actParty(Stage& stage) {
  for (PartyFigure& figure : stage.party) {
    if (stage.now >= figure.entered) figure.waiting = false;
    if (!figure.stands()) continue;
    figure.pass(stage.before, stage.now);
    const Way way = figure.kit().way;
    // Those who touch do not act by the clock; walk in march.cpp calls strike when they run into
    // an enemy.
    if (way == Way::Touches || stage.now < figure.nextAct) continue;
    if (way == Way::Heals) {
      heal(stage, figure, figure.tend(stage.random));
    } else if (Enemy* enemy = nearestAhead(stage, figure); enemy && figure.body.wayTo(enemy->body) <= figure.reach) {
      strike(stage, figure, *enemy);
    }
    // Set even when no enemy was in reach, so a shooter who finds none waits the full time before
    // looking again.
    figure.nextAct = stage.now + ticks(figure.secondsToNext(stage.setup.pace(), stage.now, stage.random));
  }
}

void strike(Stage& stage, PartyFigure& figure, Enemy& enemy) {
  const Strike strike = figure.strike(stage.now, stage.random);
  if (strike.heals.targets > 0) heal(stage, figure, strike.heals);
  // All hits go to the same enemy, with no check of its HP in between.
  for (size_t i = 0; i < static_cast<size_t>(strike.count); ++i) takeHit(stage, enemy, figure.frame, strike.hits[i]);

  const Kit& kit = figure.kit();
  const Effect weakening = figure.effect(kit.weakens, stage.now);
  // Comes after the hits, so a weakening starts to count only with later ones.
  if (weakening.end > stage.now) enemy.receive(weakening);
  if (const int allies = figure.number(kit.boostedNear); allies > 0) boostNear(stage, figure, allies);
  // The figure does not fall at once but 0.52 seconds later. Until then walk sees that fallsAt is
  // set, and neither throws it back nor lets it strike again.
  if (strike.isLast) figure.fallsAt = stage.now + ticks(secondsToLastBreath);
}

}  // namespace mirewell
