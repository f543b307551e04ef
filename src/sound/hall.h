// The room that answers the music.
#pragma once

#include <vector>

#include "sound/stereo.h"

namespace mirewell::sound {

// Adds the hall's answer to what was sent into it. In a loop the answer to the end falls into the beginning; otherwise
// `sound` must be long enough to hold it.
void addHall(Stereo& sound, const std::vector<float>& sent, float seconds);

}  // namespace mirewell::sound
