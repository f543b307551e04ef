/*
 * Shows the saved points and sells refills of them. The strip reads the record afresh on each
 * update, so nothing has to tell it about a change, while the window works out its three figures
 * only when it is enabled. Both refill buttons lead to buy(), which waits for the purse and adds
 * points only once the price is paid.
 */
#include "economy/stamina_screens.h"

#include <algorithm>
#include <limits>

#include "core/currency.h"
#include "core/log_sink.h"
#include "economy/purse.h"
#include "economy/shop_data.h"
#include "economy/stamina.h"
#include "economy/stamina_rules.h"
#include "engine/log.h"
#include "engine/world.h"

namespace mirewell {
namespace {

const StaminaModel& stamina() { return saved<StaminaNewData>().stamina; }

// By the points alone: the minutes stand still until the next point is there.
std::string timeToFull() {
  // 35 missing points of 120 s make 70 minutes, shown as 1時間10分. A surplus gives a negative
  // number, which counts as full.
  const int minutes = (stamina().staminaMaxValue - stamina().staminaCurrentValue) * secondsPerStamina / 60;
  if (minutes <= 0) return "全回復";
  const std::string hours = minutes < 60 ? "" : std::to_string(minutes / 60) + "時間";
  return "全回復まで " + hours + std::to_string(minutes % 60) + "分";
}

}  // namespace

void LocalStaminaDirector::StaminaValueTextUpdate() {
  staminaValue->set(staminaText(stamina().staminaCurrentValue) + " / " + std::to_string(stamina().staminaMaxValue));
  staminaRecoveryTime->set(timeToFull());
  // A maximum of 0 would otherwise be divided by.
  const float share =
      static_cast<float>(stamina().staminaCurrentValue) / static_cast<float>(std::max(stamina().staminaMaxValue, 1));
  // Points beyond the maximum would stretch the gauge past its full width.
  stamina_Gauge->place.at.w = std::min(share, 1.0f);
}

// --- the refill window -----------------------------------------------------------------------------------------------

struct Stamina_Recovery_Director::Refill {
  int times, price;  // of the whole stamina, in rainbow crystals
  const char *label, *name;
};
const Stamina_Recovery_Director::Refill Stamina_Recovery_Director::once{1, 100, "StaminaRecovery", "単発"};
const Stamina_Recovery_Director::Refill Stamina_Recovery_Director::tenTimes{10, 1000, "StaminaRecovery_10Time", "10連"};

void Stamina_Recovery_Director::onEnable() {
  const int64_t current = stamina().staminaCurrentValue, most = stamina().staminaMaxValue;
  // As the limit for whole numbers this keeps the decimal at large values too: 123456 reads 12.3万
  // here and 12万 on the strip.
  constexpr int64_t always = std::numeric_limits<int64_t>::max();
  current_Stamina_Value_TMP->set(staminaText(current, always));
  once_Stamina_Value_TMP->set(staminaText(current + once.times * most, always));
  temTime_Stamina_Value_TMP->set(staminaText(current + tenTimes.times * most, always));
}

Task<> Stamina_Recovery_Director::Run_Stamina_Recovery() { return buy(once); }
Task<> Stamina_Recovery_Director::Run_10Time_Stamina_Recovery() { return buy(tenTimes); }

Task<> Stamina_Recovery_Director::buy(const Refill& refill) {
  const Payment payment = co_await purse().spend(Currency::RainbowCrystal, refill.price, refill.label);
  // The window goes whatever the purse answered; only a paid refill continues below.
  object().hide();
  if (payment != Paid) co_return;
  // The maximum is read after the wait, so the points follow the value it has now, not the one the
  // window showed.
  Run_StaminaRecoveryWithGift(refill.times * stamina().staminaMaxValue);
  world().sounds->play("SE_StaminaRecovery");
  const CurrencyExpModel& left = saved<CurrencyExpData>().currencyExp;
  BacktraceLogger::LogWithRCValue(fill(
      "[ACTION][Stamina] {0}さんは、{1}の加護回復を実行しました。回復後の加護: 現在値{2}/最大値{3}。"
      "消費後の虹結晶の所持数は無償:{4}個、有償:{5}個の合計{6}個です。",
      {saved<ShopData>().shopDataModel.gs2AccountUserID, refill.name, std::to_string(stamina().staminaCurrentValue),
       std::to_string(stamina().staminaMaxValue), std::to_string(left.free_RainbowCrystal),
       std::to_string(left.paid_RainbowCrystal), std::to_string(left.totalRainbowCrystal())}));
}

}  // namespace mirewell
