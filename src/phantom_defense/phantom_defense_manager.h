// The phantom defense from preparation to result: runs its battle at the chosen speed, and saves what changes. The game
// has no screen for it yet; one would carry this component and read from it.
#pragma once

#include <optional>

#include "engine/object.h"
#include "phantom_defense/hit_effects.h"
#include "phantom_defense/skips.h"

namespace mirewell {

enum class PhantomDefenseState { Preparation, Battle, Result };

class PhantomDefenseManager : public Component {
 public:
  void StartBattle();
  void Retire();
  void ReturnToPreparation();  // from the result
  void OnSpeedButtonClicked();
  ACTIONS(StartBattle, Retire, ReturnToPreparation, OnSpeedButtonClicked)

  // The rules of upgrades.h and skips.h, on the player's record and saved.
  [[nodiscard]] std::string buy(DefenseTreeNodeType node);
  [[nodiscard]] std::string buyAura(int characterNumber);
  DailySkips skips();  // saved when what runs now has ended

  PhantomDefenseState CurrentState() const { return state_; }
  const std::optional<PhantomBattle>& battle() const { return battle_; }
  const PhantomHitEffects& effects() const { return effects_; }
  int speed() const;
  std::string speedText() const { return std::to_string(speed()) + "x"; }
  std::string crystalText() const;  // before a battle, of the crystal that it would begin with

  void onEnable() override { prepare(); }
  void update() override;

 private:
  void prepare();
  void finish();

  PhantomDefenseState state_ = PhantomDefenseState::Preparation;
  std::optional<PhantomBattle> battle_;
  PhantomHitEffects effects_;
  float owed_ = 0;  // game time that has not become ticks yet
};
COMPONENT(PhantomDefenseManager);

}  // namespace mirewell
