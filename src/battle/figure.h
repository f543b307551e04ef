// A character in a fight: the kit with the character's own values, and what the kit remembers while the fight lasts.
#pragma once

#include "battle/kits.h"

namespace mirewell {

// What a character brings into a fight.
struct FigureValues {
  struct Grown {
    int value = 0;  // with everything that always applies
    int grown = 0;  // as the levels made it: boosts in the fight are shares of this
  };
  int number = 0;  // the character's
  Grown maxHp, attack, defence;
  int attackOfMaxHp = 0;        // what a boost of 100 % to the maximum HP adds to the attack
  float criticalRatio = 0;      // in percent
  float criticalDamage = 1;     // limit break, options and equipment
  float spared = 0;             // share of every loss that the character does not take
  float hastened = 0;           // share of the waits that the characteristic takes off
  float interval = 1;           // seconds between two strikes or heals
  std::array<int, 4> skills{};  // by SkillValue
};

// Heals for those who need them most: `amount` for the first ones, `extra` for the next or for the same again.
struct Healing {
  int64_t amount = 0, extra = 0;
  int targets = 0, extraTargets = 0;
  bool anywhere = false;
};

// One strike, the same for everyone whom it could hit.
struct Strike {
  std::array<Hit, 4> hits;
  int count = 1;
  int percent = 100;      // of the attack, in each hit
  int lastPercent = 100;  // of each hit, once it is known whether that is critical
  Healing heals;          // before the hits land
  bool isLast = false;    // the striker falls after it
};

// What shortens and lengthens the waits between two acts.
struct Pace {
  float interval = 1;  // factor of the mode, or of its speed
  float Sleipnir = 0;  // the artifact's share, for those who shoot
};

// What a mode plays differently.
struct ModeRules {
  Blow (*blow)(int64_t attack, int64_t defence, float spared) = mirewell::blow;  // what an enemy's attack takes
  bool stacksCount = true;                                                       // Noel grows stronger with her strikes
  bool lastStrikeFells = true;                                                   // Boxman falls after his
  bool guardsBeforeDefence = false;  // a kit's `onBlow` meets the whole attack, and the defence only what it leaves
  bool stacksOfTheMoment = false;    // each of Noel's stacks is a share of her attack just then, kept in `stacked`
};

class Figure : public Fighter {
 public:
  explicit Figure(const FigureValues& values, const ModeRules& mode = {});
  // Takes new values in the middle of a fight, after a level was bought.
  void update(const FigureValues& values);

  const FigureValues& values() const { return values_; }
  const CharacterRow& row() const { return *row_; }
  const ModeRules& mode() const { return mode_; }
  const Kit& kit() const { return *kit_; }
  int number(const Number& number) const;
  float hastened() const { return kit_->hastened ? values_.hastened : 0; }

  // One act of the kit. Who touches or shoots strikes, who heals heals.
  Strike strike(Ticks now, Random& random);
  Healing tend(Random& random);
  float secondsToNext(const Pace& pace, Ticks now, Random& random) const;
  // How fast the act is to be shown.
  float animationSpeed(const Pace& pace) const;
  Effect effect(const Boost& boost, Ticks now) const;

  // Takes an enemy's attack, and gives the loss. A barrier takes it whole.
  struct Suffered {
    int64_t loss = 0;
    bool barrier = false;
  };
  Suffered suffer(int64_t attack, Ticks now, Random& random);

  void pass(Ticks before, Ticks now);
  // Once in a fight, for those who can.
  bool rise();
  bool barrier() const { return barrier_; }

  float slowed = 0;  // share by which an enemy lengthens the waits

  Ticks entered = 0;  // when they joined the fight

  // What single kits remember.
  int touches = 0;      // since the last strong one
  int stacks = 0;       // of a boost that grows
  int64_t stacked = 0;  // what they add to her strikes where boosts take no share of them
  // A burst of speed.
  struct Burst {
    int percent = 0;
    Ticks end = 0;
  } burst;

 private:
  FigureValues values_;
  ModeRules mode_;
  const CharacterRow* row_;
  const Kit* kit_;
  Ticks nextBarrier_ = 0;
  bool barrier_ = false, risen_ = false;
};

}  // namespace mirewell
