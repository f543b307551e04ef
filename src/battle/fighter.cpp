/*
 * Keeps a fighter's strengths and the timed effects on them. Each change of a value or of the list
 * of effects ends in recount, which builds the current strengths anew from the base values, so
 * that nothing is left over from an effect that is gone. Time moves only through pass.
 */
#include "battle/fighter.h"

#include <algorithm>

namespace mirewell {
namespace {

// Rounded down, so that a loss of a third leaves two thirds cut to a whole number.
int64_t share(int64_t whole, int64_t percent) {
  // Division cuts towards 0, so a negative rest takes one more: -33 percent of 10 is -4, which
  // leaves 6.
  const int64_t product = whole * percent;
  return product / 100 - (product % 100 < 0 ? 1 : 0);
}

// How often an effect bites in the time after `before` up to `now`. The bite at its begin is not counted.
int64_t bites(const Effect& effect, Ticks before, Ticks now) {
  // An effect from 0 to 180 bites at 60 and 120; the end itself no longer belongs to it, hence the
  // - 1.
  const auto until = [&](Ticks time) { return (std::min(time, effect.end - 1) - effect.begin) / ticksPerSecond; };
  return until(now) - until(std::max(before, effect.begin));
}

}  // namespace

void Fighter::setStrength(Strength strength, int64_t value, int64_t grown) {
  value_[index(strength)] = value;
  grown_[index(strength)] = grown;
  recount();
}

bool Fighter::receive(const Effect& effect) {
  if (running(effect.source)) return false;
  effects_.push_back(effect);
  nextEnd_ = std::min(nextEnd_, effect.end);
  // This is the bite at the begin, which bites() leaves out.
  if (effect.begin < effect.end) hp -= effect.hpPerSecond;
  recount();
  return true;
}

const Effect* Fighter::running(const void* source) const {
  const auto found = std::ranges::find(effects_, source, &Effect::source);
  return found == effects_.end() ? nullptr : &*found;
}

void Fighter::lift(const void* source) {
  // nextEnd_ may now be too early. That is harmless: pass then finds nothing to erase and sets it
  // anew.
  std::erase_if(effects_, [&](const Effect& effect) { return effect.source == source; });
  recount();
}

void Fighter::pass(Ticks before, Ticks now) {
  if (effects_.empty()) return;
  // Bites come before the ended effects are erased, so that a long step still counts their last
  // ones.
  for (const Effect& effect : effects_) {
    if (effect.hpPerSecond != 0) hp -= effect.hpPerSecond * bites(effect, before, now);
  }
  if (now < nextEnd_) return;
  std::erase_if(effects_, [&](const Effect& effect) { return effect.end <= now; });
  nextEnd_ = never;
  for (const Effect& effect : effects_) nextEnd_ = std::min(nextEnd_, effect.end);
  recount();
}

void Fighter::heal(int64_t amount) { hp = std::min(hp + amount, (*this)[Strength::MaxHp]); }

int Fighter::percentAdded(Strength strength) const {
  int percent = 0;
  for (const Effect& effect : effects_) {
    if (effect.changes.has(strength)) percent += effect.percent;
  }
  return percent;
}

void Fighter::recount() {
  for (size_t i = 0; i < strengthCount; ++i) {
    const auto strength = static_cast<Strength>(i);
    now_[i] = value_[i] + share(grown_[i], percentAdded(strength));
    for (const Effect& effect : effects_) {
      now_[i] += effect.amounts[i] + (effect.changes.has(strength) ? effect.amount : 0);
    }
    if (now_[i] < 0) now_[i] = drained;
  }
  hp = std::min(hp, now_[index(Strength::MaxHp)]);
}

}  // namespace mirewell
