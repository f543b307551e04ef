// One journey's state and its rules, without a screen: the car, the purse, the team, the treasures and the map. It
// lives in memory only; what outlasts it is written by journey_rewards.h.
#pragma once

#include <vector>

#include "expedition/run/journey_map.h"
#include "expedition/treasures.h"

namespace mirewell {

struct CharacterData;
struct ExpeditionModel;

using Treasures = std::vector<const TreasureRow*>;
using Companions = std::vector<const CharacterRow*>;

// Each of these answers with what it has really given or taken. Only a battle can bring the car to a halt.
struct MagicCar {
  int hp = 1, maxHp = 1;

  int repair(int amount);
  int damage(int amount);
  int lowerMax(int amount);
  int percentOfMax(int percent) const { return maxHp * percent / 100; }
};

// What a treasure has brought about when it was gained.
struct TreasureGain {
  const CharacterRow* recruit = nullptr;  // of an orb
  Treasures lifted = {};                  // curses
};

class ExpeditionRun {
 public:
  ExpeditionRun(const Difficulty& chosen, const ExpeditionModel& carried, const CharacterData& characters,
                Random chance);

  const Difficulty& difficulty;
  Random random;
  JourneyMap map;
  MagicCar car;
  int actionPoints, coins, startingPicks;
  int days = 0, victories = 0;

  // --- the way ---
  void enter(int space);  // one of the map's next: a day passes, and an action point is spent
  void openNextMap();
  int visits(SpaceType type) const;
  void spendActionPoints(int amount);
  int loseCoins(int amount);  // what could be taken

  // --- the team ---
  const Companions& team() const { return team_; }
  Companions recruitable(int rarity = 0) const;  // of any rarity without one
  void recruit(const CharacterRow& character);
  const CharacterRow* recruitAtRandom(int rarity = 0);  // none when everybody has joined

  // --- treasures ---
  const HeldTreasures& held() const { return held_; }  // the newest first
  Treasures heldCurses() const;
  Treasures losable() const;  // what has worked at once is used up, and a curse clings
  // Summons need somebody who can answer them, and what lifts curses needs a curse.
  Treasures obtainable() const;
  Treasures obtainableCurses() const;
  Treasures drawWares(size_t count);  // for a find or a trader

  // A scroll does nothing by itself: whoever grants it lets the player choose, and recruits.
  TreasureGain grant(const TreasureRow& treasure);
  void lose(const TreasureRow& treasure);
  Treasures liftCurses(size_t count);

  int priceOf(const TreasureRow& treasure) const;
  int drawVictoryCoins(int bonus);

 private:
  bool holds(const TreasureRow& treasure) const;
  bool unanswered(const TreasureRow& treasure) const;
  void workAtOnce(const TreasureRow& treasure);
  void withdrawRival(const TreasureRow& summon);

  Companions team_, waiting_;
  HeldTreasures held_;
  Treasures withdrawn_;
  std::vector<SpaceType> visited_;
  int cursedMaxHp_ = 0;  // comes back when the curse is lifted
};

}  // namespace mirewell
