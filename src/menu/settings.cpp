#include "menu/settings.h"

namespace mirewell {

void PushNotice_Screen_Director::awake() {
  for (const Switch& one : switches_) {
    one.toggle->onChange([flag = one.flag](bool on) {
      MenuData& menu = saved<MenuData>();
      menu.*flag = on;
      const bool notifies =
          flag == &MenuData::is_Stamina_PushNotice_Active || flag == &MenuData::is_Scarecrow_PushNotice_Active;
      if (notifies && !on) menu.is_ALLPushNotice_Active = false;
      saveSoon();
    });
  }
}

void PushNotice_Screen_Director::onEnable() {
  for (const Switch& one : switches_) one.toggle->set(saved<MenuData>().*one.flag);
}

}  // namespace mirewell
