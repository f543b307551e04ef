/*
 * Computes the 150 ranks once, each from the one below it, and answers from that table.
 * purification() turns a battle's total into a rank and the distance to its threshold;
 * purificationRank() hands out the row of a rank, whose rewards() lists what it pays. A change to
 * an early value carries on into the ranks above it.
 */
#include "total_war/purification.h"

#include <algorithm>

namespace mirewell {
namespace {

using Rank = NormalDamageRewardModel;

constexpr Rank firstRank{
    .normalDamageRewardRank = 1, .maxDamageForPurificationRank = 70'000, .evilDragonScaleRewardValue = 1};
constexpr int lastEasyRank = 10, lastCompoundRank = 100;
constexpr int firstRankWithFangs = 11, firstRankWithSpiritStones = 20;

int times(int value, float factor) { return static_cast<int>(static_cast<float>(value) * factor); }

// Rounded down to full ten thousands: rank 2 gets (70,000 + 50,000) * 1.2 = 144,000, which becomes
// 140,000.
int threshold(int rank, int before) {
  constexpr int round = 10'000;
  return (rank <= lastEasyRank ? times(before + 50'000, 1.2f) : times(before + 750'000, 1.008f)) / round * round;
}

// A reward grows by one and a little interest; high up, by a fixed step.
int grown(int rank, int before, float interest, int step) {
  return rank <= lastCompoundRank ? times(before + 1, interest) : before + step;
}

Rank after(const Rank& before) {
  const int rank = before.normalDamageRewardRank + 1;
  return {rank, threshold(rank, before.maxDamageForPurificationRank),
          grown(rank, before.evilDragonScaleRewardValue, 1.025f, 7),
          rank < firstRankWithFangs ? 0 : grown(rank, before.evilDragonFangRewardValue, 1.02f, 4),
          rank < firstRankWithSpiritStones ? 0 : grown(rank, before.evilDragonSpiritStoneRewardValue, 1.01f, 2)};
}

const auto ladder = [] {
  std::array<Rank, lastPurificationRank> ranks{firstRank};
  for (size_t i = 1; i < ranks.size(); ++i) ranks[i] = after(ranks[i - 1]);
  return ranks;
}();

}  // namespace

std::array<Reward, 3> NormalDamageRewardModel::rewards() const {
  return {{{Currency::EvilDragonScale, evilDragonScaleRewardValue},
           {Currency::EvilDragonFang, evilDragonFangRewardValue},
           {Currency::EvilDragonSpiritStone, evilDragonSpiritStoneRewardValue}}};
}

// at() throws for a rank outside 1 to 150.
const Rank& purificationRank(int rank) { return ladder.at(static_cast<size_t>(rank - 1)); }

Purification purification(int64_t total) {
  // This finds the first threshold above the total, so a total equal to one stands on the next
  // rank: 70,000 is rank 2 with shareLeft 1, and 105,000 is rank 2 with 35,000 missing and
  // shareLeft 0.5.
  const auto fought = std::ranges::upper_bound(ladder, total, {}, &Rank::maxDamageForPurificationRank);
  if (fought == ladder.end()) return {.rank = lastPurificationRank};
  const int from = fought == ladder.begin() ? 0 : (fought - 1)->maxDamageForPurificationRank;
  const int to = fought->maxDamageForPurificationRank;
  return {fought->normalDamageRewardRank, to - total, static_cast<float>(to - total) / static_cast<float>(to - from)};
}

}  // namespace mirewell
