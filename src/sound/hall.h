// Reverberation, as in a concert hall.
#pragma once

#include <vector>

#include "sound/stereo.h"

namespace mirewell::sound {

// Adds the reverberation of what was sent into the hall. In a loop, what rings past the end is added to the beginning;
// otherwise `sound` must be long enough to hold it.
void addHall(Stereo& sound, const std::vector<float>& sent, float seconds);

}  // namespace mirewell::sound
