// What enemies leave behind. It lies where it fell until someone comes by, and then flies to its total on the screen.
// This is only for the eye: the run has counted it already.
#pragma once

#include <functional>
#include <vector>

#include "dungeon/screens/dungeon_sight.h"
#include "engine/painter.h"

namespace mirewell {

class DroppedLoot {
 public:
  void drop(const char* picture, const Spot& at, Vec goal);
  void clear() { loot_.clear(); }

  void move(float seconds, const std::function<bool(const Spot&)>& visited);
  void draw(Painter& painter, const DungeonSight& sight) const;

 private:
  struct Piece {
    const char* picture;
    Spot at;
    Vec goal;
    float age = 0, flying = 0;
  };
  std::vector<Piece> loot_;
};

}  // namespace mirewell
