/*
 * Turns a character's values and kit into strikes, healings, boosts and waiting times, and takes
 * the blows that land on it. The kit's numbers are worked out by number() at each use, so they
 * follow the skills that update() last set. The kit's hooks onStrike and onBlow can step in before
 * a result is final.
 */
#include "battle/figure.h"

#include <stdexcept>

namespace mirewell {
namespace {

constexpr float longestUnrest = 0.1f, shortestUnrest = 0.01f;

int64_t percentOf(int64_t amount, int percent) { return amount * percent / 100; }

}  // namespace

Figure::Figure(const FigureValues& values, const ModeRules& mode) : mode_(mode), row_(characterRow(values.number)) {
  if (!row_) throw std::runtime_error("no character has the number " + std::to_string(values.number));
  kit_ = &mirewell::kit(*row_);
  // The values come first, since recover() fills the HP up to the maximum that they set.
  update(values);
  recover();
}

// Does not heal: a higher maximum leaves the HP as they are, a lower one cuts them.
void Figure::update(const FigureValues& values) {
  values_ = values;
  setStrength(Strength::MaxHp, values.maxHp.value, values.maxHp.grown);
  setStrength(Strength::Attack, values.attack.value, values.attack.grown);
  setStrength(Strength::Defence, values.defence.value, values.defence.grown);
}

// With fixed 10 and factor 5, a skill at 3 gives 25.
int Figure::number(const Number& n) const { return n.fixed + n.factor * values_.skills[static_cast<size_t>(n.skill)]; }

Strike Figure::strike(Ticks now, Random& random) {
  // What the strike itself raises counts from the next one on.
  const int64_t attack = (*this)[Strength::Attack] + stacked;
  Strike strike{.count = kit_->hits, .percent = number(kit_->percent)};
  // Called before the amount is worked out, so that the percent and count it leaves in the strike
  // already apply to this one.
  if (kit_->onStrike) kit_->onStrike(*this, strike, now, random);

  const int64_t amount = percentOf(attack, strike.percent);
  const float bonus = values_.criticalDamage + static_cast<float>(number(kit_->criticalDamage)) / 100;
  // Each hit rolls for itself whether it is critical.
  for (size_t i = 0; i < static_cast<size_t>(strike.count); ++i) {
    strike.hits[i] = critical(amount, kit_->kind, values_.criticalRatio, bonus, random, strike.lastPercent);
  }
  return strike;
}

Healing Figure::tend(Random& random) {
  const Care& care = kit_->care;
  const int64_t attack = (*this)[Strength::Attack];
  const auto amount = [&](int64_t plain, float bonus, int percent = 100) {
    return critical(plain, kit_->kind, values_.criticalRatio, bonus, random, percent).amount;
  };
  Healing healing{.amount = amount(attack, values_.criticalDamage), .targets = care.targets, .anywhere = care.anywhere};
  if (succeeds(number(care.extraChance), random)) {
    const int percent = number(care.extraPercent);
    // The order of rounding shows in the result: a critical extra of 50 percent from an attack of
    // 99 is 74 when rounded last, but 73 when the 49 is cut first.
    healing.extra = care.extraRoundedLast ? amount(attack, 1, percent) : amount(percentOf(attack, percent), 1);
    healing.extraTargets = number(care.extraTargets);
  }
  return healing;
}

float Figure::secondsToNext(const Pace& pace, Ticks now, Random& random) const {
  float wait = values_.interval * pace.interval;
  if (kit_->care.restless) wait -= shortestUnrest + (longestUnrest - shortestUnrest) * random.share();
  // Haste, burst and the rest shorten one after another: 2 seconds with a haste of 20 and a burst
  // of 50 become 1.6, then 0.8. Being slowed lengthens what is left.
  wait = wait * static_cast<float>(100 - number(kit_->haste)) / 100;
  if (now < burst.end) wait = wait * static_cast<float>(100 - burst.percent) / 100;
  const float Sleipnir = kit_->way == Way::Heals ? 0 : pace.Sleipnir;
  wait = wait * (1 - Sleipnir - hastened());
  return wait + wait * slowed;
}

float Figure::animationSpeed(const Pace& pace) const {
  const float Sleipnir = kit_->way == Way::Heals ? 0 : pace.Sleipnir;
  const float speed = (1 + static_cast<float>(number(kit_->haste)) / 100) * (1 + Sleipnir + hastened());
  return speed - speed * slowed;
}

void Figure::pass(Ticks before, Ticks now) {
  Fighter::pass(before, now);
  const Ticks period = number(kit_->barrierEvery) * ticksPerSecond;
  if (period == 0) return;
  if (nextBarrier_ == 0) nextBarrier_ = entered + period;
  // Catches up on all periods that have passed, but barriers do not pile up: several due at once
  // leave one.
  for (; now >= nextBarrier_; nextBarrier_ += period) barrier_ = true;
}

bool Figure::rise() {
  // Works once for each figure, and only for characters whose row has "Revival".
  if (risen_ || !row_->has("Revival")) return false;
  risen_ = true;
  recover();
  return true;
}

Effect Figure::effect(const Boost& boost, Ticks now) const {
  const int seconds = number(boost.seconds);
  // The boost's address is what receive() knows the effect by, so a copy of the boost would count
  // as another source.
  return {.source = &boost,
          .changes = boost.changes,
          .percent = number(boost.percent),
          .amount = number(boost.amount),
          .hpPerSecond = number(boost.hpPerSecond),
          .begin = now,
          .end = now + seconds * ticksPerSecond};
}

Figure::Suffered Figure::suffer(int64_t attack, Ticks now, Random& random) {
  // A barrier swallows one whole blow, before the kit's guard is asked.
  if (barrier_) {
    barrier_ = false;
    return {.barrier = true};
  }
  const auto guarded = [&](Blow blow) {
    if (kit_->onBlow) kit_->onBlow(*this, blow, now, random);
    return blow;
  };
  // Here the guard works on the bare attack, wrapped as a blow without a least loss; otherwise it
  // works on the finished loss. It is asked once either way.
  if (mode_.guardsBeforeDefence) attack = guarded({.through = attack}).through;
  Blow blow = mode_.blow(attack, (*this)[Strength::Defence], values_.spared);
  if (!mode_.guardsBeforeDefence) blow = guarded(blow);
  hp -= blow.loss();
  return {.loss = blow.loss()};
}

}  // namespace mirewell
