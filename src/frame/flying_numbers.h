// The numbers of hits and heals that rise over a fight. None lies on another, so that a fast fight stays readable.
// Their places are on the fight's own ground, which may scroll: `draw` is told where that lies on the screen.
//
//   numbers.count(tallies::healed, 120, head, {.target = frame, .within = 0.4f});
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "frame/fight_drawing.h"

namespace mirewell {

// A kind of number.
struct Tally {
  float size;
  Colour ink;
  std::string_view sign = "";
  bool operator==(const Tally&) const = default;
};
namespace tallies {
constexpr Tally dealt{36, inks::white}, critical{54, {255, 214, 96, 255}};
constexpr Tally taken{34, {255, 138, 138, 255}}, healed{36, {134, 232, 170, 255}, "+"};
}  // namespace tallies

struct NumbersFlight {
  float seconds = 0.8f, rise = 70;
  int64_t longestInDigits = 999'999;  // larger ones count in 万 and 億
};

// Numbers of one kind and target that follow each other within so many seconds become one sum.
struct Summing {
  int target = 0;
  float within = 0;
};

class FlyingNumbers {
 public:
  FlyingNumbers() = default;
  explicit FlyingNumbers(const NumbersFlight& flight) : flight_(flight) {}

  void count(const Tally& kind, int64_t amount, Vec at, Summing summing = {});
  void say(const Tally& kind, std::string words, Vec at);
  bool hasRoom(const Tally& kind, int64_t amount, Vec at) const;  // without pushing another one away
  void fadeAll();
  void clear() { numbers_.clear(); }

  void move(float seconds);
  void draw(Painter& painter, Vec origin = {}, float top = 0) const;  // those that have risen above `top` are left out

 private:
  struct Number {
    Tally kind;
    Vec from;
    int target = 0;
    int64_t amount = 0;
    std::string text = {};
    float width = 0;
    float age = 0;     // 0 to 1
    float pushed = 0;  // upward, by newer ones
  };
  void add(Number number);
  void write(Number& number) const;
  Box boxOf(const Number& number) const;
  void makeRoom();

  NumbersFlight flight_;
  std::vector<Number> numbers_;  // the oldest first
};

}  // namespace mirewell
