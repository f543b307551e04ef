#include "sound/hall.h"

#include <bit>
#include <cmath>

#include "sound/chance.h"
#include "sound/fourier.h"

namespace mirewell::sound {
namespace {

constexpr float silence = 0.015f;  // seconds before the first echo

// The hall's impulse response: noise that dies away, its high tones first. The left and right channels are the real and
// imaginary parts, so that one transform serves both.
Spectrum clap(float seconds, size_t size) {
  Spectrum answer(size);
  Chance chance(7);
  const auto length = std::min(size / 2, static_cast<size_t>((seconds + silence) * rate));
  std::complex<float> air, hum;
  double power = 0;
  for (auto i = static_cast<size_t>(silence * rate); i < length; ++i) {
    const float now = static_cast<float>(i) / rate - silence;
    const float open = 0.05f + 0.6f * std::exp(-5 * now / seconds);
    const std::complex<float> noise(chance.swing(), chance.swing());
    air += open * (noise - air);
    hum += 0.03f * (air - hum);  // low tones would only blur the bass
    answer[i] = (air - hum) * std::exp(-6.9f * now / seconds) * std::min(1.0f, now / 0.02f);
    power += std::norm(answer[i]);
  }
  for (auto& value : answer) value /= static_cast<float>(std::sqrt(power / 2)) * static_cast<float>(size);
  return answer;
}

}  // namespace

void addHall(Stereo& sound, const std::vector<float>& sent, float seconds) {
  if (seconds <= 0) return;
  const size_t block = std::bit_ceil(static_cast<size_t>((seconds + silence) * rate)), size = 2 * block;
  Spectrum answer = clap(seconds, size), piece(size);
  waveToSpectrum(answer);
  const size_t length = sound.left.size();
  for (size_t begin = 0; begin < length; begin += block) {
    const size_t end = std::min(begin + block, length);
    std::fill(std::copy(sent.begin() + begin, sent.begin() + end, piece.begin()), piece.end(), 0);
    waveToSpectrum(piece);
    for (size_t i = 0; i < size; ++i) piece[i] = product(piece[i], answer[i]);
    spectrumToWave(piece);
    for (size_t i = 0, at = begin; i < size; ++i, at = at + 1 == length ? 0 : at + 1) {
      sound.left[at] += piece[i].real();
      sound.right[at] += piece[i].imag();
    }
  }
}

}  // namespace mirewell::sound
