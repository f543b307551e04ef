// The start page of total war: the best battle so far, the attacks that are left, and the window that sells more.
#pragma once

#include "engine/widgets.h"
#include "total_war/war_attacks.h"

namespace mirewell {

class AttackStartScreenManager : public Component {
 public:
  void onEnable() override { UpdateAttackStartScreen(); }
  void update() override;  // a purchase, a reward or a new day may change the record while the page is open

 private:
  void UpdateAttackStartScreen();

  TotalWarData shown_;
};
COMPONENT(AttackStartScreenManager);

class AddAttackCount : public Component {
 public:
  Task<> Run_AddOnceAttackCount() { return buy(oneAttack); }
  Task<> Run_Add10TimeAttackCount() { return buy(tenAttacks); }
  ACTIONS(Run_AddOnceAttackCount, Run_Add10TimeAttackCount)

  void onEnable() override;

 private:
  Task<> buy(AttackOffer offer);

  Wired<Button> one_{this, "Run_AddOnceAttackCount"}, ten_{this, "Run_Add10TimeAttackCount"};
};
COMPONENT(AddAttackCount);

}  // namespace mirewell
