/*
 * Compares the Japanese date of a login with the saved one and resets what is daily. Logins in the
 * main scene reach DateTimeJudg(), which stores the new date and time while taking out the old
 * ones, then runs either beginNewDay() or completeSameDay() and asks for a save. claimDailyBonus()
 * sets the flag that the next new day clears.
 */
#include "economy/daily_reset.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "backend/sign_in.h"
#include "economy/reward.h"
#include "engine/world.h"
#include "records/camp_data.h"
#include "records/christmas_mission_data.h"
#include "records/menu_data.h"
#include "records/others_data.h"
#include "records/shop_data.h"
#include "records/stamina_data.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

constexpr Moment dayLength = 24 * 3600 * msPerSecond;

// Tops up to one battle and does not add one: 0 becomes 1, while 3 stays 3.
void keepOneBattle(TotalWarData& war) { war.remainAttackCount = std::max(war.remainAttackCount, 1); }

// A first day, or the first part of one, counts as a whole day; later days count when they are complete.
int daysBetween(Moment before, Moment now) {
  // Six hours are 0.25 and round up to 1; sixty hours are 2.5 and are cut to 2.
  const float days = static_cast<float>(now - before) / static_cast<float>(dayLength);
  return static_cast<int>(days < 1 ? std::ceil(days) : days);
}

void beginNewDay() {
  saved<ChristmasMissionData>().thisSeason().loginDaysCount += 1;
  saved<MenuData>().daysSinceTakeOverDataCreation += 1;
  keepOneBattle(saved<TotalWarData>());
  OthersData& others = saved<OthersData>();
  others.is_ReceivedAutoExpeditionReward = false;
  others.loginTimeForWelcomeLoginBonus2023 += 1;
  others.autoBackUpWaitingDays += 1;
  // Needs the waiting days already raised by the line above. With 4 login days and 9 waiting days,
  // the latter become 10 and the total becomes max(5, 10) = 10.
  others.totalLoginDays = std::max(others.totalLoginDays + 1, others.autoBackUpWaitingDays);
  saved<CampData>().is_UsedFreeHighSpeedAcquisition = false;
  saved<ShopData>().is_Received_Daily_Bonus = false;
}

// Makes up for what a player of an older version never got on that day.
void completeSameDay() {
  TotalWarData& war = saved<TotalWarData>();
  if (!war.is_TutorialRead) keepOneBattle(war);
  // Goes over pointers so that the saved counters themselves are raised.
  for (int* days : {&saved<OthersData>().loginTimeForWelcomeLoginBonus2023,
                    &saved<ChristmasMissionData>().thisSeason().loginDaysCount}) {
    *days = std::max(*days, 1);
  }
}

const bool judgesLogins = onLogin(LoginTurn::DailyReset, [](const Login& login) {
  if (World::current().scene() == "MainScene") DateTimeJudg(login.time());
});

}  // namespace

LOGIN_TYPE DateTimeJudg(Moment login) {
  ShopData& shop = saved<ShopData>();
  // exchange() stores the new value and returns the old one, so this login is remembered whichever
  // branch follows.
  const int today = dateInJapan(login), lastDate = std::exchange(shop.lastLoginDate, today);
  const auto lastLogin = std::exchange(saved<StaminaNewData>().lastGS2LoginTime, login);

  // Dividing by 100 drops the day and leaves year and month. Without an earlier login it counts as
  // a new month.
  const bool sameMonth = lastLogin && dateInJapan(*lastLogin) / 100 == today / 100;
  if (!sameMonth) shop.is_ExchangedRCToBSSMonthly = false;

  LOGIN_TYPE type = LOGIN_TYPE::ERROR_LOGIN;
  if (lastDate < today) {
    type = LOGIN_TYPE::TODAY_LOGIN;
    beginNewDay();
    // A date of 0 means no login before, so nothing is deducted. If only the time is unknown,
    // login - 1 stands in for it, and its tiny fraction of a day rounds up to 1.
    if (lastDate != 0) saved<MenuData>().daysLeftForUpload -= daysBetween(lastLogin.value_or(login - 1), login);
  } else if (lastDate == today) {
    type = LOGIN_TYPE::ALREADY_LOGIN;
    completeSameDay();
  }
  saveSoon();
  return type;
}

bool claimDailyBonus() {
  // The mission is marked only when the claim went through.
  if (!claim(saved<ShopData>().is_Received_Daily_Bonus, {Currency::RainbowCrystal, dailyBonusCrystals})) return false;
  saved<OthersData>().mission(BookMission::ReceiveRC).cleared = true;
  return true;
}

}  // namespace mirewell
