/*
 * Offers the daily bonus: a button claims it, and the saved flag decides which of two pictures is
 * seen and whether the shop's badge shows.
 */
#include "economy/daily_bonus.h"

#include "economy/daily_reset.h"
#include "economy/notice_icon.h"
#include "economy/shop_data.h"

namespace mirewell {
namespace {

bool waiting() { return !saved<ShopData>().shopDataModel.is_Received_Daily_Bonus; }
const bool isNoticed = noticeWhile("ShopNoticeIcon", waiting);

}  // namespace

void LoginBonusController::Get_LoginBonusRC100() {
  claimDailyBonus();
  update();
}

void LoginBonusController::update() {
  dailyBonusOpen->show(waiting());
  dailyBonusReceived->show(!waiting());
}

}  // namespace mirewell
