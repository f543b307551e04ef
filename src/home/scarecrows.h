// The three scarecrows. The sum of their ranks sets the experience that training brings, and the price of the next
// rank.
#pragma once

#include <array>

#include "economy/purse.h"
#include "records/scarecrow_data.h"

namespace mirewell {

enum class Scarecrow { Left, Center, Right };
constexpr std::array allScarecrows{Scarecrow::Left, Scarecrow::Center, Scarecrow::Right};
constexpr int highestScarecrowRank = 3;

const char* keyOf(Scarecrow scarecrow);
int& rankOf(ScarecrowNewData& data, Scarecrow scarecrow);  // 0: not bought

struct TrainingRank {
  int expPerSecond;
  const char* dayText;  // the experience of a day
  int64_t priceOfNext;
};
const TrainingRank& trainingRank(int sumOfRanks);
int expPerScarecrow(const ScarecrowNewData& data);  // each one's share of a second

// Pays for one more rank at the price of `sumOfRanks`. Lapsed when the ranks have changed since, or this one is at its
// highest. The caller saves.
Task<Payment> upgradeScarecrow(Scarecrow scarecrow, int sumOfRanks);

}  // namespace mirewell
