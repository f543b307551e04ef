// What flies about on the lane for a moment: the numbers of hits and heals, shots, and loot on its way to the totals.
// All of it only looks like something; the run knows nothing of it.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "dungeon/screens/dungeon_sight.h"
#include "engine/painter.h"
#include "engine/random.h"

namespace mirewell {

// A place in the dungeon.
struct Spot {
  float x = 0, floor = 1;
  float height = 0;  // above the ground, in units of the screen
};

enum class Tally : uint8_t { Dealt, Critical, Taken, Healed };

class DungeonSparks {
 public:
  explicit DungeonSparks(Fonts& fonts) : fonts_(fonts) {}

  // A number jumps up. Those of one kind and target that follow each other within `merge` seconds become one sum, so
  // that fast fights stay readable.
  void count(Tally kind, int target, int64_t amount, const Spot& at, float merge);
  void shoot(const Spot& from, const Spot& to, Colour tint);
  void scatter(const char* picture, int count, const Spot& at, Colour tint = {});
  // Lies where it fell until someone comes by, then flies to `goal` on the screen.
  void drop(const char* picture, const Spot& at, Vec goal);
  void leaveFloor();  // its numbers fade at once
  void clear();

  using Visited = std::function<bool(const Spot&)>;
  void move(float seconds, const Visited& visited);
  void draw(Painter& painter, const DungeonSight& sight) const;

 private:
  struct Number {
    Tally kind;
    int target;
    int64_t amount;
    Spot at;
    float age, width;
    std::string text;
    float pushed = 0;  // upward, by newer ones
    float height() const;
    bool covers(const Number& other) const;
  };
  struct Piece {
    const char* picture;
    Spot from, to;
    float life, size;
    Colour tint;
    float age = 0;
  };
  struct Loot {
    const char* picture;
    Spot at;
    Vec goal;
    float age = 0, flying = 0;
  };
  static void draw(Painter& painter, const DungeonSight& sight, const Number& number);
  static void draw(Painter& painter, const DungeonSight& sight, const Piece& piece);
  static void draw(Painter& painter, const DungeonSight& sight, const Loot& loot);
  void write(Number& number) const;
  void makeRoom();
  float scatter(float width) { return (chance_.share() - 0.5f) * width; }

  Fonts& fonts_;
  std::vector<Number> numbers_;
  std::vector<Piece> pieces_;
  std::vector<Loot> loot_;
  Random chance_{3};  // its own, so that what flies about changes no outcome
};

}  // namespace mirewell
