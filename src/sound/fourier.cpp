#include "sound/fourier.h"

#include <cmath>
#include <numbers>

namespace mirewell::sound {
namespace {

// One pass of Stockham's FFT: it joins pairs of values half the block apart. `stride` blocks lie interleaved, so that
// the result needs no reordering and the inner loop reads neighbouring memory.
void joinPairs(const Spectrum& from, Spectrum& to, size_t block, size_t stride, double turn) {
  const size_t half = block / 2;
  for (size_t p = 0; p < half; ++p) {
    const double angle = turn * static_cast<double>(p) / static_cast<double>(block);
    const auto cosine = static_cast<float>(std::cos(angle)), sine = static_cast<float>(std::sin(angle));
    const auto* a = &from[stride * p];
    const auto* b = &from[stride * (p + half)];
    auto* sum = &to[stride * 2 * p];
    auto* difference = &to[stride * (2 * p + 1)];
    for (size_t q = 0; q < stride; ++q) {
      const float re = a[q].real() - b[q].real(), im = a[q].imag() - b[q].imag();
      sum[q] = {a[q].real() + b[q].real(), a[q].imag() + b[q].imag()};
      difference[q] = {re * cosine - im * sine, re * sine + im * cosine};
    }
  }
}

void transform(Spectrum& values, double turn) {
  Spectrum other(values.size());
  for (size_t block = values.size(), stride = 1; block > 1; block /= 2, stride *= 2) {
    joinPairs(values, other, block, stride, turn);
    values.swap(other);
  }
}

}  // namespace

void waveToSpectrum(Spectrum& wave) { transform(wave, -2 * std::numbers::pi); }
void spectrumToWave(Spectrum& spectrum) { transform(spectrum, 2 * std::numbers::pi); }

}  // namespace mirewell::sound
