// The kits: how each character fights. One row a character; what a row cannot say is a small hook beside it.
// Every mode plays the same kits and decides itself who is in reach and what a number does there.
#pragma once

#include <array>
#include <string_view>

#include "battle/damage.h"
#include "battle/fighter.h"
#include "core/master_data.h"

namespace mirewell {

class Figure;
struct Strike;

// The two values of the main skill and the two of the sub skill.
enum class SkillValue : uint8_t { Main1st, Main2nd, Sub1st, Sub2nd };

// A number of a kit: fixed, or one of the skill values, which grow with the skill's level.
struct Number {
  constexpr Number(int number) : fixed(number) {}
  constexpr Number(SkillValue value) : factor(1), skill(value) {}
  friend constexpr Number operator-(Number n) {
    n.fixed = -n.fixed;
    n.factor = -n.factor;
    return n;
  }
  int fixed = 0, factor = 0;
  SkillValue skill = SkillValue::Main1st;
};
constexpr Number operator-(SkillValue value) { return -Number(value); }

// What a skill changes in those it reaches, and for how long.
struct Boost {
  Strengths changes;
  Number seconds = 0;
  Number percent = 0, amount = 0;
  Number hpPerSecond = 0;
};

// How healers choose and what they add.
struct Care {
  int targets = 0;                // healed at once, those first who have the smallest share of their HP left
  bool anywhere = false;          // the target needs not be in reach
  Number extraChance = 0;         // in percent, of an extra heal
  Number extraPercent = 0;        // of the attack
  bool extraRoundedLast = false;  // only once it is known whether the heal is critical
  Number extraTargets = 0;        // the next ones in need; 0: the same one again
  bool restless = false;          // heals up to a tenth of a second sooner
};

enum class Way : uint8_t {
  Shoots,   // strikes the nearest enemy in reach, in a rhythm
  Touches,  // strikes by running into enemies
  Heals,    // in a rhythm
};

struct Kit {
  std::string_view key;
  Way way = Way::Touches;
  HitKind kind = HitKind::Physics;
  Number percent = 100;         // of the attack, in each hit
  int hits = 1;                 // of one strike
  Number criticalDamage = 0;    // percent more in critical hits
  Number haste = 0;             // percent off the time between two strikes
  bool hastened = false;        // a characteristic of speed shortens that time, too
  Boost weakens;                // whoever is struck
  std::array<Boost, 2> boosts;  // whoever is healed, or stands near
  Number boostedNear = 0;       // allies who are boosted by a strike
  Care care;
  Number barrierEvery = 0;  // seconds between two barriers, each of which takes one blow
  float swing = 0.5f;       // who touches begins to swing so far from an enemy
  int depth = 0;            // figures are drawn in this order, the lowest first

  // Changes a strike before its hits are counted.
  void (*onStrike)(Figure&, Strike&, Ticks now, Random&) = nullptr;
  // Changes a blow that the character takes.
  void (*onBlow)(Figure&, Blow&, Ticks now, Random&) = nullptr;
};

const Kit& kit(const CharacterRow& character);

}  // namespace mirewell
