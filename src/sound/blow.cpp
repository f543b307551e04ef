// Noise through a band-pass filter whose middle may slide: wind, water, drum skins and brushes.
#include <algorithm>
#include <cmath>

#include "sound/envelope.h"
#include "sound/harmony.h"
#include "sound/overtones.h"
#include "sound/sources.h"

namespace mirewell::sound {
namespace {

// A state-variable band-pass filter. `narrow` is its Q: the higher, the more the noise sounds like a pitch.
class Band {
 public:
  explicit Band(float narrow) : damping_(1 / narrow) {}

  void tune(float hertz) {
    const float open = std::tan(turn / 2 * hertz / rate);
    a_ = 1 / (1 + open * (open + damping_));
    b_ = open * a_;
    c_ = open * b_;
  }
  float next(float in) {
    const float rest = in - low_;
    const float band = b_ * rest + a_ * band_, low = low_ + b_ * band_ + c_ * rest;
    band_ = 2 * band - band_;
    low_ = 2 * low - low_;
    return band * damping_;
  }

 private:
  float damping_, a_ = 0, b_ = 0, c_ = 0;
  float band_ = 0, low_ = 0;
};

// One sample of white noise; or, for drops and sparks, of random clicks, many weak and few strong ones.
float air(float dropsInSample, Chance& chance) {
  const float strength = chance.swing();
  if (dropsInSample == 0) return strength;
  return chance.share() < dropsInSample ? strength * std::abs(strength) : 0;
}

}  // namespace

std::vector<float> blow(const Layer& layer, const Note& note, Chance& chance) {
  constexpr size_t block = 32;  // samples between two retunings of the filter
  const float middle = layer.band > 0 ? layer.band : frequency(note.steps[0].pitch + layer.up);
  const float drops = layer.grains / rate;
  Band band(layer.narrow);
  Envelope envelope(layer, note.seconds);
  std::vector<float> sound(envelope.length());
  float scatter = 0;  // semitones; every drop has a pitch of its own
  for (size_t begin = 0; begin < sound.size(); begin += block) {
    const float bend = layer.bend * std::exp(-static_cast<float>(begin) / rate / layer.glide);
    const float hertz = std::clamp(middle * std::exp2((bend + scatter) / 12), 20.0f, highestOvertone);
    band.tune(hertz);
    // A narrow band lets less of the noise through, so the noise is made stronger by as much.
    const float thin = rate * layer.narrow / hertz;
    const float strength = note.steps[0].strength * (drops > 0 ? thin / 2 : 0.6f * std::sqrt(thin));
    for (size_t i = begin; i < std::min(begin + block, sound.size()); ++i) {
      const float in = air(drops, chance);
      if (drops > 0 && in != 0) scatter = 7 * chance.swing();
      sound[i] = band.next(in * strength) * envelope.next();
    }
  }
  return sound;
}

}  // namespace mirewell::sound
