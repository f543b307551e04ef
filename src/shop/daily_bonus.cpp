/*
 * Shows one of two cards by whether the bonus is claimed, and feeds the shop's notice icon from
 * the same test.
 */
#include "shop/daily_bonus.h"

#include "economy/daily_reset.h"
#include "frame/notice_icon.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

bool waiting() { return !saved<ShopData>().is_Received_Daily_Bonus; }
const bool isNoticed = noticeWhile("ShopNoticeIcon", waiting);

}  // namespace

void LoginBonusController::Get_LoginBonusRC100() {
  claimDailyBonus();
  // Must follow the claim, as it picks the card from the record.
  update();
}

void LoginBonusController::update() {
  dailyBonusOpen->show(waiting());
  dailyBonusReceived->show(!waiting());
}

}  // namespace mirewell
