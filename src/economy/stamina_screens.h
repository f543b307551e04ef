// Stamina on the screen: the strip that many screens carry, and the window that refills it for rainbow crystals.
#pragma once

#include "economy/stamina.h"
#include "engine/widgets.h"

namespace mirewell {

// scenes/economy/stamina.xml: the points, a gauge and the time until it is full. A tap opens the refill window.
class LocalStaminaDirector : public Component {
 public:
  void Open_Stamina_Recovery_Window() { stamina_Recovery_Parent->show(); }
  ACTIONS(Open_Stamina_Recovery_Window)

  void onEnable() override { StaminaValueTextUpdate(); }
  void update() override { StaminaValueTextUpdate(); }

 private:
  void StaminaValueTextUpdate();

  Wired<Text> staminaValue{this, "staminaValue"}, staminaRecoveryTime{this, "staminaRecoveryTime"};
  Wired<Object> stamina_Gauge{this, "stamina_Gauge"};
  Wired<Object> stamina_Recovery_Parent{this, "stamina_Recovery_Parent"};
};
COMPONENT(LocalStaminaDirector);

// A screen can open its window too: world().find("stamina_Recovery_Parent")->show().
class Stamina_Recovery_Director : public Component {
 public:
  Task<> Run_Stamina_Recovery();
  Task<> Run_10Time_Stamina_Recovery();
  void Close_Stamina_Recovery_Window() { object().hide(); }
  ACTIONS(Run_Stamina_Recovery, Run_10Time_Stamina_Recovery, Close_Stamina_Recovery_Window)

  void onEnable() override;

 private:
  Task<> buy(StaminaRefill refill);

  Wired<Text> current_Stamina_Value_TMP{this, "current_Stamina_Value_TMP"};
  Wired<Text> once_Stamina_Value_TMP{this, "once_Stamina_Value_TMP"};
  Wired<Text> temTime_Stamina_Value_TMP{this, "temTime_Stamina_Value_TMP"};
};
COMPONENT(Stamina_Recovery_Director);

}  // namespace mirewell
