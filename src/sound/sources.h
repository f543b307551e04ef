// The five ways to make a note sound, one for each `Layer::Kind`.
#pragma once

#include <map>
#include <vector>

#include "sound/chance.h"
#include "sound/instrument.h"
#include "sound/performance.h"
#include "sound/stereo.h"

namespace mirewell::sound {

std::vector<float> pluck(const Layer& layer, const Note& note, Chance& chance);
std::vector<float> strike(const Layer& layer, const Note& note);
std::vector<float> sing(const Layer& layer, const Note& note, Chance& chance);
std::vector<float> blow(const Layer& layer, const Note& note, Chance& chance);

// Many players of one note. Their common wave is made once for each pitch.
class Ensemble {
 public:
  Stereo play(const Layer& layer, const Note& note, Chance& chance);

 private:
  std::map<float, Stereo> waves_;
};

// How long a string or a bell of this pitch rings; low ones ring longer.
float ringOf(const Layer& layer, float hertz);

}  // namespace mirewell::sound
