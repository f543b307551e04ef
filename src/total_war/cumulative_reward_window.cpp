/*
 * Lists the rewards for the total purification rank and hands them out one by one. The saved count
 * of received rewards divides the table: those before it are received, and the one at it is next.
 * Receiving fills the whole window again through onEnable, so the list and the panel of the next
 * reward agree.
 */
#include "total_war/cumulative_reward_window.h"

#include <algorithm>

#include "core/number_text.h"
#include "engine/world.h"
#include "frame/reveal.h"
#include "total_war/war_rewards.h"

namespace mirewell {
namespace {

constexpr double secondsBetweenTaps = 0.15;

struct RewardFace {
  std::string picture, text;
};
// The caller decides whether the row shows its character or its currency, since a row with a
// character does not bring one in every case. joins may be true only if the row has a character.
RewardFace faceOf(const CumulativeReward& row, bool joins) {
  if (joins) return {picture("face", *row.joins), row.joins->name};
  const std::string amount = numberText(row.reward.amount);
  return {pictureOf(row.reward.kind),
          row.reward.kind == Currency::Stamina ? "加護回復+" + amount : nameOf(row.reward.kind) + ("×" + amount)};
}

// Only for a row with a character, which is dereferenced here.
Prize freed(const CumulativeReward& row) {
  return {picture("stand", *row.joins), row.joins->name, row.greeting, row.joins->rarity, true};
}

}  // namespace

void CumulativeRewardScreenManager::onEnable() {
  RefreshCumulativeRewardScrollView();
  NextRewardInfoUpdate();
  scroll_->toTop();
}

Task<> CumulativeRewardScreenManager::Button_ReceiveReward() {
  const auto lock = receive_->lock();
  const CumulativeReward* next = nextCumulativeReward(saved<TotalWarData>());
  // Asked before the reward is received, because receiving it may change the answer.
  const bool joins = next && bringsSomebody(*next);
  const CumulativeReward* row = receiveCumulativeReward(saved<TotalWarData>());
  // Nothing was ready to be received. The lock on the button ends with this return.
  if (!row) co_return;
  world().sounds->play("SE_TWReceiveCumulativeReward");
  // Also scrolls to the top, where the next reward now stands.
  onEnable();
  if (joins) co_await reveal({freed(*row)});
  co_await seconds(secondsBetweenTaps);
}

// What was received goes to the end of the list.
void CumulativeRewardScreenManager::RefreshCumulativeRewardScrollView() {
  const TotalWarData& war = saved<TotalWarData>();
  const auto& rewards = cumulativeRewards();
  // Kept within the table, so a saved count beyond its end means that all are received.
  const size_t received = std::min(static_cast<size_t>(war.receivedCumulativePurificationRewardCount), rewards.size());
  present(object(), {{"totalPurificationRank", war.totalPurificationRank}});
  rows_->fill(rewards.size(), [&](Object& row, size_t place) {
    // With 5 rewards and 2 received, the rows show 2, 3, 4, 0, 1. Once all are received the
    // table's own order is back.
    const size_t i = (received + place) % rewards.size();
    const CumulativeReward& reward = rewards[i];
    // A received row with a character goes on showing that character, although bringsSomebody may
    // no longer say so.
    const bool joins = bringsSomebody(reward) || (reward.joins && i < received);
    const RewardFace face = faceOf(reward, joins);
    row.get<Plate>()->setLook(joins ? "rarity5" : "card");
    present(row, {{"warRewardPicture", face.picture},
                  {"warRewardText", face.text},
                  {"warRewardNeed", "累計浄化等級" + std::to_string(reward.need)},
                  {"warRewardReached", i >= received && reward.need <= war.totalPurificationRank},
                  {"warRewardReceived", i < received}});
  });
}

void CumulativeRewardScreenManager::NextRewardInfoUpdate() {
  const TotalWarData& war = saved<TotalWarData>();
  const CumulativeReward* next = nextCumulativeReward(war);
  present(object(), {{"nextWarReward", next != nullptr}, {"warToBeContinued", next == nullptr}});
  // After the last reward just the note that more will come is shown, and there is no row to read
  // below.
  if (!next) return;
  const RewardFace face = faceOf(*next, bringsSomebody(*next));
  // Either the button or the note of progress is shown, as both follow the same question.
  present(object(), {{"nextWarRewardPicture", face.picture},
                     {"nextWarRewardText", face.text},
                     {"nextWarRewardNeed", next->need},
                     {"Button_ReceiveReward", cumulativeRewardWaits(war)},
                     {"warRewardInProgress", !cumulativeRewardWaits(war)}});
}

}  // namespace mirewell
