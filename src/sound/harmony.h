// Notes and chords by their names. A pitch is a number of semitones: 60 is the middle c, "c4".
#pragma once

#include <optional>
#include <string_view>
#include <vector>

namespace mirewell::sound {

float frequency(float pitch);

// "f#5". A name without a number keeps the octave it is given.
std::optional<int> noteNamed(std::string_view name, int octave);

struct Chord {
  int bass = 0;                        // 0 to 11, from c up
  std::vector<int> tones = {0, 4, 7};  // likewise, the root first
};
// "F#m7", "Dmaj7", "G/B".
std::optional<Chord> chordNamed(std::string_view name);

// The chord's tones from the pitch `floor` upward, counted from 1; 0 is the bass below them.
int toneOf(const Chord& chord, int number, int floor);

}  // namespace mirewell::sound
