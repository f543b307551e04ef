// What a new day changes, and the bonus it brings.
#include "economy/daily_reset.h"

#include "backend/sign_in.h"
#include "game_test.h"
#include "records/camp_data.h"
#include "records/currency_data.h"
#include "records/menu_data.h"
#include "records/shop_data.h"
#include "records/stamina_data.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

// 2026-01-31 in Japan, so many hours after midnight.
constexpr Moment january31(double hour) { return (1769785200LL + static_cast<Moment>(hour * 3600)) * msPerSecond; }

TEST(DateInJapan, ChangesAtItsOwnMidnight) {
  // One millisecond before midnight still belongs to the 30th.
  EXPECT_EQ(dateInJapan(january31(0) - 1), 20260130);
  EXPECT_EQ(dateInJapan(january31(0)), 20260131);
  EXPECT_EQ(dateInJapan(january31(24)), 20260201);
}

class DailyReset : public GameTest {
 protected:
  void SetUp() override {
    start();
    // Zero stands for no earlier login, so the first DateTimeJudg of a test opens a new day
    // whatever start() has left here.
    shop().lastLoginDate = 0;
  }
  static ShopData& shop() { return saved<ShopData>(); }
  static OthersData& others() { return saved<OthersData>(); }
};

TEST_F(DailyReset, BeginsANewDayAtTheFirstLoginOfIt) {
  others().totalLoginDays = 5;
  others().autoBackUpWaitingDays = 9;
  EXPECT_EQ(DateTimeJudg(january31(20)), LOGIN_TYPE::TODAY_LOGIN);
  // The count becomes 9 + 1, not 5 + 1: it goes on from autoBackUpWaitingDays, the larger of the
  // two.
  EXPECT_EQ(others().totalLoginDays, 10);
  EXPECT_EQ(saved<MenuData>().daysLeftForUpload, 0) << "there was no day before";
  EXPECT_EQ(others().loginTimeForWelcomeLoginBonus2023, 1);

  // These are marked as used during the day. The login at 23:00 has the same date and must leave
  // them alone; the one at hour 25 must clear them.
  others().is_ReceivedAutoExpeditionReward = true;
  saved<CampData>().is_UsedFreeHighSpeedAcquisition = shop().is_ExchangedRCToBSSMonthly = true;
  saved<TotalWarData>() = {.remainAttackCount = 0, .is_TutorialRead = true};
  EXPECT_EQ(DateTimeJudg(january31(23)), LOGIN_TYPE::ALREADY_LOGIN);
  EXPECT_TRUE(saved<CampData>().is_UsedFreeHighSpeedAcquisition && shop().is_ExchangedRCToBSSMonthly);
  EXPECT_TRUE(others().is_ReceivedAutoExpeditionReward);
  EXPECT_EQ(saved<TotalWarData>().remainAttackCount, 0);
  EXPECT_EQ(others().totalLoginDays, 10);

  EXPECT_EQ(DateTimeJudg(january31(25)), LOGIN_TYPE::TODAY_LOGIN);
  EXPECT_FALSE(saved<CampData>().is_UsedFreeHighSpeedAcquisition || shop().is_ExchangedRCToBSSMonthly);
  EXPECT_FALSE(others().is_ReceivedAutoExpeditionReward);
  EXPECT_EQ(others().loginTimeForWelcomeLoginBonus2023, 2);
  EXPECT_EQ(saved<TotalWarData>().remainAttackCount, 1);
  EXPECT_EQ(others().totalLoginDays, 11);

  // This date lies before the last login's. No day is counted, yet lastLoginDate follows the clock
  // back to the 31st.
  EXPECT_EQ(DateTimeJudg(january31(1)), LOGIN_TYPE::ERROR_LOGIN);
  EXPECT_EQ(others().totalLoginDays, 11);
  EXPECT_EQ(shop().lastLoginDate, 20260131);
}

TEST_F(DailyReset, CountsTheDaysUntilTheNextUpload) {
  struct Wait {
    double from, to;
    int days;
  };
  // Whole spans of 24 hours count, but a new date counts as at least one day. From 20 to 56 is 36
  // hours and gives 1, although two midnights pass; from 1 to 78 is 77 hours and gives 3.
  for (const Wait wait : {Wait{23, 25, 1}, {12, 36, 1}, {20, 56, 1}, {1, 78, 3}}) {
    // Without this the second row would begin at noon on the 31st after a login on the 1st, and be
    // judged as a clock set back.
    shop().lastLoginDate = 0;
    DateTimeJudg(january31(wait.from));
    saved<MenuData>().daysLeftForUpload = 30;
    DateTimeJudg(january31(wait.to));
    EXPECT_EQ(30 - saved<MenuData>().daysLeftForUpload, wait.days) << wait.to - wait.from << " hours";
  }
}

TEST_F(DailyReset, BonusIsPaidOnceADay) {
  startAndEnter();
  advance(1);
  // Read after the login has had its second, so that only the bonus can change the amount.
  const int before = saved<CurrencyExpData>().free_RainbowCrystal;
  tap("shopButton");
  tap("Get_LoginBonusRC100");
  EXPECT_FALSE(shown("dailyBonusOpen"));
  EXPECT_FALSE(claimDailyBonus()) << "a second tap of the same moment";
  EXPECT_EQ(saved<CurrencyExpData>().free_RainbowCrystal, before + 100);
  close();
  startAndEnter();
  advance(1);
  // The flag must survive the restart, or the same day would pay a second 100.
  EXPECT_TRUE(shop().is_Received_Daily_Bonus);
  EXPECT_EQ(saved<CurrencyExpData>().free_RainbowCrystal, before + 100);
}

}  // namespace
}  // namespace mirewell
