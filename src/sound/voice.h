// Turns the notes of one layer of an instrument into sound.
#pragma once

#include <map>
#include <vector>

#include "sound/chance.h"
#include "sound/instrument.h"
#include "sound/performance.h"
#include "sound/stereo.h"

namespace mirewell::sound {

class Voice {
 public:
  Voice(const Layer& layer, uint32_t seed) : layer_(layer), chance_(seed) {}

  // `right` is empty when both ears hear the same.
  Stereo play(const Note& note);

 private:
  std::vector<float> pluck(const Note& note);
  std::vector<float> strike(const Note& note) const;
  std::vector<float> sing(const Note& note);
  Stereo playTogether(const Note& note);
  std::vector<float> blow(const Note& note);

  const Stereo& crowd(float pitch);

  const Layer& layer_;
  Chance chance_;
  std::map<int, Stereo> crowds_;  // by pitch
};

}  // namespace mirewell::sound
