/*
 * Translates names into semitones and back into pitches to play. noteNamed and chordNamed both let
 * takeLetter eat the front of the name and then judge what is left; toneOf finds the tones of a
 * finished chord on the keyboard.
 */
#include "sound/harmony.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace mirewell::sound {
namespace {

struct Quality {
  std::string_view name;
  std::vector<int> steps;  // above the root
};
// Steps stay within one octave, so a ninth is written 2, because toneOf compares tones without
// their octave.
const std::vector<Quality> qualities = {{"", {0, 4, 7}},           {"m", {0, 3, 7}},        {"5", {0, 7}},
                                        {"6", {0, 4, 7, 9}},       {"m6", {0, 3, 7, 9}},    {"7", {0, 4, 7, 10}},
                                        {"m7", {0, 3, 7, 10}},     {"maj7", {0, 4, 7, 11}}, {"mmaj7", {0, 3, 7, 11}},
                                        {"add9", {0, 2, 4, 7}},    {"madd9", {0, 2, 3, 7}}, {"9", {0, 2, 4, 10}},
                                        {"m9", {0, 2, 3, 10}},     {"maj9", {0, 2, 4, 11}}, {"69", {0, 2, 4, 9}},
                                        {"sus2", {0, 2, 7}},       {"sus4", {0, 5, 7}},     {"7sus4", {0, 5, 7, 10}},
                                        {"9sus4", {0, 2, 5, 10}},  {"dim", {0, 3, 6}},      {"dim7", {0, 3, 6, 9}},
                                        {"m7b5", {0, 3, 6, 10}},   {"aug", {0, 4, 8}},      {"7b9", {0, 1, 4, 10}},
                                        {"maj7#11", {0, 4, 6, 11}}};

// Takes a letter and its sharps or flats off the front.
std::optional<int> takeLetter(std::string_view& name) {
  // Semitones above c, for the letters a to g. The sum is not folded here: "cb" gives -1 and "b#"
  // gives 12.
  constexpr int fromA[] = {9, 11, 0, 2, 4, 5, 7};
  if (name.empty()) return {};
  const int letter = name[0] | 0x20;
  if (letter < 'a' || letter > 'g') return {};
  int pitch = fromA[letter - 'a'];
  for (name.remove_prefix(1); !name.empty() && (name[0] == '#' || name[0] == 'b'); name.remove_prefix(1)) {
    pitch += name[0] == '#' ? 1 : -1;
  }
  return pitch;
}

}  // namespace

float frequency(float pitch) { return 440 * std::exp2((pitch - 69) / 12); }

std::optional<int> noteNamed(std::string_view name, int octave) {
  const auto letter = takeLetter(name);
  if (!letter || name.size() > 1) return {};
  // One digit at most may follow. "f#5" gives 12 * 6 + 6 = 78; any other character falls outside 0
  // to 9 and is refused below.
  if (!name.empty()) octave = name[0] - '0';
  if (octave < 0 || octave > 9) return {};
  return 12 * (octave + 1) + *letter;
}

std::optional<Chord> chordNamed(std::string_view name) {
  const size_t slash = name.find('/');
  std::string_view upper = name.substr(0, slash);
  const auto root = takeLetter(upper);
  const auto quality = std::ranges::find(qualities, upper, &Quality::name);
  if (!root || quality == qualities.end()) return {};

  std::optional<int> bass = root;
  if (slash != name.npos) {
    std::string_view lower = name.substr(slash + 1);
    bass = takeLetter(lower);
    if (!bass || !lower.empty()) return {};
  }
  // Adding 12 first keeps a flattened c from going negative: "Cb" becomes 11. "G/B" has the bass
  // 11 and the tones 7, 11 and 2.
  Chord chord{(*bass + 12) % 12, quality->steps};
  for (int& tone : chord.tones) tone = (tone + *root + 12) % 12;
  return chord;
}

int toneOf(const Chord& chord, int number, int floor) {
  // The nearest bass below the floor; the second remainder keeps the distance positive. With floor
  // 60 and bass 7 it is 59 - 4 = 55.
  if (number == 0) return floor - 1 - ((floor - 1 - chord.bass) % 12 + 12) % 12;
  // Number must not be negative, or the count never meets 0. For c major from 60, the numbers 1 to
  // 4 give 60, 64, 67 and 72.
  for (int pitch = floor;; ++pitch) {
    if (std::ranges::find(chord.tones, pitch % 12) != chord.tones.end() && --number == 0) return pitch;
  }
}

}  // namespace mirewell::sound
