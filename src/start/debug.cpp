#include "start/debug.h"

#include "core/currency.h"
#include "menu/menu_data.h"

namespace mirewell {
namespace {

constexpr int64_t muchGold = 10'000'000'000, muchRokkahoju = 1'000'000;

void allowUpload() { saved<MenuData>().menuData.daysLeftForUpload = 0; }

}  // namespace

void DebugTest::OpenDebugScreen() {
  selectScreen->hide();
  debugScreen->show();
}

void DebugTest::ButtonOther() {
  allowUpload();
  launch(save<MenuData>());
}

void DebugTest::AddRokkahoju() { saved<CurrencyExpData>().currencyExp.freeRokkahoju = muchRokkahoju; }

void DebugTest::AddGoldToDebug() { saved<CurrencyExpData>().currencyExp.freeGold = muchGold; }

void TitleBugFix_StaminaAndMainMission::TakeOverInitialize() { allowUpload(); }

}  // namespace mirewell
