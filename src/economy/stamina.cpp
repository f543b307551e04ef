/*
 * Changes the stamina record for the player's actions, then saves it and sets the reminder for the
 * moment when it will be full. Recovery over time comes through the time listener, which does
 * neither: PassingTime does both after an absence. A refill is paid through the purse first and
 * given only once that has succeeded.
 */
#include "economy/stamina.h"

#include "core/log_sink.h"
#include "economy/passing_time.h"
#include "economy/spending.h"
#include "economy/stamina_rules.h"
#include "engine/log.h"
#include "engine/world.h"
#include "records/currency_data.h"
#include "records/menu_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

StaminaNewData& own() { return saved<StaminaNewData>(); }

void changed() {
  remindOfFullStamina();
  saveSoon();
}

const bool recovers = whenTimePasses(TimeTurn::Stamina, [](PassedTime time) {
  recoverNaturally(own(), time.seconds);
  return Produce{};
});

}  // namespace

bool Run_ConsumeStamina(int cost) {
  // A negative cost is refused, as it would add stamina.
  if (cost < 0 || own().staminaCurrentValue < cost) return false;
  changeStamina(own(), -int64_t{cost});
  changed();
  tellSpent(Spending::Stamina, cost);
  return true;
}

void Run_StaminaRecoveryWithGift(int64_t amount) {
  changeStamina(own(), amount);
  changed();
}

Task<Payment> buyStamina(StaminaRefill refill) {
  const Payment payment = co_await purse().spend(Currency::RainbowCrystal, refill.price, refill.label);
  if (payment != Paid) co_return payment;
  // Given before any further wait, so that goods and price are saved together. With a maximum of
  // 50, the tenfold refill adds 500.
  Run_StaminaRecoveryWithGift(int64_t{refill.times} * own().staminaMaxValue);
  const CurrencyExpData& left = saved<CurrencyExpData>();
  BacktraceLogger::LogWithRCValue(
      fill("[ACTION][Stamina] {0}さんは、{1}の加護回復を実行しました。回復後の加護: 現在値{2}/最大値{3}。"
           "消費後の虹結晶の所持数は無償:{4}個、有償:{5}個の合計{6}個です。",
           {saved<ShopData>().gs2AccountUserID, refill.name, std::to_string(own().staminaCurrentValue),
            std::to_string(own().staminaMaxValue), std::to_string(left.free_RainbowCrystal),
            std::to_string(left.paid_RainbowCrystal), std::to_string(left.totalRainbowCrystal())}));
  co_return payment;
}

void Run_RaiseMaxStaminaValue(int amount) {
  raiseMaxStamina(own(), amount);
  changed();
}

void remindOfFullStamina() {
  constexpr int id = static_cast<int>(Reminder::StaminaFull);
  World& world = World::current();
  const int64_t seconds = own().secondsToRecoveryAllStamina();
  // With nothing left to recover, or with the switch off, a reminder set earlier is removed
  // instead of being left to ring.
  if (seconds > 0 && saved<MenuData>().is_Stamina_PushNotice_Active) {
    world.phone->notify(id, "ミレウェル", "女神の加護が全回復したよ！", world.clock.now() + seconds * msPerSecond);
  } else {
    world.phone->cancelNotification(id);
  }
}

}  // namespace mirewell
