#include "economy/stamina.h"

#include "economy/passing_time.h"
#include "economy/spending.h"
#include "economy/stamina_rules.h"
#include "engine/world.h"
#include "menu/menu_data.h"

namespace mirewell {
namespace {

StaminaModel& own() { return saved<StaminaNewData>().stamina; }

void changed() {
  remindOfFullStamina();
  launch(save<StaminaNewData>());
}

const bool recovers = whenTimePasses(TimeTurn::Stamina, [](PassedTime time) {
  recoverNaturally(own(), time.seconds);
  return Produce{};
});

}  // namespace

bool Run_ConsumeStamina(int cost) {
  if (cost < 0 || own().staminaCurrentValue < cost) return false;
  changeStamina(own(), -int64_t{cost});
  changed();
  tellSpent(Spending::Stamina, cost);
  return true;
}

void Run_StaminaRecoveryWithGift(int amount) {
  changeStamina(own(), amount);
  changed();
}

void Run_RaiseMaxStaminaValue(int amount) {
  raiseMaxStamina(own(), amount);
  changed();
}

void remindOfFullStamina() {
  constexpr int id = static_cast<int>(Reminder::StaminaFull);
  World& world = World::current();
  const int64_t seconds = own().secondsToRecoveryAllStamina();
  if (seconds > 0 && saved<MenuData>().menuData.is_Stamina_PushNotice_Active) {
    world.phone->notify(id, "ミレウェル", "女神の加護が全回復したよ！", world.clock.now() + seconds * msPerSecond);
  } else {
    world.phone->cancelNotification(id);
  }
}

}  // namespace mirewell
