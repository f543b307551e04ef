// Prices that rise step by step: each is the one before plus `add`, times `ratio`, cut to a whole number.
//
//   constexpr CostCurve artifactDraw{.start = 20, .add = 30, .ratio = 1.475f};
//   const int64_t price = artifactDraw.at(owned);
#pragma once

#include <algorithm>
#include <cstdint>

namespace mirewell {

struct CostCurve {
  int64_t start = 0;
  float add = 0, ratio = 1;
  int64_t floorTo = 1;  // each step is rounded down to a multiple of this

  // Single precision after each operation: players know these prices to the last digit.
  constexpr int64_t at(int steps) const {
    constexpr float dearest = 0x1p62f;
    int64_t cost = start;
    for (int i = 0; i < steps; ++i) {
      cost = static_cast<int64_t>(std::min((static_cast<float>(cost) + add) * ratio, dearest)) / floorTo * floorTo;
    }
    return cost;
  }
};

}  // namespace mirewell
