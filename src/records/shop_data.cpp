/*
 * Maps the shop record to its stored keys and gives a save a random installation name when it has
 * none. Two registrations stand beside it: a repair at the start copies the account's user ID into
 * the phone's preferences, and the log is given the player's identity, joined from this record and
 * the currency record.
 */
#include "records/shop_data.h"

#include <random>

#include "core/game_logger.h"
#include "engine/world.h"
#include "records/currency_data.h"
#include "records/mending.h"
#include "records/player_data.h"
#include "records/skin_data.h"

namespace mirewell {
namespace {

void TryCacheShopGs2IDToPlayerPrefs() {
  Phone& phone = *World::current().phone;
  const std::string& userId = saved<ShopData>().gs2AccountUserID;
  // Fills the preference only while it is empty, so an ID cached earlier stays.
  if (!userId.empty() && phone.preference(cachedUserId).empty()) phone.setPreference(cachedUserId, userId);
}
const bool cachesUserId = repairAtStart(TryCacheShopGs2IDToPlayerPrefs);
const bool namesThePlayer = playerIsKnownTo([]() -> LogIdentity {
  // Without this component in the world the records are not asked at all.
  if (!World::current().findComponent<PlayerDataManager>()) return {.userId = ""};
  const CurrencyExpData& currency = saved<CurrencyExpData>();
  return {saved<ShopData>().gs2AccountUserID, currency.paid_RainbowCrystal, currency.free_RainbowCrystal};
});

}  // namespace

void fields(Fields& f, ShopData& m) {
  f("gs2AccountUserID", m.gs2AccountUserID);
  f("gs2AccountPass", m.gs2AccountPass);  // a take-over knows the account already
  f("is_Received_Daily_Bonus", m.is_Received_Daily_Bonus, "iRDB");
  f("lastLoginDate", counted(m.lastLoginDate), "lLD");
  f("is_VavadChristmasSkin2022_Purchased", m.is_VavadChristmasSkin2022_Purchased, "iYCS2022P");
  f("christmasVavadSkinLv2023", within(m.christmasVavadSkinLv2023, 0, highestSkinLevel), "cYSL2023");
  f("is_ExchangedRCToBSSMonthly", m.is_ExchangedRCToBSSMonthly, "isERCtoBSSM");
  f("installation", m.installation);
  f("deliveredWithdrawal", counted(m.deliveredWithdrawal));
  f("creditedMails", m.creditedMails, "cM");
}

// The name must differ between two devices of one account, so no seeded source may give it.
void afterLoad(ShopData& shop) {
  // A name that was read is kept, so the numbering of withdrawals goes on. Reading starts from an
  // empty struct, so a text without the field gets a new name here.
  if (!shop.installation.empty()) return;
  std::random_device chance;
  shop.installation = std::to_string(chance()) + "-" + std::to_string(chance());
}

}  // namespace mirewell
