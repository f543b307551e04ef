#include "menu/settings.h"

namespace mirewell {

void PushNotice_Screen_Director::awake() {
  for (const Switch& one : switches_) {
    one.toggle->onChange([flag = one.flag](bool on) {
      MenuModel& menu = saved<MenuData>().menuData;
      menu.*flag = on;
      const bool notifies =
          flag == &MenuModel::is_Stamina_PushNotice_Active || flag == &MenuModel::is_Scarecrow_PushNotice_Active;
      if (notifies && !on) menu.is_ALLPushNotice_Active = false;
      launch(save<MenuData>());
    });
  }
}

void PushNotice_Screen_Director::onEnable() {
  for (const Switch& one : switches_) one.toggle->set(saved<MenuData>().menuData.*one.flag);
}

}  // namespace mirewell
