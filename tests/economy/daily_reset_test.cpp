// What a new day changes, and the bonus it brings.
#include "economy/daily_reset.h"

#include "camp/camp_data.h"
#include "core/currency.h"
#include "economy/shop_data.h"
#include "economy/stamina_data.h"
#include "game_test.h"
#include "menu/menu_data.h"
#include "total_war/total_war_data.h"

namespace mirewell {
namespace {

// 2026-01-31 in Japan, so many hours after midnight.
constexpr Moment january31(double hour) { return (1769785200LL + static_cast<Moment>(hour * 3600)) * msPerSecond; }

TEST(DateInJapan, ChangesAtItsOwnMidnight) {
  EXPECT_EQ(dateInJapan(january31(0) - 1), 20260130);
  EXPECT_EQ(dateInJapan(january31(0)), 20260131);
  EXPECT_EQ(dateInJapan(january31(24)), 20260201);
}

class DailyReset : public GameTest {
 protected:
  void SetUp() override {
    start();
    shop().lastLoginDate = 0;
  }
  static ShopDataModel& shop() { return saved<ShopData>().shopDataModel; }
  static OthersDataModel& others() { return saved<OthersData>().othersData; }
};

TEST_F(DailyReset, BeginsANewDayAtTheFirstLoginOfIt) {
  others().totalLoginDays = 5;
  others().autoBackUpWaitingDays = 9;
  EXPECT_EQ(DateTimeJudg(january31(20)), LOGIN_TYPE::TODAY_LOGIN);
  EXPECT_EQ(others().totalLoginDays, 10);
  EXPECT_EQ(saved<MenuData>().menuData.daysLeftForUpload, 0) << "there was no day before";

  saved<CampData>().is_UsedFreeHighSpeedAcquisition = shop().is_ExchangedRCToBSSMonthly = true;
  saved<TotalWarData>().totalWarModel = {.remainAttackCount = 0, .is_TutorialRead = true};
  EXPECT_EQ(DateTimeJudg(january31(23)), LOGIN_TYPE::ALREADY_LOGIN);
  EXPECT_TRUE(saved<CampData>().is_UsedFreeHighSpeedAcquisition && shop().is_ExchangedRCToBSSMonthly);
  EXPECT_EQ(saved<TotalWarData>().totalWarModel.remainAttackCount, 0);
  EXPECT_EQ(others().totalLoginDays, 10);

  EXPECT_EQ(DateTimeJudg(january31(25)), LOGIN_TYPE::TODAY_LOGIN);
  EXPECT_FALSE(saved<CampData>().is_UsedFreeHighSpeedAcquisition || shop().is_ExchangedRCToBSSMonthly);
  EXPECT_EQ(saved<TotalWarData>().totalWarModel.remainAttackCount, 1);
  EXPECT_EQ(others().totalLoginDays, 11);

  EXPECT_EQ(DateTimeJudg(january31(1)), LOGIN_TYPE::ERROR_LOGIN);
  EXPECT_EQ(others().totalLoginDays, 11);
  EXPECT_EQ(shop().lastLoginDate, 20260131);
}

TEST_F(DailyReset, CountsTheDaysUntilTheNextUpload) {
  struct Wait {
    double from, to;
    int days;
  };
  for (const Wait wait : {Wait{23, 25, 1}, {12, 36, 1}, {20, 56, 1}, {1, 78, 3}}) {
    shop().lastLoginDate = 0;
    DateTimeJudg(january31(wait.from));
    saved<MenuData>().menuData.daysLeftForUpload = 30;
    DateTimeJudg(january31(wait.to));
    EXPECT_EQ(30 - saved<MenuData>().menuData.daysLeftForUpload, wait.days) << wait.to - wait.from << " hours";
  }
}

TEST_F(DailyReset, BonusIsPaidOnceADay) {
  startAndEnter();
  advance(1);
  const int before = saved<CurrencyExpData>().currencyExp.free_RainbowCrystal;
  tap("shopButton");
  tap("Get_LoginBonusRC100");
  EXPECT_FALSE(shown("dailyBonusOpen"));
  EXPECT_FALSE(claimDailyBonus()) << "a second tap of the same moment";
  EXPECT_EQ(saved<CurrencyExpData>().currencyExp.free_RainbowCrystal, before + 100);
  close();
  startAndEnter();
  advance(1);
  EXPECT_TRUE(shop().is_Received_Daily_Bonus);
  EXPECT_EQ(saved<CurrencyExpData>().currencyExp.free_RainbowCrystal, before + 100);
}

}  // namespace
}  // namespace mirewell
