// Strings that are plucked.
#include <algorithm>
#include <cmath>

#include "sound/envelope.h"
#include "sound/harmony.h"
#include "sound/overtones.h"
#include "sound/sources.h"

namespace mirewell::sound {
namespace {

// A Karplus-Strong string: a wave circles in a delay line and is weakened on each round, its high overtones most.
class String {
 public:
  String(const Layer& layer, float hertz, float strength, Chance& chance) {
    const float ring = ringOf(layer, hertz);
    const auto leftAfterRound = [&](float seconds) { return std::pow(10.0f, -3 / (hertz * seconds)); };
    keep_ = leftAfterRound(ring);
    const float bright = leftAfterRound(std::max(0.02f, ring * layer.shine)) / keep_;
    soften_ = std::clamp((1 - bright) / (1 - std::cos(turn * 3000 / rate)), 0.0f, 0.5f);

    // One round must last exactly one period, or the note is out of tune. The delay line gives whole samples, the
    // low-pass filter (`soften_`) one more, and an all-pass filter (`pass_`) the remaining fraction.
    const float period = rate / hertz;
    const auto length = static_cast<size_t>(period - 1.3f);
    const float rest = period - 1 - static_cast<float>(length);
    pass_ = (1 - rest) / (1 + rest);

    // Two samples more than the delay line holds: they fill the filters, so that the first round has no click.
    wave_ = waveOf(layer, hertz, layer.tilt + 6 * (1 - strength), period, length + 2, &chance);
    twoBefore_ = softBefore_ = wave_[0];
    before_ = wave_[1];
    passed_ = wave_.back();
    wave_.erase(wave_.begin(), wave_.begin() + 2);
  }

  float next() {
    const float now = wave_[at_];
    const float soft = keep_ * (before_ + soften_ * ((now + twoBefore_) / 2 - before_));
    twoBefore_ = before_;
    before_ = now;
    passed_ = softBefore_ + pass_ * (soft - passed_);
    softBefore_ = soft;
    wave_[at_] = passed_;
    if (++at_ == wave_.size()) at_ = 0;
    return now;
  }

 private:
  std::vector<float> wave_;
  size_t at_ = 0;
  float keep_, soften_, pass_;
  float before_, twoBefore_, softBefore_, passed_;
};

}  // namespace

std::vector<float> pluck(const Layer& layer, const Note& note, Chance& chance) {
  const auto [at, pitch, strength] = note.steps[0];
  const float hertz = frequency(pitch + layer.up);
  String string(layer, hertz, strength, chance);
  Envelope envelope(layer, note.seconds, ringOf(layer, hertz));
  std::vector<float> sound(envelope.length());
  for (float& value : sound) value = string.next() * envelope.next() * strength;
  return sound;
}

}  // namespace mirewell::sound
