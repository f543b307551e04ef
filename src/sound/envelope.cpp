/*
 * Works out a note's strength sample by sample. The constructors settle the length beforehand;
 * next() counts time by its own calls, so it must be called exactly once a sample.
 */
#include "sound/envelope.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "sound/stereo.h"

namespace mirewell::sound {
namespace {

constexpr float endless = std::numeric_limits<float>::infinity();

}  // namespace

// The minimum of a millisecond keeps zero seconds from dividing by zero.
float fallingFor(float seconds) { return std::exp(-6.9078f / (std::max(seconds, 0.001f) * rate)); }

Envelope::Envelope(const Layer& layer, float seconds)
    : Envelope(layer, seconds, layer.sustain, layer.sustain > 0 ? endless : layer.attack + layer.decay) {}

Envelope::Envelope(const Layer& layer, float seconds, float ring) : Envelope(layer, seconds, 1, ring) {}

Envelope::Envelope(const Layer& layer, float seconds, float sustain, float ring)
    : attack_(std::max(1.0f, layer.attack * rate)),
      decay_(fallingFor(layer.decay)),
      sustain_(sustain),
      release_(layer.release > 0 ? fallingFor(layer.release) : 1),
      held_(static_cast<size_t>(seconds * rate)) {
  // A struck note without release rings its full time, however short it was held. With a release
  // of 0.2, one held for 1 second ends at 1.2 at the latest.
  const bool damped = layer.release > 0 || ring == endless;
  const float end = damped ? std::min(ring, seconds + std::max(layer.release, 0.01f)) : ring;
  length_ = static_cast<size_t>(end * rate);
}

float Envelope::next() {
  const auto now = static_cast<float>(at_);
  // The release also begins when the attack is still rising.
  if (at_++ >= held_) fade_ *= release_;
  if (now < attack_) {
    const float risen = now / attack_;
    return risen * risen * (3 - 2 * risen) * fade_;
  }
  body_ = sustain_ + (body_ - sustain_) * decay_;
  return body_ * fade_;
}

}  // namespace mirewell::sound
