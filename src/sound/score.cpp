/*
 * Reads the text of a piece into a score, line by line. The first words of a line decide whether
 * it sets a value, begins a part, adds bars to a part's chords or to an instrument's line, or
 * describes an instrument. One reader takes the shared instruments first and the piece after them,
 * so that the piece can build on them. What needs the whole text, such as the length of a part, is
 * settled in `finish`. Faults are thrown as std::invalid_argument and leave as std::runtime_error
 * with file and line.
 */
#include "sound/score.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "sound/bars.h"

namespace mirewell::sound {
namespace {

// Never returns, so callers may use a pointer or an optional right after the check that calls it.
[[noreturn]] void refuse(std::string_view word, const std::string& why) {
  throw std::invalid_argument("\"" + std::string(word) + "\" " + why);
}

// "c#5", "3", "*" or "x".
std::optional<Tone> toneIn(std::string_view word, int& octave) {
  if (word == "*") return Tone{Tone::Kind::Chord};
  if (word == "x") return Tone{Tone::Kind::Own};
  // The word is empty after a "+" at the end, and `back` must not be called then.
  const char last = word.empty() ? ' ' : word.back();
  const bool numbered = last >= '0' && last <= '9';
  if (word.size() == 1 && numbered) return Tone{Tone::Kind::OfChord, last - '0'};
  const auto pitch = noteNamed(word, octave);
  if (!pitch) return {};
  // The octave stays for the names that follow: in "c5 e g" all three lie in octave 5.
  if (numbered) octave = last - '0';
  return Tone{Tone::Kind::Pitch, *pitch};
}

// Tones that sound together are joined by "+"; "!" at the end is louder, "?" softer.
Stroke strokeIn(std::string_view sign, double at, double beats, int& octave) {
  Stroke stroke{.at = at, .beats = beats};
  std::string_view rest = sign;
  // Signs add up: "c5!!" is 1.3 * 1.3 = 1.69 times as strong. They must go before the tones are
  // read, because `toneIn` looks for the octave in the last character.
  for (; rest.ends_with('!') || rest.ends_with('?'); rest.remove_suffix(1)) {
    stroke.strength *= rest.back() == '!' ? 1.3f : 0.6f;
  }
  while (true) {
    // Without a further "+" `find` gives npos, and the rest of the word is the last tone.
    const size_t length = std::min(rest.find('+'), rest.size());
    const auto tone = toneIn(rest.substr(0, length), octave);
    if (!tone) refuse(sign, "is no note");
    stroke.tones.push_back(*tone);
    if (length == rest.size()) return stroke;
    rest.remove_prefix(length + 1);
  }
}

// A hold makes the note before it longer, if that is still sounding.
void hold(std::vector<Stroke>& strokes, double at, double beats) {
  if (strokes.empty()) return;
  Stroke& last = strokes.back();
  // After a rest the last stroke ends earlier than `at`, and the hold does nothing. The tolerance
  // is for beats that are sums of fractions.
  if (std::abs(last.at + last.beats - at) < 1e-6) last.beats += beats;
}

// "@80", or "@50>" to grow from there.
Mark markIn(std::string_view sign, double at) {
  const bool grows = sign.ends_with('>');
  // Leaves out the "@" and the ">": "@50>" gives "50" and so a strength of 0.5.
  return {at, numberIn(sign.substr(1, sign.size() - 1 - grows)) / 100, grows};
}

// Reads a file line by line.
class Reader {
 public:
  void read(const std::string& name, const std::string& text) {
    std::istringstream lines(text);
    std::string line;
    // The number is a member because lines and chords remember where they began, for faults found
    // only in `finish`.
    for (line_ = 1; std::getline(lines, line); ++line_) {
      reportingLine(name, line_, [&] { take(wordsOf(line)); });
    }
  }

  Score finish(const std::string& name) {
    if (score_.order.empty()) score_.order = written_;
    if (score_.order.empty()) throw std::runtime_error(name + ": no notes are written");
    for (auto& [partName, part] : score_.parts) {
      // The longest line sets the length of the part, so all must be seen before any is checked.
      // With 8 bars of chords, lines of 4 or 2 bars fit and one of 3 is refused.
      part.bars = part.chords.bars;
      for (const auto& [instrument, line] : part.lines) part.bars = std::max(part.bars, line.bars);
      fit(name, "chords", part.chords, part.bars);
      for (auto& [instrument, line] : part.lines) fit(name, instrument, line, part.bars);
      // A part without a tempo of its own gets the general one; 0 stands for none.
      if (part.firstTempo == 0) part.firstTempo = part.lastTempo = tempo_;
    }
    return std::move(score_);
  }

 private:
  template <typename Work>
  static void reportingLine(const std::string& name, int line, Work work) {
    try {
      work();
    } catch (const std::invalid_argument& fault) {
      throw std::runtime_error(name + ":" + std::to_string(line) + ": " + fault.what());
    }
  }

  // A line that is shorter than its part repeats in music; in an effect it plays once.
  void fit(const std::string& name, const std::string& player, auto& line, int bars) const {
    // As long as its part, the line is not begun again when it is played.
    if (!score_.loop) line.bars = bars;
    // Chords that were never written have 0 bars, which must not become a divisor.
    if (line.bars == 0 || bars % line.bars == 0) return;
    reportingLine(name, line.written, [&] {
      refuse(player, "has " + std::to_string(line.bars) + " bars, which do not fit into the " + std::to_string(bars) +
                         " of its part");
    });
  }

  void take(const Words& words) {
    if (words.empty()) return;
    const std::string_view first = words[0];
    // Asked before the keywords, so a line with "|" in second place is music whatever its first
    // word is.
    if (words.size() > 1 && words[1] == "|") return takeMusic(std::string(first), std::span(words).subspan(1));
    if (first == "part") return beginPart(words);
    if (first == "order") return takeOrder(words);
    if (first == "tempo") return takeTempo(words);
    if (first == "loop") {
      score_.loop = true;
    } else if (first == "beats") {
      score_.beats = static_cast<int>(numberAfter(words));
      if (score_.beats < 1) refuse(words[1], "is no number of beats");
    } else if (first == "loudness") {
      score_.loudness = numberAfter(words);
    } else if (first == "hall") {
      score_.hall = numberAfter(words);
    } else if (first == "presence") {
      score_.presence = numberAfter(words);
    } else if (first == "depth") {
      score_.depth = numberAfter(words);
    } else if (first == "echo") {
      score_.echo = numberAfter(words);
    } else {
      // Any other first word is taken as the name of an instrument, known or new.
      takeInstrument(words);
    }
  }

  static float numberAfter(const Words& words) {
    if (words.size() != 2) refuse(words[0], "needs one number");
    return numberIn(words[1]);
  }

  void takeTempo(const Words& words) {
    if (words.size() < 2 || words.size() > 3) refuse("tempo", "needs one number, or the first and the last");
    // With one number, `back` is that number again and the tempo stays steady.
    const float first = numberIn(words[1]), last = numberIn(words.back());
    if (first < 1 || last < 1) refuse("tempo", "needs beats in a minute");
    // Before the first part this is the tempo for all parts without their own, later that of the
    // latest part.
    if (written_.empty()) {
      tempo_ = first;
    } else {
      part().firstTempo = first;
      part().lastTempo = last;
    }
  }

  void beginPart(const Words& words) {
    const bool like = words.size() == 4 && words[2] == "like";
    if (words.size() != 2 && !like) throw std::invalid_argument("a part is written \"part B\" or \"part B like A\"");
    const std::string name(words[1]);
    if (score_.parts.contains(name)) refuse(name, "is the name of an earlier part");
    // "like" copies the earlier part as it is at this moment, with its tempo; later changes to
    // either leave the other alone.
    score_.parts[name] = like ? partNamed(words[3]) : Part{};
    written_.push_back(name);
    // Nothing is the new part's own yet, so its first line for a player will replace the copied
    // one.
    fresh_.clear();
  }

  const Part& partNamed(std::string_view name) const {
    const auto found = score_.parts.find(std::string(name));
    if (found == score_.parts.end()) refuse(name, "is no part written so far");
    return found->second;
  }

  void takeOrder(const Words& words) {
    for (const std::string_view name : std::span(words).subspan(1)) {
      // Called for its check alone: a part must be written before an order names it. Names may
      // repeat, and a second order line adds to the first.
      partNamed(name);
      score_.order.emplace_back(name);
    }
  }

  // Short pieces need no "part".
  Part& part() {
    // From here on the part "whole" exists, so a tempo line that follows belongs to it.
    if (written_.empty()) beginPart({"part", "whole"});
    return score_.parts[written_.back()];
  }

  void takeMusic(const std::string& name, std::span<const std::string_view> bars) {
    Part& here = part();
    // A player's first line in this part drops what "like" copied; the next ones continue where
    // the last stopped.
    const bool begins = std::ranges::find(fresh_, name) == fresh_.end();
    if (begins) fresh_.push_back(name);
    if (name == "chords") {
      if (begins) here.chords = {.written = line_};
      here.chords.bars = takeChords(here.chords, bars);
      return;
    }
    if (!instrument(name)) refuse(name, "is no instrument");
    Line& line = here.lines[name];
    // The fresh line also forgets the octave, so copied notes have no influence on the new ones.
    if (begins) line = {.written = line_};
    line.bars = takeLine(line, bars);
  }

  int takeChords(Chords& chords, std::span<const std::string_view> bars) const {
    const auto take = [&](std::string_view sign, double at, double) {
      // Without a change, the chord before it goes on.
      if (sign == "-") return;
      const auto chord = chordNamed(sign);
      if (!chord) refuse(sign, "is no chord");
      chords.changes.push_back({at, *chord});
    };
    // Starts after the bars read so far and returns the new count. The beats are those set up to
    // now, so "beats" belongs above the music.
    return Bars(score_.beats, chords.bars, take).read(bars);
  }

  int takeLine(Line& line, std::span<const std::string_view> bars) const {
    const auto take = [&](std::string_view sign, double at, double beats) {
      if (sign == ".") return;
      if (sign == "-") return hold(line.strokes, at, beats);
      if (sign[0] == '@') {
        line.marks.push_back(markIn(sign, at));
      } else {
        // The octave is kept in the line, so it carries over into the player's next line of text.
        line.strokes.push_back(strokeIn(sign, at, beats, line.octave));
      }
    };
    return Bars(score_.beats, line.bars, take).read(bars);
  }

  // "harp level -3", "low like strings from g2", or a new one with its layers.
  void takeInstrument(const Words& words) {
    const bool like = words.size() > 2 && words[1] == "like";
    Instrument* known = instrument(words[0]);
    // Works on a copy, so that a refused description leaves the known instrument as it was.
    Instrument changed = known ? *known : Instrument{};
    if (like) {
      if (known) refuse(words[0], "is already an instrument");
      const Instrument* model = instrument(words[2]);
      if (!model) refuse(words[2], "is no instrument");
      changed = *model;
    }
    // Needed after "like" too, which has copied the model's name.
    changed.name = words[0];
    // Skips "low like strings" or just the name.
    describe(changed, {words.begin() + (like ? 3 : 1), words.end()});
    // A mistyped keyword ends here if `describe` accepts the rest, since it gives no layer.
    if (changed.layers.empty()) refuse(words[0], "is no instrument");
    if (known) {
      *known = std::move(changed);
    } else {
      score_.instruments.push_back(std::move(changed));
    }
  }

  // Null if there is none. The pointer holds only until an instrument is added, which may move the
  // list.
  Instrument* instrument(std::string_view name) {
    const auto found = std::ranges::find(score_.instruments, name, &Instrument::name);
    return found == score_.instruments.end() ? nullptr : &*found;
  }

  Score score_;
  float tempo_ = 90;
  int line_ = 0;
  std::vector<std::string> written_;  // parts in their order in the file
  // Names of players, or "chords".
  std::vector<std::string> fresh_;    // lines that the latest part has written itself
};

}  // namespace

Score readScore(const std::string& name, const std::string& text, const std::string& shared) {
  Reader reader;
  // Must come first: the piece may change these instruments or name them after "like".
  reader.read("instruments.txt", shared);
  reader.read(name, text);
  return reader.finish(name);
}

}  // namespace mirewell::sound
