/*
 * Builds a whole WAV file in memory, a 44-byte header and then 16-bit samples with left and right
 * in turn, and writes it in one go.
 */
#include "sound/wav.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <stdexcept>

namespace mirewell::sound {
namespace {

// Lowest byte first, as the format wants: 44100 is AC44 in hex and becomes 44 AC 00 00.
void append(std::string& file, uint32_t number, int bytes) {
  for (int i = 0; i < bytes; ++i) file += static_cast<char>(number >> 8 * i);
}

}  // namespace

void writeWav(const std::string& path, const Stereo& sound) {
  constexpr int ears = 2, bytes = 2;
  const auto content = static_cast<uint32_t>(sound.left.size() * ears * bytes);
  std::string file = "RIFF";
  file.reserve(content + 44);
  // Counts what follows this field: the header's 44 bytes less the first 8, and the samples.
  append(file, content + 36, 4);
  file += "WAVEfmt ";
  append(file, 16, 4);  // length of this block
  append(file, 1, 2);   // plain samples
  append(file, ears, 2);
  append(file, rate, 4);
  append(file, rate * ears * bytes, 4);
  append(file, ears * bytes, 2);
  append(file, bytes * 8, 2);
  file += "data";
  append(file, content, 4);
  for (size_t i = 0; i < sound.left.size(); ++i) {
    for (const float value : {sound.left[i], sound.right[i]}) {
      // Clamped first, so that a loud peak cannot wrap round to the other sign. The cast keeps the
      // low bytes of a negative number: -0.5 becomes -16384, stored as 00 C0.
      append(file, static_cast<uint32_t>(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767)), bytes);
    }
  }
  std::ofstream out(path, std::ios::binary);
  if (!out.write(file.data(), static_cast<std::streamsize>(file.size())).flush()) {
    throw std::runtime_error(path + " could not be written");
  }
}

}  // namespace mirewell::sound
