/*
 * Takes attacks from the war record and adds bought ones. useAttack() changes the record and
 * leaves saving to its caller, while buyAttacks() charges, adds, logs and saves in that order.
 */
#include "total_war/war_attacks.h"

#include "core/log_sink.h"
#include "economy/purse.h"
#include "engine/log.h"

namespace mirewell {
namespace {

constexpr int enoughAttacks = 90;  // ten more still fit two digits

void logPurchase(const TotalWarData& war, int attacks) {
  using std::to_string;
  // Both balances are read after the price was taken; the paid crystals are the difference, all -
  // earned.
  const int64_t all = purse().balance(Currency::RainbowCrystal);
  const int64_t earned = purse().balance(Currency::RainbowCrystal, Funds::Earned);
  logError(logIdentity().userId + "さんは、総力戦の挑戦回数を" + to_string(attacks) +
           "回追加行しました。消費後の虹結晶の所持数は無償:" + to_string(earned) +
           "個、有償:" + to_string(all - earned) + "個の合計" + to_string(all) + "個です。総力戦の挑戦回数は" +
           to_string(war.remainAttackCount) + "回になりました。累計浄化等級は" + to_string(war.totalPurificationRank) +
           "です。最高到達浄化等級は" + to_string(war.highestPurificationRank) + "です。");
}

}  // namespace

bool useAttack(TotalWarData& war) {
  if (!hasAttack(war)) return false;
  --war.remainAttackCount;
  return true;
}

// With 89 left, ten more make 99; at 90 the offer ends.
bool attacksAreOffered(const TotalWarData& war) { return war.remainAttackCount < enoughAttacks; }

Task<bool> buyAttacks(TotalWarData& war, AttackOffer offer) {
  const Bill bill{.price = {{Currency::RainbowCrystal, offer.crystals}}, .label = offer.label, .stillOffered = [&war] {
                    return attacksAreOffered(war);
                  }};
  // No attack is added unless this is paid. war is used again after the wait, so the record must
  // outlive the task.
  if (co_await purse().spend(bill) != Paid) co_return false;
  war.remainAttackCount += offer.attacks;
  logPurchase(war, offer.attacks);
  co_await save();
  co_return true;
}

}  // namespace mirewell
