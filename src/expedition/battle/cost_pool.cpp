/*
 * Holds the points between zero and the rank's limit: pass() adds one whenever the rank's pause is
 * over, gain() cuts off what exceeds the limit, and pay() and rankUp() take nothing unless the
 * whole price is there. begin() has to come first, as it sets the clock for the refill.
 */
#include "expedition/battle/cost_pool.h"

#include <algorithm>

namespace mirewell {
namespace {

struct Rank {
  int most;
  float secondsPerPoint;
  std::optional<int> priceOfNext;
};
constexpr Rank ranks[] = {{30, 1.5f, 10}, {45, 1.25f, 25}, {65, 1, 40}, {90, 0.75f, 60}, {120, 0.5f, {}}};

}  // namespace

CostPool::CostPool(const HeldTreasures& treasures)
    : starting_(treasures.sum(TreasureEffect::StartingCost)),
      moreRoom_(treasures.sum(TreasureEffect::MaxCost)),
      hastePercent_(treasures.sum(TreasureEffect::CostHaste)) {}

int CostPool::most() const { return ranks[rank_ - 1].most + moreRoom_; }

std::optional<int> CostPool::rankUpPrice() const { return ranks[rank_ - 1].priceOfNext; }

void CostPool::begin(Ticks now) {
  current_ = starting_;
  nextPoint_ = now;
  pass(now);
}

void CostPool::pass(Ticks now) {
  if (now < nextPoint_) return;
  gain(1);
  // At rank 1 with 20 percent haste the pause is 1.5 * 80 / 100 = 1.2 seconds.
  nextPoint_ = now + ticks(ranks[rank_ - 1].secondsPerPoint * static_cast<float>(100 - hastePercent_) / 100);
}

void CostPool::gain(int points) { current_ = std::min(current_ + points, most()); }

bool CostPool::pay(int points) {
  if (points > current_) return false;
  current_ -= points;
  return true;
}

bool CostPool::rankUp() {
  if (!canRankUp()) return false;
  // The price is that of the old rank, so it is taken before rank_ rises.
  current_ -= *rankUpPrice();
  ++rank_;
  return true;
}

}  // namespace mirewell
