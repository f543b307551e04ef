#include "sound/score.h"

#include <algorithm>
#include <functional>
#include <span>
#include <sstream>
#include <stdexcept>

namespace mirewell::sound {
namespace {

using Words = std::vector<std::string_view>;

[[noreturn]] void refuse(std::string_view word, const std::string& why) {
  throw std::invalid_argument("\"" + std::string(word) + "\" " + why);
}

// Words stand between spaces; bars and brackets are words of their own. "#" at a word's start begins a remark.
Words wordsOf(std::string_view line) {
  constexpr std::string_view space = " \t\r", single = "|[]";
  Words words;
  while (true) {
    line.remove_prefix(std::min(line.find_first_not_of(space), line.size()));
    if (line.empty() || line[0] == '#') return words;
    const size_t length =
        single.find(line[0]) != single.npos ? 1 : std::min(line.find_first_of(" \t\r|[]"), line.size());
    words.push_back(line.substr(0, length));
    line.remove_prefix(length);
  }
}

// What stands in a bar shares its time evenly; so does what stands in brackets. Marks take no time.
class Bars {
 public:
  using Take = std::function<void(std::string_view sign, double at, double beats)>;

  Bars(int beats, int before, Take take) : beats_(beats), count_(before), take_(std::move(take)) {}

  // `words` begins with a "|".
  int read(std::span<const std::string_view> words) {
    std::span<const std::string_view> last;
    while (words.size() > 1) {
      words = words.subspan(1);
      const auto length = static_cast<size_t>(std::ranges::find(words, "|") - words.begin());
      const auto bar = words.first(length);
      if (bar.size() != 1 || bar[0] != "%") last = bar;
      readBar(last);
      words = words.subspan(length);
    }
    return count_;
  }

 private:
  void readBar(std::span<const std::string_view> bar) {
    const size_t signs = countSigns(bar);
    if (signs == 0) throw std::invalid_argument("a bar is empty; a rest is written \".\"");
    if (static_cast<size_t>(beats_) * 4 % signs != 0) {
      throw std::invalid_argument(std::to_string(signs) + " signs do not share a bar of " + std::to_string(beats_) +
                                  " beats evenly");
    }
    share(bar, count_++ * beats_, beats_);
  }

  // The end of what begins at `first`: one word, or everything up to the closing bracket.
  static size_t endOfSign(std::span<const std::string_view> words, size_t first) {
    int depth = 0;
    for (size_t i = first; i < words.size(); ++i) {
      depth += words[i] == "[" ? 1 : words[i] == "]" ? -1 : 0;
      if (depth < 0) break;
      if (depth == 0) return i + 1;
    }
    throw std::invalid_argument("a bracket has no partner in its bar");
  }

  static size_t countSigns(std::span<const std::string_view> words) {
    size_t signs = 0;
    for (size_t i = 0; i < words.size(); i = endOfSign(words, i)) signs += words[i][0] != '@';
    return signs;
  }

  void share(std::span<const std::string_view> words, double at, double beats) {
    const double each = beats / static_cast<double>(countSigns(words));
    for (size_t i = 0; i < words.size();) {
      const size_t end = endOfSign(words, i);
      if (words[i] == "[") {
        share(words.subspan(i + 1, end - i - 2), at, each);
      } else {
        take_(words[i], at, each);
      }
      if (words[i][0] != '@') at += each;
      i = end;
    }
  }

  int beats_, count_;
  Take take_;
};

// "c#5", "3", "*", "x"; joined by "+" when they sound together; "!" is louder, "?" softer.
Stroke strokeIn(std::string_view sign, int& octave) {
  Stroke stroke;
  const std::string_view whole = sign;
  for (; sign.ends_with('!') || sign.ends_with('?'); sign.remove_suffix(1))
    stroke.strength *= sign.back() == '!' ? 1.3f : 0.6f;
  while (true) {
    const size_t length = std::min(sign.find('+'), sign.size());
    const std::string_view tone = sign.substr(0, length);
    if (tone == "*") {
      stroke.tones.push_back({Tone::Kind::Chord});
    } else if (tone == "x") {
      stroke.tones.push_back({Tone::Kind::Own});
    } else if (tone.size() == 1 && tone[0] >= '0' && tone[0] <= '9') {
      stroke.tones.push_back({Tone::Kind::OfChord, tone[0] - '0'});
    } else if (const auto pitch = noteNamed(tone, octave)) {
      stroke.tones.push_back({Tone::Kind::Pitch, *pitch});
      if (tone.back() >= '0' && tone.back() <= '9') octave = tone.back() - '0';
    } else {
      refuse(whole, "is no note");
    }
    if (length == sign.size()) return stroke;
    sign.remove_prefix(length + 1);
  }
}

// "@80", or "@50>" to grow from there.
Mark markIn(std::string_view sign, double at) {
  const bool grows = sign.ends_with('>');
  return {at, numberIn(sign.substr(1, sign.size() - 1 - grows)) / 100, grows};
}

class Reader {
 public:
  void read(const std::string& name, const std::string& text) {
    std::istringstream lines(text);
    std::string line;
    for (line_ = 1; std::getline(lines, line); ++line_) {
      reportingLine(name, line_, [&] { take(wordsOf(line)); });
    }
  }

  Score finish(const std::string& name) {
    if (score_.order.empty()) score_.order = written_;
    for (auto& [partName, part] : score_.parts) {
      part.bars = part.chords.bars;
      for (const auto& [instrument, line] : part.lines) part.bars = std::max(part.bars, line.bars);
      fit(name, "chords", part.chords, part.bars);
      for (auto& [instrument, line] : part.lines) fit(name, instrument, line, part.bars);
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

  // In music a short line begins again, in an effect it has been heard.
  void fit(const std::string& name, const std::string& player, auto& line, int bars) const {
    if (!score_.loop) line.bars = bars;
    if (line.bars == 0 || bars % line.bars == 0) return;
    reportingLine(name, line.written, [&] {
      refuse(player, "has " + std::to_string(line.bars) + " bars, which do not fit into the " + std::to_string(bars) +
                         " of its part");
    });
  }

  void take(const Words& words) {
    if (words.empty()) return;
    const std::string_view first = words[0];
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
    } else if (first == "echo") {
      score_.echo = numberAfter(words);
    } else {
      takeInstrument(words);
    }
  }

  static float numberAfter(const Words& words) {
    if (words.size() != 2) refuse(words[0], "needs one number");
    return numberIn(words[1]);
  }

  void takeTempo(const Words& words) {
    if (words.size() < 2 || words.size() > 3) refuse("tempo", "needs one number, or the first and the last");
    const float first = numberIn(words[1]), last = numberIn(words.back());
    if (first < 1 || last < 1) refuse("tempo", "needs beats in a minute");
    if (written_.empty()) {
      tempo_ = first;
    } else {
      part().firstTempo = first;
      part().lastTempo = last;
    }
  }

  void beginPart(const Words& words) {
    if (words.size() != 2 && !(words.size() == 4 && words[2] == "like"))
      refuse("part", "is \"part B\" or \"part B like A\"");
    const std::string name(words[1]);
    if (score_.parts.contains(name)) refuse(name, "is the name of an earlier part");
    score_.parts[name] = words.size() == 4 ? partNamed(words[3]) : Part{};
    written_.push_back(name);
    fresh_.clear();
  }

  const Part& partNamed(std::string_view name) const {
    const auto found = score_.parts.find(std::string(name));
    if (found == score_.parts.end()) refuse(name, "is no part written so far");
    return found->second;
  }

  void takeOrder(const Words& words) {
    for (const std::string_view name : std::span(words).subspan(1)) {
      partNamed(name);
      score_.order.emplace_back(name);
    }
  }

  // Short pieces need no "part".
  Part& part() {
    if (written_.empty()) beginPart({"part", "whole"});
    return score_.parts[written_.back()];
  }

  void takeMusic(const std::string& name, std::span<const std::string_view> bars) {
    Part& here = part();
    const bool begins = std::ranges::find(fresh_, name) == fresh_.end();
    if (begins) fresh_.push_back(name);
    if (name == "chords") {
      if (begins) here.chords = {.written = line_};
      here.chords.bars = takeChords(here.chords, bars);
      return;
    }
    if (std::ranges::find(score_.instruments, name, &Instrument::name) == score_.instruments.end()) {
      refuse(name, "is no instrument");
    }
    Line& line = here.lines[name];
    if (begins) line = {.written = line_};
    line.bars = takeLine(line, bars);
  }

  int takeChords(Chords& chords, std::span<const std::string_view> bars) const {
    return Bars(score_.beats, chords.bars,
                [&](std::string_view sign, double at, double) {
                  if (sign == "-") return;
                  const auto chord = chordNamed(sign);
                  if (!chord) refuse(sign, "is no chord");
                  chords.changes.push_back({at, *chord});
                })
        .read(bars);
  }

  int takeLine(Line& line, std::span<const std::string_view> bars) const {
    bool resting = line.strokes.empty();
    return Bars(score_.beats, line.bars,
                [&](std::string_view sign, double at, double beats) {
                  if (sign[0] == '@') {
                    line.marks.push_back(markIn(sign, at));
                  } else if (sign == "-") {
                    if (!resting) line.strokes.back().beats += beats;
                  } else if (sign == ".") {
                    resting = true;
                  } else {
                    resting = false;
                    line.strokes.push_back(strokeIn(sign, line.octave));
                    line.strokes.back().at = at;
                    line.strokes.back().beats = beats;
                  }
                })
        .read(bars);
  }

  // "harp level -3", "low like strings from g2", or the settings of a new one.
  void takeInstrument(const Words& words) {
    auto& all = score_.instruments;
    const std::string name(words[0]);
    const auto named = [&](std::string_view wanted) { return std::ranges::find(all, wanted, &Instrument::name); };
    size_t settings = 1;
    auto instrument = named(name);
    if (words.size() > 2 && words[1] == "like") {
      const auto model = named(words[2]);
      if (model == all.end()) refuse(words[2], "is no instrument");
      if (instrument != all.end()) refuse(name, "is already an instrument");
      all.push_back(Instrument(*model));
      instrument = all.end() - 1;
      instrument->name = name;
      settings = 3;
    }
    Instrument changed = instrument == all.end() ? Instrument{.name = name} : *instrument;
    describe(changed, {words.begin() + static_cast<std::ptrdiff_t>(settings), words.end()});
    if (changed.layers.empty()) refuse(name, "is no instrument");
    if (instrument == all.end()) {
      all.push_back(std::move(changed));
    } else {
      *instrument = std::move(changed);
    }
  }

  Score score_;
  float tempo_ = 90;
  int line_ = 0;
  std::vector<std::string> written_;  // parts in their order in the file
  std::vector<std::string> fresh_;    // lines that the latest part has written itself
};

}  // namespace

Score readScore(const std::string& name, const std::string& text, const std::string& shared) {
  Reader reader;
  reader.read("instruments.txt", shared);
  reader.read(name, text);
  return reader.finish(name);
}

}  // namespace mirewell::sound
