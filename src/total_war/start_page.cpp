/*
 * Keeps the start page in step with the saved record and runs the window that sells attacks. The
 * page holds a copy of the record it last drew; update() compares the two and redraws on a
 * difference. So buy() need not tell the page anything: it changes the record, and the page
 * follows.
 */
#include "total_war/start_page.h"

#include <algorithm>

#include "core/number_text.h"
#include "engine/world.h"
#include "frame/balance_label.h"
#include "total_war/result_page.h"

namespace mirewell {
namespace {

std::string wayToNextReward(const TotalWarData& war) {
  const CumulativeReward* next = nextCumulativeReward(war);
  // The end of the table is checked first, because the last line reads the next row.
  if (!next) return "すべて受け取りました";
  if (cumulativeRewardWaits(war)) return "受け取れる報酬があります";
  return "累計浄化等級 " + std::to_string(war.totalPurificationRank) + " / " + std::to_string(next->need);
}

}  // namespace

void AttackStartScreenManager::update() {
  if (shown_ != saved<TotalWarData>()) UpdateAttackStartScreen();
}

void AttackStartScreenManager::UpdateAttackStartScreen() {
  const TotalWarData& war = shown_ = saved<TotalWarData>();
  // A highest rank of 0 is not on the ladder and purificationRank() would throw, so the rewards of
  // rank 1 are shown then.
  const int paidRank = std::clamp(war.highestPurificationRank, 1, lastPurificationRank);
  present(object(), {{"warBestTotal", numberText(war.highestTotalDamage)},
                     {"warBestRank", "最高到達浄化等級" + std::to_string(war.highestPurificationRank)},
                     {"warBestRewardsCaption", "等級" + std::to_string(paidRank) + "に届くたびにもらえる報酬"},
                     {"warAttacksLeft", war.remainAttackCount},
                     {"Button_AttackStart", hasAttack(war)},
                     {"attackStartCover", !hasAttack(war)},
                     {"Open_CumulativeRewardCanvas", cumulativeRewardWaits(war)},
                     {"cumulativeRewardCover", !cumulativeRewardWaits(war)},
                     {"wayToNextReward", wayToNextReward(war)},
                     {"Open_AddAttackCountScreen", attacksAreOffered(war)}});
  showRankRewards(part<Rows>(object(), "warBestRewards"), paidRank);
}

void AddAttackCount::onEnable() {
  part<PriceLabel>(object(), "oneAttackPrice").set(oneAttack.crystals);
  part<PriceLabel>(object(), "tenAttacksPrice").set(tenAttacks.crystals);
}

Task<> AddAttackCount::buy(AttackOffer offer) {
  // Both locks are held until the coroutine ends, so they cover the whole wait for the payment.
  // The window closes whether or not it was paid.
  const Button::Lock one = one_->lock(), ten = ten_->lock();
  if (co_await buyAttacks(saved<TotalWarData>(), offer)) world().sounds->play("SE_StaminaRecovery");
  object().hide();
}

}  // namespace mirewell
