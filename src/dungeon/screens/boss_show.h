// How each boss looks, and what shows its special moves.
#pragma once

#include <string_view>

#include "engine/geometry.h"

namespace mirewell {

// What is seen behind a boss for as long as it stands.
struct Aura {
  const char* picture;
  Box box;                     // from the boss's feet
  float pulseSeconds;          // from bright to dim
  const char* mote = nullptr;  // these rise in it
};
// Of every boss that heals with each second.
inline constexpr Aura standingHeal{"boss_healing", {-260, -340, 520, 380}, 2.5f, "particle_heal"};

struct BossLook {
  std::string_view picture;
  float height;          // on the screen
  float breath = 0.97f;  // how far it squeezes or stretches itself, and in how many seconds
  float breathSeconds = 1;
  const char* ground = nullptr;  // what it stands in, which stays level while it moves
  const Aura* aura = nullptr;
};
const BossLook& bossLook(std::string_view picture);

// What a move does to the picture. Moves that hit the whole party build up until the blow lands.
struct MoveShow {
  std::string_view effect;
  Colour glow{0, 0, 0, 0};     // over the whole view
  float seconds = 0.5f;        // until it is brightest
  float shake = 0;             // then
  int figure = 0;              // the boss's picture from now on
  int servants = 0;            // who stand by it
  bool rage = false;           // the servants change
  const Aura* aura = nullptr;  // from now on
};
const MoveShow* moveShow(std::string_view effect);

}  // namespace mirewell
