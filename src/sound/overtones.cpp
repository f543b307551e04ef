/*
 * Builds one note's wave by adding sines, each as strong as the layer's tilt and body resonances
 * make it at its frequency.
 */
#include "sound/overtones.h"

#include <algorithm>
#include <cmath>

#include "sound/stereo.h"

namespace mirewell::sound {

float overtone(const Layer& layer, int number, float hertz, float tilt) {
  float decibels = -tilt * std::log2(static_cast<float>(number));
  for (const auto& [peak, gain, width] : layer.peaks) {
    // The distance counts in octaves, so a resonance is a bell on a musical scale: `width` octaves
    // from its middle, 37 % of its dB are left.
    const float away = std::log2(hertz / peak) / width;
    decibels += gain * std::exp(-away * away);
  }
  return fromDecibels(decibels) * (number % 2 == 0 ? layer.even : 1);
}

std::vector<float> waveOf(const Layer& layer, float hertz, float tilt, float period, size_t length, Chance* chance) {
  std::vector<float> wave(length);
  // Stops below half the sampling rate too: a period of 20 samples allows 9 overtones.
  const int heard = static_cast<int>(std::min(highestOvertone / hertz, period / 2 - 1));
  float power = 0;
  for (int n = 1; n <= std::max(1, heard); ++n) {
    const float strength = overtone(layer, n, hertz * static_cast<float>(n), tilt);
    if (strength < 0.0005f) continue;
    power += strength * strength;
    const float begin = chance ? chance->swing() * turn / 2 : 0;
    const float step = turn * static_cast<float>(n) / period;
    for (size_t i = 0; i < length; ++i) wave[i] += strength * std::sin(begin + step * static_cast<float>(i));
  }
  for (float& value : wave) value /= std::sqrt(power);
  return wave;
}

}  // namespace mirewell::sound
