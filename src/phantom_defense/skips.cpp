/*
 * Pays out medals for skips that are free, stocked or already paid for. Each route first brings
 * its dates and counters in the shared record up to date, then ends in give(), which adds the
 * medals to the same record.
 */
#include "phantom_defense/skips.h"

#include <algorithm>

namespace mirewell {

DailySkips::DailySkips(PhantomDefenseData& data, Moment now) : data_(data) {
  parseLocal(localText(now, "%Y-%m-%d 00:00"), today_);
}

SkipReward DailySkips::TryFreeSkip() {
  if (!HasFreeSkipToday()) return {.refusal = "本日の無料受け取りは使用済みです"};
  data_.lastFreeSkipDate = today_;
  data_.todayPaidSkipCount = 0;
  return give();
}

SkipReward DailySkips::TryConsumeStockedSkip() {
  if (data_.stockedPaidSkipCount < 1) return {.refusal = "ストックされたスキップ権がありません"};
  --data_.stockedPaidSkipCount;
  return ExecutePaidSkipAfterCurrencyConsumed();
}

SkipReward DailySkips::ExecutePaidSkipAfterCurrencyConsumed() {
  // Read through the getter, so a count from an earlier day restarts at 1. This must come before
  // the date below is set, or the old count would pass as today's.
  data_.todayPaidSkipCount = GetTodayPaidSkipCount() + 1;
  data_.lastPaidSkipDate = today_;
  return give();
}

SkipReward DailySkips::give() {
  constexpr int64_t medalsPerWave = 10;
  // A highestWave of 0 still pays 10 medals; 25 pays 250.
  const SkipReward reward{std::max(data_.highestWave, 1) * medalsPerWave, data_.highestWave};
  data_.medalCount += reward.medal;
  return reward;
}

}  // namespace mirewell
