// The menu's switches: which notifications come, and how fights and results are shown. They take effect where the menu
// record is read.
#pragma once

#include "engine/widgets.h"
#include "records/menu_data.h"

namespace mirewell {

class PushNotice_Screen_Director : public Component {
 public:
  void awake() override;
  void onEnable() override;  // a battle may have changed a switch

 private:
  struct Switch {
    Switch(Component* owner, const char* id, bool MenuData::*stored) : toggle(owner, id), flag(stored) {}
    Wired<Toggle> toggle;
    bool MenuData::*flag;
  };
  Switch switches_[8] = {
      {this, "StaminaPushNotice", &MenuData::is_Stamina_PushNotice_Active},
      {this, "ScarecrowPushNotice", &MenuData::is_Scarecrow_PushNotice_Active},
      {this, "TDAllRowScroll", &MenuData::is_AllRowScroll_FlagForMenuData},
      {this, "ResultEffect", &MenuData::is_ResultEffect_Active},
      {this, "ResultSE", &MenuData::is_ResultSE_Active},
      {this, "AdventureRecordOpen", &MenuData::is_AdventureRecordOpen_Active},
      {this, "FailedButAutoModeActive", &MenuData::is_FailedButAutoModeActive},
      {this, "BuffEffectDisplay", &MenuData::is_BuffEffectDisplayActive},
  };
};
COMPONENT(PushNotice_Screen_Director);

}  // namespace mirewell
