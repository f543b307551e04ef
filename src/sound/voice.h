// Plays the notes of one layer of an instrument.
#pragma once

#include "sound/sources.h"

namespace mirewell::sound {

class Voice {
 public:
  Voice(const Layer& layer, uint32_t seed) : layer_(layer), chance_(seed) {}

  Stereo play(const Note& note);

 private:
  Stereo sound(const Note& note);

  const Layer& layer_;
  Chance chance_;
  Ensemble ensemble_;
};

}  // namespace mirewell::sound
