/*
 * Counts what a blow takes and rolls for critical hits, cutting the results to whole numbers.
 */
#include "battle/damage.h"

namespace mirewell {
namespace {

constexpr double leastShare = 0.05;
constexpr double criticalFactor = 1.5;

int64_t without(float spared, int64_t loss) {
  if (spared == 0) return loss;  // a float could not hold the greatest losses whole
  return static_cast<int64_t>((1 - spared) * static_cast<float>(loss));
}

}  // namespace

Blow blow(int64_t attack, int64_t defence, float spared) {
  // An attack of 1000 on a defence of 1200 gives 500 - 300 = 200 through and 50 at least; from a
  // defence of 2000 on, only the 50 remain.
  const auto least = static_cast<int64_t>(static_cast<double>(attack) * leastShare);
  const int64_t through = std::max<int64_t>(attack / 2 - defence / 4, 0);
  return {without(spared, through), without(spared, least)};
}

Hit critical(int64_t amount, HitKind kind, float ratio, float bonus, Random& random, int percent) {
  // A ratio of 5 wins on rolls of 1 to 5, a ratio of 0 on none.
  if (ratio < static_cast<float>(random.between(1, 100))) return {amount * percent / 100, kind, false};
  return {static_cast<int64_t>(static_cast<double>(amount) * criticalFactor * bonus * percent / 100), kind, true};
}

}  // namespace mirewell
