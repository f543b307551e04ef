/*
 * Turns a score into finished stereo. The notes that perform() lays out go through a Voice for
 * each layer of their instrument into a Mix, which sums a panned dry sound and a mono send for the
 * hall. Once all players are in, the hall is added to the whole, and record() then shapes two
 * bands, sets the loudness and trims effects. balance() uses the same mixing, once with everyone
 * and once for each player.
 */
#include "sound/studio.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "sound/hall.h"
#include "sound/master.h"
#include "sound/performance.h"
#include "sound/voice.h"

namespace mirewell::sound {
namespace {

// Music leaves room for effects above it: together they stay below full scale.
constexpr float musicLoudness = -19, effectLoudness = -18, ceiling = 0.5f;

// Everything that sounds, and what of it goes into the hall.
class Mix {
 public:
  // Music is exactly as long as its performance, because whatever rings past the end wraps round.
  // An effect gets room to die away instead: 3 seconds with a hall of 2.4 become 3 + 2.4 + 4 = 9.4
  // seconds.
  Mix(const Score& score, const Performance& performance) : loop_(score.loop), echo_(performance.echo) {
    double end = performance.seconds;
    if (!loop_) end += score.hall + longestRing;
    const auto length = static_cast<size_t>(end * rate);
    sound_ = {std::vector<float>(length), std::vector<float>(length)};
    sent_.resize(length);
  }

  // One Voice serves all notes of a layer, so its Ensemble can reuse waves and its Chance runs on
  // from note to note. The seeds are 2, 3 and so on for every player, so they never change between
  // recordings.
  void add(const Performance::Player& player) {
    const Instrument& instrument = *player.instrument;
    uint32_t seed = 1;
    for (const Layer& layer : instrument.layers) {
      Voice voice(layer, ++seed);
      for (const Note& note : player.notes) add(voice.play(note), note.start, instrument);
    }
  }

  // Moves the sound out, so a Mix can be finished only once.
  Stereo finish(float hall) {
    addHall(sound_, sent_, hall);
    return std::move(sound_);
  }

 private:
  static constexpr float longestRing = 4;

  // Plays the note and its echoes, each on the opposite side of the last, until they fall to 0.01,
  // which is -40 dB. At level 0 and echo 0.5 the strengths run 1, 0.5, 0.25 down to 0.0156: seven
  // in all. The loop ends only if the instrument's echo is below 1.
  void add(const Stereo& note, double start, const Instrument& instrument) {
    float strength = fromDecibels(instrument.level), pan = instrument.pan;
    for (; strength > 0.01f; start += echo_) {
      add(note, start, strength, pan, instrument.room);
      strength *= instrument.echo;
      pan = -pan;
    }
  }

  void add(const Stereo& note, double start, float strength, float pan, float room) {
    // Maps pan from -1 to 1 onto a quarter turn, so the squares of both gains keep the same sum.
    // In the middle each ear gets 0.71, not 0.5, and the note stays as loud wherever it stands.
    const float angle = (pan + 1) * std::numbers::pi_v<float> / 4;
    const float toLeft = strength * std::cos(angle), toRight = strength * std::sin(angle), toHall = strength * room;
    const size_t length = sound_.left.size();
    if (loop_ && start < 0) start += static_cast<double>(length) / rate;  // a first note that is early goes to the end
    auto at = static_cast<size_t>(start * rate);
    for (size_t i = 0; i < note.left.size(); ++i, ++at) {
      // In music the tail goes on from the beginning, which makes the join seamless; in an effect
      // it is dropped.
      if (at >= length) {
        if (!loop_) return;
        at %= length;
      }
      sound_.left[at] += toLeft * note.left[i];
      sound_.right[at] += toRight * note.right[i];
      // The hall hears the mean of both ears, whatever the pan.
      sent_[at] += toHall * (note.left[i] + note.right[i]) / 2;
    }
  }

  bool loop_;
  double echo_;
  Stereo sound_;
  std::vector<float> sent_;
};

// An empty `only` takes every player.
Stereo mix(const Score& score, const Performance& performance, std::string_view only = "") {
  Mix mix(score, performance);
  for (const auto& player : performance.players) {
    if (only.empty() || player.instrument->name == only) mix.add(player);
  }
  return mix.finish(score.hall);
}

// Cuts an effect off where it has become too quiet to hear.
void cutEnd(Stereo& sound) {
  const float silent = 0.001f;
  const auto lastLoud = [&](const std::vector<float>& ear) {
    // The distance to rend() is the index of the last loud sample plus one, and 0 if none is loud.
    // The longer ear decides, so both stay equally long; a silent effect becomes empty.
    return ear.rend() - std::find_if(ear.rbegin(), ear.rend(), [&](float value) { return std::abs(value) > silent; });
  };
  const auto length = static_cast<size_t>(std::max(lastLoud(sound.left), lastLoud(sound.right)));
  const size_t fade = std::min<size_t>(length, rate / 20);
  for (auto* ear : {&sound.left, &sound.right}) {
    ear->resize(length);
    // Counts back from the end: the last sample is multiplied by 0, and the fade spans at most
    // 2205 samples, a twentieth of a second.
    for (size_t i = 0; i < fade; ++i) (*ear)[length - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
  }
}

}  // namespace

// The bands come before master(), since changing them changes the loudness it has to reach. The
// cut comes last, because its threshold is meant for the final level. Music is not cut: a shorter
// loop would lose its timing at the join.
Stereo record(const Score& score) {
  Stereo sound = mix(score, perform(score));
  shapeBand(sound, 2000, score.presence);
  shapeBand(sound, 60, score.depth);
  master(sound, (score.loop ? musicLoudness : effectLoudness) + score.loudness, ceiling);
  if (!score.loop) cutEnd(sound);
  return sound;
}

// Each figure is an instrument's own loudness, with its echoes and hall, minus that of the whole,
// before shaping and mastering. One performance serves all the mixes, so they differ only in who
// plays.
std::vector<std::pair<std::string, float>> balance(const Score& score) {
  const Performance performance = perform(score);
  const float whole = loudness(mix(score, performance));
  std::vector<std::pair<std::string, float>> parts;
  for (const auto& player : performance.players) {
    const std::string& name = player.instrument->name;
    parts.emplace_back(name, loudness(mix(score, performance, name)) - whole);
  }
  return parts;
}

}  // namespace mirewell::sound
