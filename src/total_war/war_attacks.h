// Who may fight in total war and how often: a battle takes one attack, and attacks can be bought.
#pragma once

#include "engine/task.h"
#include "records/dungeon_attack_data.h"
#include "records/total_war_data.h"

namespace mirewell {

constexpr int totalWarFloor = 50;
inline bool totalWarIsOpen(const DungeonAttackData& dungeon) { return dungeon.highest_Reached_Floor >= totalWarFloor; }

inline bool hasAttack(const TotalWarData& war) { return war.remainAttackCount > 0; }
bool useAttack(TotalWarData& war);  // false when none is left; the caller saves

struct AttackOffer {
  int attacks;
  int crystals;
  const char* label;
};
constexpr AttackOffer oneAttack{1, 100, "AddOnceAttackCount_TW"}, tenAttacks{10, 1000, "Add10TimeAttackCount_TW"};

bool attacksAreOffered(const TotalWarData& war);
Task<bool> buyAttacks(TotalWarData& war, AttackOffer offer);  // pays, gives and saves

}  // namespace mirewell
