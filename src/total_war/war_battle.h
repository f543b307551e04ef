// One battle of total war: thirty seconds in which everyone strikes the dragon, and nobody strikes back. It needs no
// screen and changes no record:
//
//   WarBattle battle(warSetup(saved<CharacterData>(), belongings()), speed, Random(seed));
//   while (!battle.over()) battle.advance();
//   settleWar(saved<TotalWarData>(), battle.total());
#pragma once

#include <vector>

#include "battle/figure.h"
#include "characters/battle_status.h"

namespace mirewell {

// One of the speeds at which a battle can be watched.
struct WarSpeed {
  int times;
  float factor;       // of every hit: longer steps lose hits between them, and this makes up for it
  float runnersPace;  // units in a second of game time
};
// Records may hold anything; what is no speed counts as the slowest.
const WarSpeed& warSpeed(int times);
// So many speeds further up or down, as far as there are any.
const WarSpeed& shifted(const WarSpeed& speed, int by);

struct WarSetup {
  std::vector<FigureValues> army;
  float Sleipnir = 0;  // the artifact's share
};
WarSetup warSetup(const CharacterData& characters, const Belongings& owned);  // everyone whom the player has

struct WarAttacker {
  Figure figure;
  bool runs = false;  // up to the dragon, for one single strike
  float way = 0;      // the share of that run that is behind him
  Ticks next = 0;     // of the next act
  int64_t dealt = 0;
};

struct WarHit {
  size_t attacker;
  int64_t amount;  // as it was counted
};

class WarBattle {
 public:
  static constexpr int seconds = 30;

  // The first moment is part of it: everyone who needs no run has acted once.
  WarBattle(const WarSetup& setup, const WarSpeed& speed, Random random);
  void advance();  // one step of the game: as many ticks as the speed says
  void setSpeed(const WarSpeed& speed) { speed_ = speed; }

  bool over() const { return now_ >= seconds * ticksPerSecond; }
  int secondsLeft() const { return seconds - static_cast<int>(now_ / ticksPerSecond); }
  int64_t total() const { return total_; }
  const std::vector<WarHit>& hits() const { return hits_; }  // of the last step
  const std::vector<WarAttacker>& attackers() const { return attackers_; }
  const Pace& pace() const { return pace_; }

 private:
  void letAllAct();
  void act(size_t who);
  void GetDamageFromCharacter(size_t who, int64_t value);

  std::vector<WarAttacker> attackers_;
  std::vector<WarHit> hits_;
  WarSpeed speed_;
  Pace pace_;
  Random random_;
  Ticks now_ = 0;
  int64_t total_ = 0;
};

}  // namespace mirewell
