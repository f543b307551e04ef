/*
 * Lists the fields by which the shop record and its model are stored, and registers two uses of
 * its account user ID: a copy in the phone's preferences, and a function that returns it.
 */
#include "economy/shop_data.h"

#include "core/game_logger.h"
#include "core/player_data.h"
#include "engine/world.h"

namespace mirewell {
namespace {

void TryCacheShopGs2IDToPlayerPrefs() {
  Phone& phone = *World::current().phone;
  const std::string& userId = saved<ShopData>().shopDataModel.gs2AccountUserID;
  // An ID that is already cached stays, even when the record holds another; an empty one in the
  // record is not copied.
  if (!userId.empty() && phone.preference(cachedUserId).empty()) phone.setPreference(cachedUserId, userId);
}
const bool cachesUserId = repairAtStart(120, TryCacheShopGs2IDToPlayerPrefs);
// Reads the record at each call, not while this constant is set up.
const bool namesTheAccount = accountUserIdIn([] { return saved<ShopData>().shopDataModel.gs2AccountUserID; });

}  // namespace

void fields(Fields& f, ShopDataModel& m) {
  f("gs2AccountUserID", m.gs2AccountUserID, "gs2ID");
  f("gs2AccountPass", m.gs2AccountPass, "gs2Pass");
  f("is_Received_Daily_Bonus", m.is_Received_Daily_Bonus, "iRDB");
  f("lastLoginDate", m.lastLoginDate, "lLD");
  f("is_VavadChristmasSkin2022_Purchased", m.is_VavadChristmasSkin2022_Purchased, "iYCS2022P");
  f("christmasVavadSkinLv2023", m.christmasVavadSkinLv2023, "cYSL2023");
  f("is_ExchangedRCToBSSMonthly", m.is_ExchangedRCToBSSMonthly, "isERCtoBSSM");
}

void fields(Fields& f, ShopData& data) { f("shopDataModel", data.shopDataModel, "shopData"); }

}  // namespace mirewell
