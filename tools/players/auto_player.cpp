#include "players/auto_player.h"

namespace mirewell {
namespace {

constexpr Ticks patience = 30 * 60 * ticksPerSecond, ticksPerMove = ticksPerSecond / 2;
constexpr float danger = 4;  // monsters nearer to the car than this leave no time for ranks
constexpr int safeCentre = 4, raidersPerLane = 3;

int figuresIn(const LaneField& field, Lane lane, bool frontOnly = false) {
  return static_cast<int>(std::ranges::count_if(field.figures, [&](const LaneFigure& figure) {
    return figure.body.lane == lane && (!frontOnly || figure.kit().way == Way::Touches);
  }));
}

bool threatened(const LaneField& field) {
  return std::ranges::any_of(field.monsters,
                             [](const LaneMonster& one) { return one.inWave() && one.body.x < danger; });
}

// What it adds to the fight for each point of its cost. A heal spares more than the same blow deals.
float bargainOf(const LaneField& field, const LaneCard& card) {
  const auto attack = static_cast<float>(field.setup.party[card.member].attack.value);
  const float aSecond = card.returns() ? attack : 1.6f * attack + 500;  // about what scaledHit makes of it
  return aSecond * (card.heals() ? 2 : 1) / static_cast<float>(card.cost());
}

// The card worth waiting for: someone for the front while there is none, else the best bargain, and healers last of all
// until there is somebody to heal.
std::optional<size_t> wantedSlot(const LaneBattle& battle) {
  const LaneField& field = battle.field();
  const bool frontless = figuresIn(field, Lane::Centre, true) == 0;
  const auto worth = [&](const LaneCard& card) {
    return std::tuple(frontless && card.row->role == Role::AvantGarde, !(frontless && card.heals()),
                      bargainOf(field, card));
  };
  std::optional<size_t> best;
  for (size_t slot = 0; slot < LaneHand::size; ++slot) {
    const auto& card = battle.hand()[slot];
    if (card && card->cost() <= field.cost.most() && (!best || worth(*card) > worth(*battle.hand()[*best])))
      best = slot;
  }
  return best;
}

// Who comes only once is too precious for a side lane.
Lane laneFor(const LaneField& field, const LaneCard& card) {
  if (threatened(field) || figuresIn(field, Lane::Centre) < safeCentre || card.heals() || !card.returns()) {
    return Lane::Centre;
  }
  for (const LaneMonster& monster : field.monsters) {
    const Lane lane = monster.body.lane;
    if (monster.kind == LaneMonster::Kind::Treasure && figuresIn(field, lane) < raidersPerLane) return lane;
  }
  return Lane::Centre;
}

}  // namespace

void playAMove(LaneBattle& battle) {
  const LaneField& field = battle.field();
  const std::optional<size_t> slot = wantedSlot(battle);
  const std::optional<int> price = field.cost.rankUpPrice();
  if (!slot || (!threatened(field) && price && *price <= field.cost.most())) {
    battle.rankUp();
  } else {
    battle.summon(*slot, laneFor(field, *battle.hand()[*slot]));
  }
}

LaneOutcome playOut(const LaneSetup& setup) {
  LaneBattle battle(setup);
  battle.begin();
  while (battle.running() && battle.field().now < patience) {
    playAMove(battle);
    for (Ticks i = 0; i < ticksPerMove; ++i) battle.tick();
    battle.takeEvents();
  }
  battle.leave();
  return *battle.outcome();
}

}  // namespace mirewell
