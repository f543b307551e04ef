// The stamina record's times and the account's remembered id.
#include "core/game_logger.h"
#include "game_test.h"
#include "records/shop_data.h"
#include "records/stamina_data.h"

namespace mirewell {
namespace {

// A time in another format, an empty one and a null each become nullopt without spoiling the valid
// one beside them, which is read as UTC.
TEST(StaminaRecord, ReadsEachTimeAlone) {
  StaminaNewData data;
  fromJson(R"({"lastStaminaUpdateTime_String":"2026/1/31 9:00:00 PM",)"
           R"("gs2LoginTime_String":"2026-01-31 21:00:30","lastGS2LoginTime_String":"","lastGetExpTime_String":null})",
           data);
  EXPECT_EQ(data.lastStaminaUpdateTime, std::nullopt);
  EXPECT_EQ(data.gs2LoginTime, 1769893230LL * msPerSecond);
  EXPECT_EQ(data.lastGS2LoginTime, std::nullopt);
  EXPECT_EQ(data.lastGetExpTime, std::nullopt);
}

using Account = GameTest;

// Each round restarts the game to let it pick up the saved id. An empty id stores nothing, "first"
// is kept, and "second" must not replace it.
TEST_F(Account, IdIsRememberedOnceAndForGood) {
  for (const char* id : {"", "first", "second"}) {
    start();
    saved<ShopData>().gs2AccountUserID = id;
    saveSoon();
    advance(0.1);
    close();
    start();
    EXPECT_EQ(phone().preference(cachedUserId), *id ? "first" : "");
  }
}

}  // namespace
}  // namespace mirewell
