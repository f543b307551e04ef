// Plays a score as people would: notes with their moments in seconds, no two quite alike.
#pragma once

#include <vector>

#include "sound/score.h"

namespace mirewell::sound {

// A player slides from one step to the next without a new attack.
struct Step {
  float at = 0;  // seconds from the note's start
  float pitch = 0;
  float strength = 1;
};

struct Note {
  double start = 0;  // seconds
  float seconds = 0;
  std::vector<Step> steps;
};

struct Performance {
  struct Player {
    const Instrument* instrument;  // of the score
    std::vector<Note> notes;
  };
  std::vector<Player> players;
  double seconds = 0;
  float echo = 0;  // seconds between repeats
};

Performance perform(const Score& score);

}  // namespace mirewell::sound
