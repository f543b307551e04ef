/*
 * payEntry asks Run_ConsumeStamina to take the fee and, when that refuses, opens the
 * stamina_Recovery_Parent window itself before returning false.
 */
#include "dungeon/screens/entry_fee.h"

#include "economy/stamina.h"
#include "engine/world.h"

namespace mirewell {

bool payEntry(int stamina) {
  if (Run_ConsumeStamina(stamina)) return true;
  openStaminaRecovery();
  return false;
}

void openStaminaRecovery() { World::current().find("stamina_Recovery_Parent")->show(); }

}  // namespace mirewell
