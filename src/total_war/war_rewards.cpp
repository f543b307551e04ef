/*
 * Settles battles into the record and hands out the cumulative rewards. settleWar() raises the
 * bests and the running sum of ranks, counts anew how many rows that sum has cleared, and pays the
 * reached rank at once. Cleared rows wait until receiveCumulativeReward() takes them, one a call
 * and in table order. The record keeps only two counts of them, cleared and received.
 */
#include "total_war/war_rewards.h"

#include <algorithm>
#include <ranges>

#include "core/catalogue.h"
#include "records/character_data.h"
#include "records/player_data.h"

namespace mirewell {
namespace {

constexpr const char* rewardFile = "total_war/cumulative_rewards.json";

// Only for rows with joins set.
CharacterModel& companionOf(const CumulativeReward& row) {
  return *saved<CharacterData>().GetCharacterData(row.joins->number);
}

// Received rows are only counted, so one that brings somebody today may have paid something else back then.
const bool nobodyIsPassed = repairAtStart([] {
  const int received = saved<TotalWarData>().receivedCumulativePurificationRewardCount;
  for (const CumulativeReward& row : cumulativeRewards() | std::views::take(received)) {
    if (row.joins) welcome(companionOf(row));
  }
});

}  // namespace

void fields(Fields& f, CumulativeReward& row) {
  std::string kind;
  f("need", row.need);
  f("kind", kind);
  f("amount", row.reward.amount);
  f("greeting", row.greeting);
  const CurrencyRow* currency = currencyRow(kind);
  if (currency) row.reward.kind = currency->currency;
  row.joins = lookUp(characterTable(), &CharacterRow::key, kind);
  // The amount of a character's row is in hearts, paid when welcome() returns false.
  if (row.joins) row.reward.kind = Currency::Heart;
  needKnown(currency || row.joins, rewardFile, std::to_string(row.need), kind, "the currencies or characters");
}

const std::vector<CumulativeReward>& cumulativeRewards() {
  return masterTable([] {
    auto rows = readTable<CumulativeReward>(rewardFile, "rewards");
    // The search in settleWar() works only on rising needs.
    needRising(rows, &CumulativeReward::need, rewardFile, "need");
    return rows;
  });
}

bool bringsSomebody(const CumulativeReward& row) { return row.joins && !companionOf(row).is_Character_Get; }

WarResult settleWar(TotalWarData& war, int64_t total) {
  // Compared before the best is raised, or no total could be above it; an equal total is no new
  // best.
  const WarResult result{total, purification(total), total > war.highestTotalDamage};
  war.highestTotalDamage = std::max(war.highestTotalDamage, total);
  war.highestPurificationRank = std::max(war.highestPurificationRank, result.reached.rank);
  war.totalPurificationRank += result.reached.rank;

  const auto& rows = cumulativeRewards();
  // A need equal to the sum is cleared: with needs of 10, 20 and 30, a sum of 20 clears two rows.
  const auto cleared = std::ranges::upper_bound(rows, war.totalPurificationRank, {}, &CumulativeReward::need);
  war.clearedCumulativePurificationRewardCount = static_cast<int>(cleared - rows.begin());

  for (const Reward& reward : purificationRank(result.reached.rank).rewards()) grant(reward);
  return result;
}

const CumulativeReward* nextCumulativeReward(const TotalWarData& war) {
  const auto received = static_cast<size_t>(war.receivedCumulativePurificationRewardCount);
  return received < cumulativeRewards().size() ? &cumulativeRewards()[received] : nullptr;
}

bool cumulativeRewardWaits(const TotalWarData& war) {
  // The counts come from the record, so a row must also exist in the table before anything can
  // wait.
  return war.clearedCumulativePurificationRewardCount > war.receivedCumulativePurificationRewardCount &&
         nextCumulativeReward(war);
}

const CumulativeReward* receiveCumulativeReward(TotalWarData& war) {
  if (!cumulativeRewardWaits(war)) return nullptr;
  // Fetched before the count goes up, because the count is also the index of the next row.
  const CumulativeReward* row = nextCumulativeReward(war);
  ++war.receivedCumulativePurificationRewardCount;
  if (!row->joins || !welcome(companionOf(*row))) grant(row->reward);
  return row;
}

}  // namespace mirewell
