/*
 * Runs a battle in fixed steps over one shared field. The constructor deals the hand and plans the
 * wave, begin lets time pass, and each tick then lets everybody act, spawns what is due, clears
 * away the fallen and judges the result. Once end has set the outcome, tick, summon and rankUp
 * change nothing.
 */
#include "expedition/battle/lane_battle.h"

namespace mirewell {

// The setup has been moved into the field, so the hand reads it there; field_ must therefore be
// declared before hand_.
LaneBattle::LaneBattle(LaneSetup setup) : field_(std::move(setup)), hand_(field_.setup, field_.random) {
  planWave(field_);
}

void LaneBattle::begin() {
  if (std::exchange(begun_, true)) return;
  beginWave(field_);
  field_.cost.begin(field_.now);
}

void LaneBattle::tick() {
  if (!running()) return;
  ++field_.now;
  field_.cost.pass(field_.now);
  for (LaneFigure& figure : field_.figures) act(field_, figure);
  for (LaneMonster& monster : field_.monsters) act(field_, monster);
  spawnWhenDue(field_);
  clearAway();
  if (const auto how = judge()) end(*how);
}

bool LaneBattle::canSummon(size_t slot) const {
  return running() && hand_[slot] && hand_[slot]->cost() <= field_.cost.current();
}

bool LaneBattle::summon(size_t slot, Lane lane) {
  if (!canSummon(slot)) return false;
  // The price and the member are read from the slot before replace, which empties it.
  field_.cost.pay(hand_[slot]->cost());
  enter(field_, field_.setup.party[hand_[slot]->member], lane);
  hand_.replace(slot, field_.random);
  return true;
}

bool LaneBattle::rankUp() { return running() && field_.cost.rankUp(); }

void LaneBattle::leave() {
  if (!outcome_) end(LaneEnd::Left);
}

// A kill counts when the monster has vanished.
void LaneBattle::clearAway() {
  const auto vanished = [this](const auto& one) { return field_.now - ticksToVanish >= one.body.fell; };
  std::erase_if(field_.figures, vanished);
  std::erase_if(field_.monsters, [&](const LaneMonster& monster) {
    if (!vanished(monster)) return false;
    // Treasure monsters go without a count and without a word to onKill.
    if (monster.kind == LaneMonster::Kind::Treasure) return true;
    const bool boss = monster.kind == LaneMonster::Kind::Boss;
    ++(boss ? field_.tally.bossesKilled : field_.tally.monstersKilled);
    field_.setup.onKill(boss);
    return true;
  });
}

// Once for each step and in this order, since all of it can happen in the same one.
std::optional<LaneEnd> LaneBattle::judge() const {
  // Tested first, so a car that falls in the same step as the boss is still a defeat.
  if (field_.car.hp < 1) return LaneEnd::CarFallen;
  if (field_.tally.bossesKilled > 0) return LaneEnd::BossFallen;
  // In a boss battle neither a broken circle nor an empty wave ends the fight.
  if (field_.setup.kind == LaneKind::Boss) return {};
  // The count of the spawned matters: without it, a lull before the next monster would pass for a
  // victory.
  const bool waveBeaten =
      field_.wave.spawned == field_.wave.planned && std::ranges::none_of(field_.monsters, &LaneMonster::inWave);
  if (field_.circle.hp < 1 || waveBeaten) return LaneEnd::Won;
  return {};
}

void LaneBattle::end(LaneEnd how) {
  outcome_ = field_.tally;
  outcome_->end = how;
  outcome_->carHp = field_.car.hp;
  // At 60 ticks a second, 90 ticks are 1.5 seconds.
  outcome_->seconds = static_cast<float>(field_.now) / ticksPerSecond;
}

}  // namespace mirewell
