// Records a score: plays every note, adds the reverberation and brings the whole to its loudness.
#pragma once

#include <string>

#include "sound/score.h"
#include "sound/stereo.h"

namespace mirewell::sound {

// Music that goes round has the end's echoes in its beginning, so that the join cannot be heard.
Stereo record(const Score& score);

// What each instrument adds, by its name, in the same loudness units as `Measure`.
std::vector<std::pair<std::string, float>> balance(const Score& score);

}  // namespace mirewell::sound
