// The fast Fourier transform: between a wave and the strength and phase of every frequency in it.
#pragma once

#include <complex>
#include <vector>

namespace mirewell::sound {

using Spectrum = std::vector<std::complex<float>>;  // as long as the wave, which is a power of two

// Both work in place and neither scales: there and back again gives the wave times its length.
void waveToSpectrum(Spectrum& wave);
void spectrumToWave(Spectrum& spectrum);

// Complex multiplication, without the checks for infinities that make the standard one slow.
inline std::complex<float> product(std::complex<float> a, std::complex<float> b) {
  return {a.real() * b.real() - a.imag() * b.imag(), a.real() * b.imag() + a.imag() * b.real()};
}

}  // namespace mirewell::sound
