// Skips pay medals without a battle, by the highest wave. One a day is free; days are the device's.
#pragma once

#include <string>

#include "records/phantom_defense_data.h"

namespace mirewell {

constexpr int paidSkipPrice = 100, skipBundlePrice = 1000, skipBundleSize = 11;

struct SkipReward {
  int64_t medal = 0;
  int highestWave = 0;
  std::string refusal = {};  // as the player reads it; nothing was given then
};

class DailySkips {
 public:
  DailySkips(PhantomDefenseData& data, Moment now);

  bool HasFreeSkipToday() const { return isPast(data_.lastFreeSkipDate); }
  int GetTodayPaidSkipCount() const { return isPast(data_.lastPaidSkipDate) ? 0 : data_.todayPaidSkipCount; }

  SkipReward TryFreeSkip();
  SkipReward TryConsumeStockedSkip();
  SkipReward ExecutePaidSkipAfterCurrencyConsumed();
  void GrantBundleStockAfterCurrencyConsumed() { data_.stockedPaidSkipCount += skipBundleSize; }

 private:
  bool isPast(std::optional<Moment> day) const { return !day || *day < today_; }
  SkipReward give();

  PhantomDefenseData& data_;
  Moment today_ = 0;  // when it began
};

}  // namespace mirewell
