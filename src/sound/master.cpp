#include "sound/master.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

namespace mirewell::sound {
namespace {

// A biquad filter. The two below are the K-weighting of the loudness standard ITU-R BS.1770.
struct Filter {
  double b0, b1, b2, a1, a2;
  double first = 0, second = 0;

  double operator()(double in) {
    const double out = b0 * in + first;
    first = b1 * in - a1 * out + second;
    second = b2 * in - a2 * out;
    return out;
  }
};

// Raises high tones, as a listener's head does.
Filter headShelf() {
  const double k = std::tan(std::numbers::pi * 1681.974450955533 / rate), damping = k / 0.7071752369554196;
  const double high = std::pow(10, 3.999843853973347 / 20), middle = std::pow(high, 0.4996667741545416);
  const double all = 1 + damping + k * k;
  return {(high + middle * damping + k * k) / all, 2 * (k * k - high) / all, (high - middle * damping + k * k) / all,
          2 * (k * k - 1) / all, (1 - damping + k * k) / all};
}

// Cuts deep tones, which are hardly heard.
Filter deepCut() {
  const double k = std::tan(std::numbers::pi * 38.13547087602444 / rate), damping = k / 0.5003270373238773;
  const double all = 1 + damping + k * k;
  return {1, -2, 1, 2 * (k * k - 1) / all, (1 - damping + k * k) / all};
}

constexpr size_t hop = rate / 10, hopsInWindow = 4;

// The weighted power of each tenth of a second.
std::vector<double> powers(const Stereo& sound) {
  std::vector<double> sums(std::max(sound.left.size() / hop + 1, hopsInWindow));
  for (const auto* ear : {&sound.left, &sound.right}) {
    Filter shelf = headShelf(), cut = deepCut();
    for (size_t i = 0; i < ear->size(); ++i) {
      const double heard = cut(shelf((*ear)[i]));
      sums[i / hop] += heard * heard / hop;
    }
  }
  return sums;
}

float asLoudness(double power) { return static_cast<float>(-0.691 + 10 * std::log10(power + 1e-12)); }

// The mean of all windows louder than the gate.
double gatedMean(const std::vector<double>& windows, double gate) {
  double sum = 0, count = 1e-9;
  for (const double power : windows) {
    if (power < gate) continue;
    sum += power;
    ++count;
  }
  return sum / count;
}

float peakOf(const Stereo& sound) {
  float peak = 0;
  for (const auto* ear : {&sound.left, &sound.right}) {
    for (const float value : *ear) peak = std::max(peak, std::abs(value));
  }
  return peak;
}

// The limiter: the gain sinks before a peak and rises after it, slowly enough not to be heard. The recording's end
// counts as joined to its beginning, so that a loop gets no jump.
void limit(Stereo& sound, float ceiling) {
  constexpr size_t reach = rate / 100;
  const size_t length = sound.left.size();
  std::vector<float> gain(length, 1);
  for (size_t i = 0; i < length; ++i) {
    const float peak = std::max(std::abs(sound.left[i]), std::abs(sound.right[i]));
    if (peak <= ceiling) continue;
    for (size_t j = 0; j <= 2 * reach; ++j) {
      float& near = gain[(i + length + j - reach) % length];
      near = std::min(near, ceiling / peak);
    }
  }
  double sum = 0;
  const auto at = [&](size_t i) { return gain[(i + length) % length]; };
  for (size_t j = 0; j <= 2 * reach; ++j) sum += at(length + j - reach);
  for (size_t i = 0; i < length; ++i) {
    const auto smooth = static_cast<float>(sum / (2 * reach + 1));
    sound.left[i] *= smooth;
    sound.right[i] *= smooth;
    sum += at(i + reach + 1) - at(i + length - reach);
  }
}

}  // namespace

float loudness(const Stereo& sound) {
  const std::vector<double> sums = powers(sound);
  std::vector<double> windows;
  for (size_t i = 0; i + hopsInWindow <= sums.size(); ++i) {
    windows.push_back(std::accumulate(&sums[i], &sums[i] + hopsInWindow, 0.0) / hopsInWindow);
  }
  return asLoudness(gatedMean(windows, gatedMean(windows, 1e-7) / 10));
}

void shapeBand(Stereo& sound, double middle, double decibels) {
  if (decibels == 0) return;
  constexpr double sharpness = 0.5;
  const double turn = 2 * std::numbers::pi * middle / rate, gain = std::pow(10, decibels / 40);
  const double width = std::sin(turn) / (2 * sharpness), all = 1 + width / gain, swing = -2 * std::cos(turn) / all;
  for (auto* ear : {&sound.left, &sound.right}) {
    Filter band{(1 + width * gain) / all, swing, (1 - width * gain) / all, swing, (1 - width / gain) / all};
    // A loop's beginning follows its end.
    for (size_t i = ear->size() - std::min<size_t>(ear->size(), rate / 4); i < ear->size(); ++i) band((*ear)[i]);
    for (float& value : *ear) value = static_cast<float>(band(value));
  }
}

void master(Stereo& sound, float wanted, float ceiling) {
  for (int round = 0; round < 2; ++round) {  // the limiter takes a little away, the second round gives it back
    const float gain = std::pow(10.0f, (wanted - loudness(sound)) / 20);
    for (auto* ear : {&sound.left, &sound.right}) {
      for (float& value : *ear) value *= gain;
    }
    limit(sound, ceiling);
  }
}

Measure measure(const Stereo& sound) {
  const size_t length = sound.left.size();
  const auto loud = [&](size_t i) { return std::max(std::abs(sound.left[i]), std::abs(sound.right[i])) > 0.001f; };
  size_t first = 0, last = length;
  while (first < length && !loud(first)) ++first;
  while (last > first && !loud(last - 1)) --last;

  const auto step = [&](size_t from, size_t to) {
    return std::max(std::abs(sound.left[to] - sound.left[from]), std::abs(sound.right[to] - sound.right[from]));
  };
  float largest = 1e-9f;
  for (size_t i = 1; i < length; ++i) largest = std::max(largest, step(i - 1, i));
  return {static_cast<float>(length) / rate, 20 * std::log10(peakOf(sound) + 1e-9f),   loudness(sound),
          static_cast<float>(first) / rate,  static_cast<float>(length - last) / rate, step(length - 1, 0) / largest};
}

}  // namespace mirewell::sound
