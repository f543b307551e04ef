// A piece of music or an effect as it is written in sound/*.txt; sound/README.md explains the writing.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "sound/harmony.h"
#include "sound/instrument.h"

namespace mirewell::sound {

struct Tone {
  enum class Kind {
    Pitch,    // `number` is the pitch
    OfChord,  // `number` counts the chord's tones, see `toneOf`
    Chord,    // all of the chord's tones
    Own       // the instrument's own pitch
  };
  Kind kind = Kind::Pitch;
  int number = 0;
};

// What one instrument begins at one moment.
struct Stroke {
  double at = 0, beats = 0;  // from the line's start
  std::vector<Tone> tones;
  float strength = 1;
};

// From here on the line is this loud, or grows evenly to the next mark.
struct Mark {
  double at = 0;
  float strength = 1;
  bool grows = false;
};

// What one instrument plays in a part. It begins again while the part goes on.
struct Line {
  std::vector<Stroke> strokes;
  std::vector<Mark> marks;
  int bars = 0;
  int written = 0;  // line of the file
  int octave = 4;   // of notes that name none: the latest one named
};

struct ChordChange {
  double at = 0;
  Chord chord;
};

struct Chords {
  std::vector<ChordChange> changes;
  int bars = 0;
  int written = 0;
};

struct Part {
  Chords chords;
  std::map<std::string, Line> lines;  // by instrument
  int bars = 0;
  float firstTempo = 0, lastTempo = 0;  // beats in a minute
};

struct Score {
  bool loop = false;              // music that goes round; anything else is an effect
  int beats = 4;                  // in a bar
  float loudness = 0;             // dB above others of its kind
  float hall = 2.4f;              // seconds
  float presence = 0, depth = 0;  // dB more between 1 and 4 kHz, and below 120 Hz
  float echo = 0.75f;             // beats
  std::vector<Instrument> instruments;
  std::map<std::string, Part> parts;
  std::vector<std::string> order;  // the parts as they are played
};

// `shared` is the text of the instruments that all pieces know. Throws std::runtime_error, whose words begin with the
// faulty line: "title.txt:12: ".
Score readScore(const std::string& name, const std::string& text, const std::string& shared = "");

}  // namespace mirewell::sound
