// Stamina on the screen: the strip that many screens carry, and the window that refills it for rainbow crystals.
#pragma once

#include <optional>

#include "economy/stamina.h"
#include "engine/widgets.h"

namespace mirewell {

// What the player has, and the maximum.
class StaminaLabel : public Component {
 public:
  void onEnable() override { update(); }
  void update() override;
};
COMPONENT(StaminaLabel);

// scenes/frame/stamina.xml: the points, a gauge and the time until it is full. A tap opens the refill window.
class LocalStaminaDirector : public Component {
 public:
  void onEnable() override {
    shown_.reset();
    StaminaValueTextUpdate();
  }
  void update() override { StaminaValueTextUpdate(); }

 private:
  void StaminaValueTextUpdate();

  Wired<Text> staminaRecoveryTime{this, "staminaRecoveryTime"};
  Wired<Gauge> stamina_Gauge{this, "stamina_Gauge"};
  std::optional<int64_t> shown_;  // points and maximum together: a reward may raise either
};
COMPONENT(LocalStaminaDirector);

// A screen can open its window too: world().find("stamina_Recovery_Parent")->show().
class Stamina_Recovery_Director : public Component {
 public:
  Task<> Run_Stamina_Recovery();
  Task<> Run_10Time_Stamina_Recovery();
  ACTIONS(Run_Stamina_Recovery, Run_10Time_Stamina_Recovery)

  void onEnable() override;
  void update() override;

 private:
  Task<> buy(StaminaRefill refill);
};
COMPONENT(Stamina_Recovery_Director);

}  // namespace mirewell
