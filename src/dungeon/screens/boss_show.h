// How each boss looks, and what shows its special moves.
#pragma once

#include <string_view>

#include "engine/geometry.h"

namespace mirewell {

struct BossLook {
  std::string_view picture;
  float height;          // on the screen
  float breath = 0.97f;  // how far it squeezes or stretches itself, and in how many seconds
  float breathSeconds = 1;
};
const BossLook& bossLook(std::string_view picture);

// What a move does to the picture. Moves that hit the whole party build up until the blow lands.
struct MoveShow {
  std::string_view effect;
  Colour glow{0, 0, 0, 0};  // over the whole lane
  float seconds = 0.5f;     // until it is brightest
  float shake = 0;          // then
  int figure = 0;           // the boss's picture from now on
  int servants = 0;         // who stand by it
  bool rage = false;        // the servants change
};
const MoveShow* moveShow(std::string_view effect);

}  // namespace mirewell
