// What an instrument is made of. sound/instruments.txt holds those that all pieces share; a piece may change them or
// bring its own.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace mirewell::sound {

// One source of sound. An instrument has one or more, which start together: a bell and the knock of its hammer.
struct Layer {
  enum class Kind {
    Pluck,     // a string
    Struck,    // metal, glass or wood, as a sum of `partials`
    Tone,      // one pipe, bow or throat; also the thud of a drum
    Ensemble,  // many players of one note
    Noise      // wind, water, skins, brushes
  };
  Kind kind = Kind::Tone;

  float gain = 0;      // dB
  float up = 0;        // semitones above the written note
  float attack = 0;    // seconds to full strength
  float decay = 0;     // seconds from there to `sustain`; of strings and metal, how long a c4 rings
  float sustain = 1;   // 0 to 1
  float release = 0;   // seconds to silence after the note's end; 0 lets it ring
  float bend = 0;      // semitones it starts away from its pitch
  float glide = 0.1f;  // seconds until two thirds of `bend` are gone

  float tilt = 6;      // dB by which the overtones weaken with each octave
  float even = 1;      // strength of every second overtone
  float shine = 0.3f;  // Pluck: share of `decay` that its overtones at 3 kHz ring
  float vibrato = 0;   // Tone: cents
  float spread = 15;   // Ensemble: cents between the players
  float band = 0;      // Noise: Hz; 0 follows the note
  float narrow = 1;    // Noise: how much it sounds like a pitch
  float grains = 0;    // Noise: drops or sparks in a second; 0 flows

  std::vector<std::array<float, 3>> partials;  // Struck: multiple of the pitch, strength, share of `decay`
  std::vector<std::array<float, 3>> peaks;     // resonances of its body: Hz, dB, octaves wide
};

struct Instrument {
  std::string name;
  std::vector<Layer> layers;
  float level = 0;       // dB
  float pan = 0;         // -1 left to 1 right
  float room = 0.3f;     // share that is sent into the reverberation
  float from = 57;       // chord tones are counted from this pitch upward; also the pitch of an "x"
  float strum = 0;       // seconds between the tones of a chord
  float slur = 0;        // 1 slides into a note that follows without a gap, 0 strikes each note anew
  float tie = 0;         // 1 holds the tones that two chords share, 0 strikes them again
  float echo = 0;        // strength of each repeat
  float loose = 0.006f;  // seconds a player may be early or late
};

// Reads "harp pluck decay 4 level -3": a kind adds a layer, words without one change the instrument and its layers.
// Throws std::invalid_argument with a sentence about what is wrong.
void describe(Instrument& instrument, const std::vector<std::string_view>& words);

// Throws std::invalid_argument.
float numberIn(std::string_view word);

}  // namespace mirewell::sound
