// Many players of one note.
#include <algorithm>
#include <cmath>

#include "sound/envelope.h"
#include "sound/fourier.h"
#include "sound/harmony.h"
#include "sound/overtones.h"
#include "sound/sources.h"

namespace mirewell::sound {
namespace {

// Adds one overtone. The players are never quite in tune, so it is a narrow band of the spectrum instead of a line.
// Both halves of the spectrum get random phases of their own, which makes the left and the right channel differ.
void addOvertone(Spectrum& spectrum, float place, float width, float strength, Chance& chance) {
  const auto other = [&](size_t bin) -> auto& { return spectrum[spectrum.size() - bin]; };
  const auto end = static_cast<size_t>(place + 3 * width);
  for (auto bin = static_cast<size_t>(std::max(1.0f, place - 3 * width)); bin <= end; ++bin) {
    const float away = (static_cast<float>(bin) - place) / width;
    const float level = strength * std::exp(-away * away) / std::sqrt(width);
    spectrum[bin] += std::polar(level, turn / 2 * chance.swing());
    other(bin) += std::polar(level, turn / 2 * chance.swing());
  }
  // A steady tone in the band's middle, alike in both channels. With random phases alone the loudness would waver.
  const auto leader = static_cast<size_t>(std::lround(place));
  const std::complex<float> both(1.2f * strength, 1.2f * strength), phase = std::polar(1.0f, turn / 2 * chance.swing());
  spectrum[leader] += product(both, phase);
  other(leader) += product(both, std::conj(phase));
}

// About three seconds of the note, which loop without a seam.
Stereo crowdOf(const Layer& layer, float hertz, Chance& chance) {
  constexpr size_t length = 1 << 17;
  const float spread = std::exp2(layer.spread / 1200) - 1;
  Spectrum spectrum(length);
  for (int n = 1; hertz * static_cast<float>(n) < highestOvertone; ++n) {
    const float middle = hertz * static_cast<float>(n), place = middle * length / rate;
    addOvertone(spectrum, place, place * spread, overtone(layer, n, middle, layer.tilt), chance);
  }
  spectrumToWave(spectrum);
  double power = 0;
  for (const auto& value : spectrum) power += std::norm(value);
  const auto even = static_cast<float>(std::sqrt(length / power));
  Stereo wave;
  for (const auto& value : spectrum) {
    wave.left.push_back(value.real() * even);
    wave.right.push_back(value.imag() * even);
  }
  return wave;
}

}  // namespace

Stereo Ensemble::play(const Layer& layer, const Note& note, Chance& chance) {
  const float pitch = note.steps[0].pitch + layer.up;
  Stereo& wave = waves_[pitch];
  if (wave.left.empty()) wave = crowdOf(layer, frequency(pitch), chance);

  const size_t length = wave.left.size();
  Envelope envelope(layer, note.seconds);
  Stereo sound{std::vector<float>(envelope.length()), std::vector<float>(envelope.length())};
  size_t at = static_cast<size_t>(chance.share() * static_cast<float>(length)) % length;
  for (size_t i = 0; i < sound.left.size(); ++i, at = (at + 1) % length) {
    const float strength = note.steps[0].strength * envelope.next();
    sound.left[i] = wave.left[at] * strength;
    sound.right[i] = wave.right[at] * strength;
  }
  return sound;
}

}  // namespace mirewell::sound
