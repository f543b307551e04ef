// Metal, glass and wood: every partial rings by itself.
#include <algorithm>
#include <cmath>

#include "sound/envelope.h"
#include "sound/harmony.h"
#include "sound/overtones.h"
#include "sound/sources.h"

namespace mirewell::sound {
namespace {

// Adds a sine that dies away. It is computed by turning and shrinking a point, which needs no sin() a sample.
void addPartial(std::vector<float>& sound, float hertz, float strength, float ring) {
  const float keep = fallingFor(ring), angle = turn * hertz / rate;
  const float along = keep * std::cos(angle), across = keep * std::sin(angle);
  float x = strength, y = 0;
  const size_t end = std::min(sound.size(), static_cast<size_t>(ring * rate));
  for (size_t i = 0; i < end; ++i) {
    sound[i] += y;
    const float next = x * along - y * across;
    y = x * across + y * along;
    x = next;
  }
}

}  // namespace

float ringOf(const Layer& layer, float hertz) { return layer.decay * std::sqrt(261.6f / hertz); }

std::vector<float> strike(const Layer& layer, const Note& note) {
  const auto [at, pitch, strength] = note.steps[0];
  const float hertz = frequency(pitch + layer.up), ring = ringOf(layer, hertz);
  float power = 0, longest = 0;
  for (const auto& [times, level, share] : layer.partials) {
    power += level * level;
    longest = std::max(longest, share);
  }
  Envelope envelope(layer, note.seconds, ring * longest);
  std::vector<float> sound(envelope.length());
  for (const auto& [times, level, share] : layer.partials) {
    if (hertz * times > highestOvertone) continue;
    const float brightness = times > 1.5f ? strength : 1;  // a hard blow brings out the high partials
    addPartial(sound, hertz * times, level * brightness / std::sqrt(power), ring * share);
  }
  for (float& value : sound) value *= envelope.next() * strength;
  return sound;
}

}  // namespace mirewell::sound
