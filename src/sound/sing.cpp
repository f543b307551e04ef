// A held tone of one player: a wind instrument, a bowed string or a voice.
#include <algorithm>
#include <cmath>

#include "sound/envelope.h"
#include "sound/harmony.h"
#include "sound/overtones.h"
#include "sound/sources.h"

namespace mirewell::sound {
namespace {

// How pitch and strength move: they slide from step to step, and a held note swells and gains vibrato.
class Breath {
 public:
  static constexpr size_t block = 16;  // samples between two calls of `next`
  struct Moment {
    float hertz, strength;
  };

  Breath(const Layer& layer, const Note& note, float swaysInSecond)
      : layer_(layer),
        note_(note),
        sways_(swaysInSecond),
        pitch_(note.steps[0].pitch),
        strength_(note.steps[0].strength) {}

  Moment next() {
    constexpr float seconds = static_cast<float>(block) / rate, slide = 0.02f;
    now_ += seconds;
    if (step_ + 1 < note_.steps.size() && now_ >= note_.steps[step_ + 1].at) ++step_;
    const Step& step = note_.steps[step_];
    pitch_ += (step.pitch - pitch_) * seconds / slide;
    strength_ += (step.strength - strength_) * seconds / slide;
    const float held = now_ - step.at;
    const float bloom = std::clamp((held - 0.15f) / 0.5f, 0.0f, 1.0f);
    const float sway = bloom * layer_.vibrato * std::sin(turn * sways_ * now_);  // cents
    const float bend = layer_.bend * std::exp(-now_ / layer_.glide);
    return {frequency(pitch_ + layer_.up + bend + sway / 100),
            strength_ * (1 - touch(held)) * (1 + 0.12f * bloom + sway / 150)};
  }

 private:
  // The short dip in strength where one slurred note follows another.
  float touch(float held) const {
    if (step_ == 0) return 0;
    const float share = held / 0.025f;
    return 0.4f * share * std::exp(1 - share);
  }

  const Layer& layer_;
  const Note& note_;
  float sways_, pitch_, strength_, now_ = 0;
  size_t step_ = 0;
};

// A wavetable of one period. A louder note mixes in more of a second table with stronger overtones.
class Pipe {
 public:
  Pipe(const Layer& layer, float highest)
      : soft_(waveOf(layer, highest, layer.tilt + 6, length, length)),
        loud_(waveOf(layer, highest, layer.tilt, length, length)) {}

  float next(float hertz, float strength) {
    const auto at = static_cast<size_t>(phase_), after = (at + 1) % length;
    const float part = phase_ - static_cast<float>(at);
    const float soft = soft_[at] + part * (soft_[after] - soft_[at]);
    const float loud = loud_[at] + part * (loud_[after] - loud_[at]);
    phase_ += hertz / rate * length;
    if (phase_ >= length) phase_ -= length;
    return strength * (soft + std::min(strength, 1.0f) * (loud - soft));
  }

 private:
  static constexpr size_t length = 2048;
  std::vector<float> soft_, loud_;
  float phase_ = 0;
};

}  // namespace

std::vector<float> sing(const Layer& layer, const Note& note, Chance& chance) {
  Breath breath(layer, note, 5.2f + 0.4f * chance.swing());
  Pipe pipe(layer, frequency(std::ranges::max_element(note.steps, {}, &Step::pitch)->pitch + layer.up));
  Envelope envelope(layer, note.seconds);
  std::vector<float> sound(envelope.length());
  float strength = note.steps[0].strength;
  for (size_t begin = 0; begin < sound.size(); begin += Breath::block) {
    const Breath::Moment moment = breath.next();
    const float grows = (moment.strength - strength) / Breath::block;
    for (size_t i = begin; i < std::min(begin + Breath::block, sound.size()); ++i) {
      sound[i] = pipe.next(moment.hertz, strength * envelope.next());
      strength += grows;
    }
  }
  return sound;
}

}  // namespace mirewell::sound
