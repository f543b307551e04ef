#include "dungeon/screens/entry_fee.h"

#include "economy/stamina_data.h"
#include "engine/world.h"

namespace mirewell {

bool payEntry(int cost) {
  StaminaModel& stamina = saved<StaminaNewData>().stamina;
  if (stamina.staminaCurrentValue < cost) {
    openStaminaRecovery();
    return false;
  }
  stamina.staminaCurrentValue -= cost;
  launch(save<StaminaNewData>());
  return true;
}

void openStaminaRecovery() {
  if (Object* window = World::current().find("stamina_Recovery_Parent")) window->show();
}

}  // namespace mirewell
