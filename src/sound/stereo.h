// Sound as two ears hear it, in samples from -1 to 1.
#pragma once

#include <cmath>
#include <vector>

namespace mirewell::sound {

constexpr int rate = 44100;  // samples a second

struct Stereo {
  std::vector<float> left, right;
};

inline float fromDecibels(float decibels) { return std::pow(10.0f, decibels / 20); }

}  // namespace mirewell::sound
