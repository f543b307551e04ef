// What total war pays: a battle's rank at once, and the cumulative rewards as the ranks of all battles add up.
#pragma once

#include <string>
#include <vector>

#include "core/master_data.h"
#include "records/total_war_data.h"
#include "total_war/purification.h"

namespace mirewell {

struct WarResult {
  int64_t total = 0;
  Purification reached;
  bool isBest = false;
};
// Pays the rank that the total reaches, and enters the battle in the record. Saves.
WarResult settleWar(TotalWarData& war, int64_t total);

// A row of data/total_war/cumulative_rewards.json: a reward, or a character who joins.
struct CumulativeReward {
  int need = 0;   // the sum of ranks
  Reward reward;  // of a character: the hearts for who has her already
  const CharacterRow* joins = nullptr;
  std::string greeting;  // hers
};
const std::vector<CumulativeReward>& cumulativeRewards();  // by rising need
bool bringsSomebody(const CumulativeReward& row);          // who is not there yet

// The first one that was not received; none after the last.
const CumulativeReward* nextCumulativeReward(const TotalWarData& war);
bool cumulativeRewardWaits(const TotalWarData& war);
// Gives the next one, counts it and saves, as one. None when no reward waits.
const CumulativeReward* receiveCumulativeReward(TotalWarData& war);

}  // namespace mirewell
