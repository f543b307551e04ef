// Who is healed and boosted by a figure's act. The mode says who is there and who is in reach.
#pragma once

#include <array>

#include "battle/figure.h"

namespace mirewell {

// The first few by a number, the lowest first; equal ones stay in the order in which they were added.
template <class Who>
struct Ranking {
  static constexpr size_t most = 12;
  std::array<Who*, most> who{};
  std::array<float, most> numbers{};
  size_t count = 0;

  void add(Who& one, float number) {
    if (count == most && numbers.back() <= number) return;
    size_t place = count < most ? count++ : most - 1;
    for (; place > 0 && numbers[place - 1] > number; --place) {
      who[place] = who[place - 1];
      numbers[place] = numbers[place - 1];
    }
    who[place] = &one;
    numbers[place] = number;
  }
  // Those who have the smallest share of their HP left need healing most.
  void addInNeed(Who& one) { add(one, one.hpShare()); }
};

// The places in the order of need that a healing goes to: its amount to those before `plain`, its extra to those from
// `extraFrom` up to `extraTo`.
struct HealedPlaces {
  size_t plain = 0, extraFrom = 0, extraTo = 0;
  size_t all() const { return std::max(plain, extraTo); }
};
inline HealedPlaces healedPlaces(const Healing& healing, size_t inReach) {
  const size_t plain = std::min(inReach, static_cast<size_t>(healing.targets));
  if (healing.extra <= 0) return {plain, 0, 0};
  if (healing.extraTargets == 0) return {plain, 0, plain};
  return {plain, plain, std::min(inReach, plain + static_cast<size_t>(healing.extraTargets))};
}

// Gives the timed boosts of one's kit to another.
inline void boost(const Figure& from, Figure& to, Ticks now) {
  for (const Boost& boost : from.kit().boosts) {
    if (boost.changes.bits == 0) continue;
    Effect effect = from.effect(boost, now);
    if (boost.changes.has(Strength::MaxHp)) {
      effect.amounts[static_cast<size_t>(Strength::Attack)] = int64_t{to.values().attackOfMaxHp} * effect.percent / 100;
    }
    to.receive(effect);
  }
}

}  // namespace mirewell
