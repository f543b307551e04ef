// The treasures of a journey. Rules never ask for one by its name, but for what all that are held add up to:
//
//   const int moreCost = held.sum(TreasureEffect::MaxCost);
//   const int percent = held.sum(TreasureEffect::Attack, character);
#pragma once

#include <string>
#include <vector>

#include "core/master_data.h"

namespace mirewell {

// What a treasure's amount means. Those of curses run the other way.
enum class TreasureEffect {
  // In a battle, for the figures whom the filter names.
  MaxHp,          // percent more
  Attack,         // percent more
  Defence,        // percent more
  CriticalRatio,  // points more
  Haste,          // percent off the waits, and on top of the walking speed

  // In a battle.
  MaxCost,
  StartingCost,
  CostHaste,     // percent off the wait for a point
  HealerCard,    // the first card of the first hand is a healer
  DearCard,      // the second is the dearest
  CheapCards,    // so many from the third on are the cheapest
  MonsterHp,     // percent more
  BossHp,        // percent more
  WaveSize,      // percent more
  BattleRepair,  // HP for the car, which the battle gives it at its start

  // On the journey.
  BattleActionPoints,  // at the start of each battle
  VictoryCoins,        // percent more
  RestActionPoints,    // on arriving at a rest
  Prices,              // percent more at the trader's
  FreeChoice,          // chance in percent that an event's choice costs nothing
  ChoiceCost,          // percent more action points for an event's choice
  EnemyToll,           // more action points for a space with plain enemies

  // Once, when the treasure is gained.
  CarArmour,  // percent more maximum HP
  CarCurse,   // percent of the maximum HP lost until the curse is lifted
  CarRepair,  // percent of the maximum HP
  ActionPoints,
  Coins,
  SummonScroll,  // a recruit of this rarity, chosen
  SummonOrb,     // a recruit of this rarity, drawn
  Dispel,        // so many curses are lifted
};

enum class TreasureFilter { Everyone, Physics, Magic, Heal, AvantGarde, Rear };  // Rear: all other roles

struct TreasureRow {
  std::string name;
  TreasureEffect effect = TreasureEffect::MaxHp;
  TreasureFilter filter{};
  int amount = 0;
  bool cursed = false;
  int price = 0;  // silver coins, at a trader's
  std::string picture, story;

  bool worksOn(const CharacterRow& unit) const;
  bool worksAtOnce() const { return effect >= TreasureEffect::CarArmour; }
  bool summons() const { return effect == TreasureEffect::SummonScroll || effect == TreasureEffect::SummonOrb; }
  std::string effectText() const;  // "物理キャラの攻撃力+10%"
};
const std::vector<TreasureRow>& treasureTable();
const TreasureRow* treasureNamed(const std::string& name);  // none for an unknown name

struct HeldTreasures {
  std::vector<const TreasureRow*> rows;

  int sum(TreasureEffect effect) const;
  int sum(TreasureEffect effect, const CharacterRow& unit) const;
};

}  // namespace mirewell
