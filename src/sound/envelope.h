// How a note's strength rises, sinks to what is held, and dies away after its end.
#pragma once

#include <cstddef>

#include "sound/instrument.h"

namespace mirewell::sound {

// Multiplied by this at every sample, a value falls by 60 dB in so many seconds.
float fallingFor(float seconds);

class Envelope {
 public:
  // For a note that sounds as long as it is held, as a flute's.
  Envelope(const Layer& layer, float seconds);
  // One that was struck once and falls silent by itself after `ring` seconds.
  Envelope(const Layer& layer, float seconds, float ring);

  size_t length() const { return length_; }  // samples
  float next();

 private:
  Envelope(const Layer& layer, float seconds, float sustain, float ring);

  float attack_, decay_, sustain_, release_;
  float body_ = 1, fade_ = 1;
  size_t at_ = 0, held_, length_;
};

}  // namespace mirewell::sound
