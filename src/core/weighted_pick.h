// The one way to draw by weights, for every lottery:
//
//   const Prize& prize = prizes[pickWeighted(prizes, random, &Prize::weight)];
#pragma once

#include <functional>
#include <stdexcept>

#include "engine/random.h"

namespace mirewell {

// The place of the entry that a roll from 1 to the sum of the weights falls on.
template <class Entries, class Weight = std::identity>
size_t placeOfRoll(const Entries& entries, int roll, Weight weight = {}) {
  size_t place = 0;
  for (const auto& entry : entries) {
    if ((roll -= std::invoke(weight, entry)) <= 0) return place;
    ++place;
  }
  throw std::invalid_argument("there is nothing to draw");
}

// Weights are whole numbers; an entry of weight 0 is never drawn. Throws when all are 0.
template <class Entries, class Weight = std::identity>
size_t pickWeighted(const Entries& entries, Random& random, Weight weight = {}) {
  int sum = 0;
  for (const auto& entry : entries) sum += std::invoke(weight, entry);
  return placeOfRoll(entries, sum > 0 ? random.between(1, sum) : 1, weight);
}

}  // namespace mirewell
