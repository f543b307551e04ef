/*
 * Ties eight toggles to flags of the menu record: enabling the screen sets the toggles from the
 * flags, and a changed toggle writes its flag and has it saved.
 */
#include "menu/settings.h"

#include "economy/stamina.h"

namespace mirewell {

void PushNotice_Screen_Director::awake() {
  for (const Switch& one : switches_) {
    one.toggle->onChange([flag = one.flag](bool on) {
      MenuData& menu = saved<MenuData>();
      menu.*flag = on;
      const bool notifies =
          flag == &MenuData::is_Stamina_PushNotice_Active || flag == &MenuData::is_Scarecrow_PushNotice_Active;
      // One notice switched off means that not all are on.
      if (notifies && !on) menu.is_ALLPushNotice_Active = false;
      if (notifies) remindOfFullStamina();
      saveSoon();
    });
  }
}

void PushNotice_Screen_Director::onEnable() {
  for (const Switch& one : switches_) one.toggle->set(saved<MenuData>().*one.flag);
}

}  // namespace mirewell
