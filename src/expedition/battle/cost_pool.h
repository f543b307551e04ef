// The cost that summons are paid with. It refills by itself, and faster and further with each rank that is bought.
#pragma once

#include <optional>

#include "battle/fighter.h"
#include "expedition/treasures.h"

namespace mirewell {

class CostPool {
 public:
  explicit CostPool(const HeldTreasures& treasures);

  int current() const { return current_; }
  int most() const;
  int rank() const { return rank_; }
  std::optional<int> rankUpPrice() const;  // none at the highest rank
  bool canRankUp() const { return rankUpPrice() && *rankUpPrice() <= current_; }

  void begin(Ticks now);  // with what the treasures give, and the first point
  void pass(Ticks now);
  void gain(int points);
  bool pay(int points);
  bool rankUp();

 private:
  int current_ = 0, rank_ = 1;
  int starting_, moreRoom_, hastePercent_;
  Ticks nextPoint_ = never;
};

}  // namespace mirewell
