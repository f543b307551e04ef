// Recordings as files that every player reads.
#pragma once

#include <string>

#include "sound/stereo.h"

namespace mirewell::sound {

// 16 bits a sample. Throws std::runtime_error when the file cannot be written whole.
void writeWav(const std::string& path, const Stereo& sound);

}  // namespace mirewell::sound
