// The menu's switches: which notifications come, and how fights and results are shown. They take effect where the menu
// record is read.
#pragma once

#include "engine/widgets.h"
#include "menu/menu_data.h"

namespace mirewell {

class PushNotice_Screen_Director : public Component {
 public:
  void awake() override;
  void onEnable() override;  // a battle may have changed a switch

 private:
  struct Switch {
    Switch(Component* owner, const char* id, bool MenuModel::*stored) : toggle(owner, id), flag(stored) {}
    Wired<Toggle> toggle;
    bool MenuModel::*flag;
  };
  Switch switches_[8] = {
      {this, "StaminaPushNotice", &MenuModel::is_Stamina_PushNotice_Active},
      {this, "ScarecrowPushNotice", &MenuModel::is_Scarecrow_PushNotice_Active},
      {this, "TDAllRowScroll", &MenuModel::is_AllRowScroll_FlagForMenuData},
      {this, "ResultEffect", &MenuModel::is_ResultEffect_Active},
      {this, "ResultSE", &MenuModel::is_ResultSE_Active},
      {this, "AdventureRecordOpen", &MenuModel::is_AdventureRecordOpen_Active},
      {this, "FailedButAutoModeActive", &MenuModel::is_FailedButAutoModeActive},
      {this, "BuffEffectDisplay", &MenuModel::is_BuffEffectDisplayActive},
  };
};
COMPONENT(PushNotice_Screen_Director);

}  // namespace mirewell
