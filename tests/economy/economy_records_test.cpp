// The stamina record's times and the account's remembered id.
#include "core/game_logger.h"
#include "economy/shop_data.h"
#include "economy/stamina_data.h"
#include "game_test.h"

namespace mirewell {
namespace {

TEST(StaminaRecord, ReadsEachTimeAlone) {
  StaminaNewData data;
  // Only the form with dashes is read, and as UTC. The form with slashes, the empty text and the
  // null each leave their own field without a value and do not disturb the others.
  fromJson(R"({"stamina":{"lastStaminaUpdateTime_String":"2026/1/31 9:00:00 PM",)"
           R"("gs2LoginTime_String":"2026-01-31 21:00:30","lastGS2LoginTime_String":"","lastGetExpTime_String":null}})",
           data);
  EXPECT_EQ(data.stamina.lastStaminaUpdateTime, std::nullopt);
  EXPECT_EQ(data.stamina.gs2LoginTime, 1769893230LL * msPerSecond);
  EXPECT_EQ(data.stamina.lastGS2LoginTime, std::nullopt);
  EXPECT_EQ(data.stamina.lastGetExpTime, std::nullopt);
}

using Account = GameTest;

TEST_F(Account, IdIsRememberedOnceAndForGood) {
  // An empty id must not take the place, "first" takes it, and "second" comes too late to replace
  // it.
  for (const char* id : {"", "first", "second"}) {
    start();
    saved<ShopData>().shopDataModel.gs2AccountUserID = id;
    launch(save<ShopData>());
    advance(0.1);
    close();
    // The id is looked up only after another start, which has the saved record to read.
    start();
    EXPECT_EQ(phone().preference(cachedUserId), *id ? "first" : "");
  }
}

}  // namespace
}  // namespace mirewell
