/*
 * Picks the source for a layer's kind, brings its result to two ears and applies the layer's gain.
 */
#include "sound/voice.h"

namespace mirewell::sound {
namespace {

Stereo forBothEars(const std::vector<float>& sound) { return {sound, sound}; }

}  // namespace

Stereo Voice::sound(const Note& note) {
  switch (layer_.kind) {
    case Layer::Kind::Pluck:
      return forBothEars(pluck(layer_, note, chance_));
    case Layer::Kind::Struck:
      return forBothEars(strike(layer_, note));
    case Layer::Kind::Tone:
      return forBothEars(sing(layer_, note, chance_));
    case Layer::Kind::Ensemble:
      return ensemble_.play(layer_, note, chance_);
    case Layer::Kind::Noise:
      // Blown separately for each ear from the one running chance_, left first, as the braces fix
      // the order. One result copied to both would sit in the middle.
      return {blow(layer_, note, chance_), blow(layer_, note, chance_)};
  }
  return {};
}

Stereo Voice::play(const Note& note) {
  Stereo played = sound(note);
  const float gain = fromDecibels(layer_.gain);
  for (auto* ear : {&played.left, &played.right}) {
    for (float& value : *ear) value *= gain;
  }
  return played;
}

}  // namespace mirewell::sound
