// The journey's three ways to leave something to chance.
#pragma once

#include <algorithm>
#include <vector>

#include "engine/random.h"

namespace mirewell {

// From `lowest` up to, but not including, `end`. Equal bounds give that number.
inline int drawBelow(int lowest, int end, Random& random) { return random.between(lowest, std::max(lowest, end - 1)); }

// Takes one entry out of the pool, but none of its first `barred`.
template <class T>
T drawOut(std::vector<T>& pool, Random& random, int barred = 0) {
  const auto place = pool.begin() + drawBelow(barred, static_cast<int>(pool.size()), random);
  T drawn = *place;
  pool.erase(place);
  return drawn;
}

// So many different entries, or all that there are.
template <class T>
std::vector<T> drawDistinct(std::vector<T> pool, size_t count, Random& random) {
  std::vector<T> drawn;
  while (drawn.size() < count && !pool.empty()) drawn.push_back(drawOut(pool, random));
  return drawn;
}

}  // namespace mirewell
