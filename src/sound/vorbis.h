// Recordings as the game keeps them: Ogg Vorbis, a tenth of their plain size.
#pragma once

#include <string>

#include "sound/stereo.h"

namespace mirewell::sound {

// Keeps the exact length, so that loops join. Throws std::runtime_error when the file cannot be written whole.
void writeVorbis(const std::string& path, const Stereo& sound);

}  // namespace mirewell::sound
