#include "sound/voice.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numbers>

#include "sound/fourier.h"

namespace mirewell::sound {
namespace {

constexpr float endless = std::numeric_limits<float>::infinity();
constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr float highestOvertone = 15000;  // Hz

// What is left of a value after one sample, when it shall fall by 60 dB in so many seconds.
float fallingFor(float seconds) { return std::exp(-6.9078f / (std::max(seconds, 0.001f) * rate)); }

// How strength rises, sinks to what is held, and dies away after the note.
class Envelope {
 public:
  // `ring` is how long the source sounds by itself.
  Envelope(const Layer& layer, float seconds, float ring)
      : sustain_(ring < endless ? 1 : layer.sustain),
        decay_(fallingFor(layer.decay)),
        release_(layer.release > 0 ? fallingFor(layer.release) : 1),
        attack_(std::max(1.0f, layer.attack * rate)),
        held_(static_cast<size_t>(seconds * rate)) {
    if (sustain_ == 0) ring = layer.attack + layer.decay;
    const float damped = layer.release > 0 || ring == endless ? seconds + std::max(layer.release, 0.01f) : endless;
    length_ = static_cast<size_t>(std::min(ring, damped) * rate);
  }
  size_t length() const { return length_; }

  float next() {
    const auto now = static_cast<float>(at_);
    if (at_++ >= held_) fade_ *= release_;
    if (now < attack_) {
      const float risen = now / attack_;
      return risen * risen * (3 - 2 * risen) * fade_;
    }
    body_ = sustain_ + (body_ - sustain_) * decay_;
    return body_ * fade_;
  }

 private:
  float sustain_, decay_, release_, attack_;
  float body_ = 1, fade_ = 1;
  size_t at_ = 0, held_, length_;
};

// How strong an overtone is in the instrument's body.
float overtone(const Layer& layer, int number, float hertz, float tilt) {
  float decibels = -tilt * std::log2(static_cast<float>(number));
  for (const auto& [peak, gain, width] : layer.peaks) {
    const float away = std::log2(hertz / peak) / width;
    decibels += gain * std::exp(-away * away);
  }
  return fromDecibels(decibels) * (number % 2 == 0 ? layer.even : 1);
}

// One period of a wave with these overtones, as loud as any other.
std::vector<float> period(const Layer& layer, float hertz, float tilt, size_t length, Chance* phases = nullptr) {
  std::vector<float> wave(length);
  float power = 0;
  for (int n = 1; n == 1 || (hertz * static_cast<float>(n) < highestOvertone && n < static_cast<int>(length) / 2);
       ++n) {
    const float strength = overtone(layer, n, hertz * static_cast<float>(n), tilt);
    if (strength < 0.0005f) continue;
    power += strength * strength;
    const float step = turn * static_cast<float>(n) / static_cast<float>(length);
    const float phase = phases ? phases->swing() * turn / 2 : 0;
    for (size_t i = 0; i < length; ++i) wave[i] += strength * std::sin(phase + step * static_cast<float>(i));
  }
  for (float& value : wave) value /= std::sqrt(power);
  return wave;
}

// How pitch and strength move within a breath: they slide from step to step, and held notes begin to sway.
class Breath {
 public:
  static constexpr size_t block = 16;  // samples between moments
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
    const float sway = std::clamp((held - 0.15f) / 0.5f, 0.0f, 1.0f) * std::sin(turn * sways_ * now_);
    const float bend = layer_.bend * std::exp(-now_ / layer_.glide);
    return {frequency(pitch_ + layer_.up + bend + sway * layer_.vibrato / 100),
            strength_ * (1 - touch(held)) * (1 + sway * layer_.vibrato / 150)};
  }

 private:
  // The tongue or the bow's turn takes a little away where one step follows another.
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

// One overtone of many players. They are never quite in tune, so it is a narrow band instead of a line.
void addPlayers(Spectrum& spectrum, float place, float width, float strength, Chance& chance) {
  const auto mirrored = [&](size_t bin) -> auto& { return spectrum[spectrum.size() - bin]; };
  const auto end = static_cast<size_t>(place + 3 * width);
  for (auto bin = static_cast<size_t>(std::max(1.0f, place - 3 * width)); bin <= end; ++bin) {
    const float away = (static_cast<float>(bin) - place) / width;
    const float level = strength * std::exp(-away * away) / std::sqrt(width);
    spectrum[bin] += std::polar(level, turn / 2 * chance.swing());
    mirrored(bin) += std::polar(level, turn / 2 * chance.swing());
  }
  // Without a leader, whom both ears hear alike, the sound would come and go.
  const auto leader = static_cast<size_t>(std::lround(place));
  const std::complex<float> both(1.2f * strength, 1.2f * strength), phase = std::polar(1.0f, turn / 2 * chance.swing());
  spectrum[leader] += product(both, phase);
  mirrored(leader) += product(both, std::conj(phase));
}

float ringOf(const Layer& layer, float hertz) { return layer.decay * std::pow(261.6f / hertz, 0.5f); }

}  // namespace

Stereo Voice::play(const Note& note) {
  Stereo sound;
  switch (layer_.kind) {
    case Layer::Kind::Pluck:
      sound.left = pluck(note);
      break;
    case Layer::Kind::Struck:
      sound.left = strike(note);
      break;
    case Layer::Kind::Tone:
      sound.left = sing(note);
      break;
    case Layer::Kind::Ensemble:
      sound = playTogether(note);
      break;
    case Layer::Kind::Noise:
      sound = {blow(note), blow(note)};
      break;
  }
  const float gain = fromDecibels(layer_.gain);
  for (float& value : sound.left) value *= gain;
  for (float& value : sound.right) value *= gain;
  return sound;
}

// A wave runs round the string and loses a little each time, more of its high overtones.
std::vector<float> Voice::pluck(const Note& note) {
  const float hertz = frequency(note.steps[0].pitch + layer_.up), strength = note.steps[0].strength;
  const float ring = ringOf(layer_, hertz);
  const auto leftAfterRound = [&](float seconds) { return std::pow(10.0f, -3 / (hertz * seconds)); };
  const float keep = leftAfterRound(ring);
  const float bright = leftAfterRound(std::max(0.02f, ring * layer_.shine)) / keep;
  const float dull = std::clamp((1 - bright) / (1 - std::cos(turn * 3000 / rate)), 0.0f, 0.5f);

  // The filters delay the wave by one sample and by `rest`, the string by whole samples.
  const float round = rate / hertz - 1;
  const auto length = static_cast<size_t>(round - 0.3f);
  const float rest = round - static_cast<float>(length), pass = (1 - rest) / (1 + rest);

  std::vector<float> string = period(layer_, hertz, layer_.tilt + 6 * (1 - strength), length, &chance_);
  Envelope envelope(layer_, note.seconds, ring);
  std::vector<float> sound(envelope.length());
  float before = 0, twoBefore = 0, passedIn = 0, passedOut = 0;
  for (size_t i = 0, at = 0; i < sound.size(); ++i, at = at + 1 == length ? 0 : at + 1) {
    const float now = string[at];
    sound[i] = now * envelope.next() * strength;
    const float softened = keep * (before + dull * ((now + twoBefore) / 2 - before));
    twoBefore = before;
    before = now;
    passedOut = passedIn + pass * (softened - passedOut);
    passedIn = softened;
    string[at] = passedOut;
  }
  return sound;
}

// Each partial is a point that turns in a circle and draws nearer to its middle.
std::vector<float> Voice::strike(const Note& note) const {
  const float hertz = frequency(note.steps[0].pitch + layer_.up), strength = note.steps[0].strength;
  const float ring = ringOf(layer_, hertz);
  float power = 0, longest = 0;
  for (const auto& [times, level, share] : layer_.partials) {
    power += level * level;
    longest = std::max(longest, share);
  }
  Envelope envelope(layer_, note.seconds, ring * longest);
  std::vector<float> sound(envelope.length());
  for (const auto& [times, level, share] : layer_.partials) {
    if (hertz * times > highestOvertone) continue;
    const float keep = fallingFor(ring * share), angle = turn * hertz * times / rate;
    const float along = keep * std::cos(angle), across = keep * std::sin(angle);
    float x = level * (times > 1.5f ? strength : 1) / std::sqrt(power), y = 0;
    const size_t end = std::min(sound.size(), static_cast<size_t>(ring * share * rate));
    for (size_t i = 0; i < end; ++i) {
      sound[i] += y;
      const float next = x * along - y * across;
      y = x * across + y * along;
      x = next;
    }
  }
  for (float& value : sound) value *= envelope.next() * strength;
  return sound;
}

// One breath or one bow: louder is brighter.
std::vector<float> Voice::sing(const Note& note) {
  constexpr size_t length = 2048;
  const float highest = std::ranges::max_element(note.steps, {}, &Step::pitch)->pitch + layer_.up;
  const auto soft = period(layer_, frequency(highest), layer_.tilt + 6, length);
  const auto loud = period(layer_, frequency(highest), layer_.tilt, length);

  Envelope envelope(layer_, note.seconds, endless);
  std::vector<float> sound(envelope.length());
  Breath breath(layer_, note, 5.2f + 0.4f * chance_.swing());
  float strength = note.steps[0].strength, phase = 0;
  for (size_t begin = 0; begin < sound.size(); begin += Breath::block) {
    const Breath::Moment moment = breath.next();
    const float advance = moment.hertz / rate * length, grows = (moment.strength - strength) / Breath::block;
    for (size_t i = begin; i < std::min(begin + Breath::block, sound.size()); ++i) {
      const auto at = static_cast<size_t>(phase);
      const float part = phase - static_cast<float>(at);
      const size_t next = (at + 1) % length;
      const float quiet = soft[at] + part * (soft[next] - soft[at]), full = loud[at] + part * (loud[next] - loud[at]);
      const float level = strength * envelope.next();
      sound[i] = level * (quiet + std::min(level, 1.0f) * (full - quiet));
      strength += grows;
      phase += advance;
      if (phase >= length) phase -= length;
    }
  }
  return sound;
}

// The spectrum's two halves give each ear its own players; drawn by chance, they become a wave without beginning or
// end.
const Stereo& Voice::crowd(float pitch) {
  constexpr size_t length = 1 << 17;
  Stereo& wave = crowds_[static_cast<int>(pitch * 100)];
  if (!wave.left.empty()) return wave;

  const float hertz = frequency(pitch), spread = std::exp2(layer_.spread / 1200) - 1;
  Spectrum spectrum(length);
  for (int n = 1; hertz * static_cast<float>(n) < highestOvertone; ++n) {
    const float middle = hertz * static_cast<float>(n), place = middle * length / rate;
    addPlayers(spectrum, place, place * spread, overtone(layer_, n, middle, layer_.tilt), chance_);
  }
  spectrumToWave(spectrum);
  double power = 0;
  for (const auto& value : spectrum) power += std::norm(value);
  const auto even = static_cast<float>(std::sqrt(length / power));
  for (const auto& value : spectrum) {
    wave.left.push_back(value.real() * even);
    wave.right.push_back(value.imag() * even);
  }
  return wave;
}

Stereo Voice::playTogether(const Note& note) {
  const Stereo& wave = crowd(note.steps[0].pitch + layer_.up);
  const size_t length = wave.left.size();
  Envelope envelope(layer_, note.seconds, endless);
  Stereo sound{std::vector<float>(envelope.length()), std::vector<float>(envelope.length())};
  size_t at = static_cast<size_t>(chance_.share() * static_cast<float>(length)) % length;
  for (size_t i = 0; i < sound.left.size(); ++i, at = (at + 1) % length) {
    const float level = note.steps[0].strength * envelope.next();
    sound.left[i] = wave.left[at] * level;
    sound.right[i] = wave.right[at] * level;
  }
  return sound;
}

// Noise in a band that may slide. `grains` makes it of single drops, each with a pitch near the band's.
std::vector<float> Voice::blow(const Note& note) {
  constexpr size_t block = 32;
  const float middle = layer_.band > 0 ? layer_.band : frequency(note.steps[0].pitch + layer_.up);
  const float drop = layer_.grains / rate;
  Envelope envelope(layer_, note.seconds, endless);
  std::vector<float> sound(envelope.length());
  float first = 0, second = 0, scatter = 0;
  for (size_t begin = 0; begin < sound.size(); begin += block) {
    const float bend = layer_.bend * std::exp(-static_cast<float>(begin) / rate / layer_.glide) + scatter;
    const float hertz = std::clamp(middle * std::exp2(bend / 12), 20.0f, highestOvertone);
    const float g = std::tan(turn / 2 * hertz / rate), damping = 1 / layer_.narrow;
    const float a = 1 / (1 + g * (g + damping)), b = g * a, c = g * b;
    const float even =
        drop > 0 ? 0.3f * rate * layer_.narrow / (turn * hertz) : 0.6f * std::sqrt(rate * layer_.narrow / hertz);
    for (size_t i = begin; i < std::min(begin + block, sound.size()); ++i) {
      float air = chance_.swing();
      if (drop > 0) {
        const bool falls = chance_.share() < drop;
        if (falls) scatter = 7 * air;
        air = falls ? 0.6f + 0.4f * air : 0;
      }
      const float rest = air * even - second;
      const float band = b * rest + a * first, low = second + b * first + c * rest;
      first = 2 * band - first;
      second = 2 * low - second;
      sound[i] = band * damping * envelope.next() * note.steps[0].strength;
    }
  }
  return sound;
}

}  // namespace mirewell::sound
