// Whoever fights: a character of the party, a monster or a boss. What a fight does to them ends with the fight.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <vector>

namespace mirewell {

// Game time inside a fight, in sixtieths of a second.
using Ticks = int64_t;
constexpr Ticks ticksPerSecond = 60;
constexpr Ticks never = std::numeric_limits<Ticks>::max();
// A wait is over at the first moment that is not before its time.
constexpr Ticks ticks(float seconds) {
  const float exact = seconds * ticksPerSecond - 0.001f;
  const auto whole = static_cast<Ticks>(exact);
  return exact > static_cast<float>(whole) ? whole + 1 : whole;
}

enum class Strength : uint8_t { MaxHp, Attack, Defence, MagicDefence };
constexpr size_t strengthCount = 4;

// Several strengths at once.
struct Strengths {
  uint8_t bits = 0;
  constexpr Strengths() = default;
  constexpr Strengths(Strength one) : bits(static_cast<uint8_t>(1 << static_cast<int>(one))) {}
  constexpr bool has(Strength one) const { return (bits & Strengths(one).bits) != 0; }
};
constexpr Strengths operator|(Strength a, Strengths b) {
  Strengths both;
  both.bits = Strengths(a).bits | b.bits;
  return both;
}

// What a skill changes in a fighter for some time.
struct Effect {
  const void* source = nullptr;  // the skill: it works on a fighter once at a time
  Strengths changes;
  int percent = 0;           // more of them, or less
  int64_t amount = 0;        // the same as a number
  int64_t hpPerSecond = 0;   // lost at once and after each full second
  Ticks begin = 0, end = 0;  // the first moment after it

  std::array<int64_t, strengthCount> amounts{};  // a number of its own for each strength, named in `changes` or not
};

class Fighter {
 public:
  int64_t hp = 0;
  int64_t drained = 0;  // what a strength counts that effects bring below 0

  // The strength with all running effects.
  int64_t operator[](Strength strength) const { return now_[index(strength)]; }
  // `value` is what the fighter comes with. Percentages are taken of `grown`, the part of it that grew by levels.
  void setStrength(Strength strength, int64_t value, int64_t grown);
  void setStrength(Strength strength, int64_t value) { setStrength(strength, value, value); }
  void grow(Strength strength, int64_t amount) {
    setStrength(strength, value_[index(strength)] + amount, grown_[index(strength)] + amount);
  }

  // False when the same source already works here: effects neither add up with themselves nor last longer.
  bool receive(const Effect& effect);
  const Effect* running(const void* source) const;
  int percentAdded(Strength strength) const;  // by all running effects
  void lift(const void* source);
  // Lets the time since `before` pass: effects bite and end. HP above the maximum are lost.
  void pass(Ticks before, Ticks now);

  bool alive() const { return hp > 0; }
  float hpShare() const { return static_cast<float>(hp) / static_cast<float>((*this)[Strength::MaxHp]); }
  void heal(int64_t amount);
  void recover() { hp = (*this)[Strength::MaxHp]; }

 private:
  static constexpr size_t index(Strength strength) { return static_cast<size_t>(strength); }
  void recount();

  std::array<int64_t, strengthCount> value_{}, grown_{}, now_{};
  std::vector<Effect> effects_;
  Ticks nextEnd_ = never;
};

}  // namespace mirewell
