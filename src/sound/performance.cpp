/*
 * Turns the beats of a score into notes in seconds, one instrument at a time. For each instrument
 * a player walks through the parts in their playing order, repeats its line until the part is
 * full, and finds the chord, the strength and the time of each stroke. A stroke then either
 * lengthens notes that are already there, by a slur or a tie, or adds new ones. Since both look
 * back at the latest notes, strokes must come in the order of time.
 */
#include "sound/performance.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "sound/chance.h"

namespace mirewell::sound {
namespace {

// Seconds from a part's start to a beat, also while its tempo changes.
double secondsTo(double beat, const Part& part, int beatsInBar) {
  // The tempo changes evenly with the beats, so the time is the integral of 60 / tempo, a
  // logarithm. From 60 to 120 over 4 beats `grows` is 15, and the part lasts 60 / 15 * ln 2 = 2.77
  // seconds.
  const double first = part.firstTempo, grows = (part.lastTempo - first) / (part.bars * beatsInBar);
  // A steady tempo would divide by zero below.
  if (std::abs(grows) < 1e-9) return 60 * beat / first;
  return 60 / grows * std::log1p(grows * beat / first);
}

float strengthAt(const std::vector<Mark>& marks, double at) {
  // Expects the marks in order of time. The last one at or before `at` counts; before the first,
  // the strength is 1.
  const auto next = std::ranges::find_if(marks, [&](const Mark& mark) { return mark.at > at; });
  if (next == marks.begin()) return 1;
  const Mark& mark = *(next - 1);
  if (!mark.grows || next == marks.end()) return mark.strength;
  const auto share = static_cast<float>((at - mark.at) / (next->at - mark.at));
  return mark.strength + share * (next->strength - mark.strength);
}

const Chord& chordAt(const Chords& chords, double at, int beatsInBar) {
  static const Chord none;
  if (chords.changes.empty()) return none;
  // Chords shorter than the part start over: with 2 bars of 4 beats, beat 9 looks up beat 1. The
  // small addition keeps a beat that was rounded down from getting the chord before its own.
  const double within = std::fmod(at + 1e-6, chords.bars * beatsInBar);
  const auto next = std::ranges::find_if(chords.changes, [&](const ChordChange& change) { return change.at > within; });
  return next == chords.changes.begin() ? none : (next - 1)->chord;
}

std::vector<int> pitchesOf(const Stroke& stroke, const Chord& chord, int from) {
  std::vector<int> pitches;
  for (const Tone& tone : stroke.tones) {
    switch (tone.kind) {
      case Tone::Kind::Pitch:
        pitches.push_back(tone.number);
        break;
      case Tone::Kind::OfChord:
        pitches.push_back(toneOf(chord, tone.number, from));
        break;
      case Tone::Kind::Chord:
        // Tones of a chord are counted from 1, as in the score.
        for (size_t i = 1; i <= chord.tones.size(); ++i) pitches.push_back(toneOf(chord, static_cast<int>(i), from));
        break;
      case Tone::Kind::Own:
        pitches.push_back(from);
        break;
    }
  }
  return pitches;
}

// One instrument through the whole piece.
class PlayerOf {
 public:
  PlayerOf(const Score& score, const Instrument& instrument, uint32_t seed)
      : score_(score), instrument_(instrument), chance_(seed) {}

  void play(const Part& part, double partStart) {
    const auto found = part.lines.find(instrument_.name);
    if (found == part.lines.end()) return;
    const Line& line = found->second;
    // readScore has made sure that the line fits a whole number of times, or, in an effect, that
    // it is as long as the part.
    for (int bar = 0; bar < part.bars; bar += line.bars) {
      for (const Stroke& stroke : line.strokes) {
        const double at = bar * score_.beats + stroke.at;
        const double start = secondsTo(at, part, score_.beats), end = secondsTo(at + stroke.beats, part, score_.beats);
        // Marks belong to the line and repeat with it, while the accent follows the place in the
        // part.
        const float strength = stroke.strength * strengthAt(line.marks, stroke.at) * accent(at);
        const auto pitches =
            pitchesOf(stroke, chordAt(part.chords, at, score_.beats), static_cast<int>(instrument_.from));
        strike(pitches, partStart + start, static_cast<float>(end - start), strength);
      }
    }
  }

  std::vector<Note> finish() { return std::move(notes_); }

 private:
  // In music the first beat of a bar is played louder, and notes between the beats softer.
  float accent(double at) const {
    if (!score_.loop) return 1;
    if (std::fmod(at, score_.beats) < 0.01) return 1.06f;
    return std::fmod(at, 1) < 0.01 ? 1 : 0.92f;
  }

  void strike(const std::vector<int>& pitches, double start, float seconds, float strength) {
    // One percent for each semitone: pitch 84 is played 1.12 times as strong as 72.
    if (instrument_.slur > 0) strength *= 1 + 0.01f * static_cast<float>(pitches[0] - 72);  // higher is louder
    // Effects skip this and keep their exact times and strengths.
    if (score_.loop) {
      strength *= 1 + 0.07f * chance_.swing();
      start += instrument_.loose * chance_.swing();
    }
    if (slursInto(start, pitches)) {
      Note& note = notes_.back();
      const auto at = static_cast<float>(start - note.start);
      // The step counts from the start of the whole slurred note, which now lasts until the new
      // pitch ends.
      note.steps.push_back({at, static_cast<float>(pitches[0]), strength});
      note.seconds = at + seconds;
      return;
    }
    double at = start;
    for (const int pitch : pitches) {
      // A held tone takes no time of the strum, so the first new tone still comes at `start`.
      if (holdsOn(pitch, at, seconds, strength)) continue;
      notes_.push_back({at, seconds, {{0, static_cast<float>(pitch), strength}}});
      at += instrument_.strum;
    }
  }

  static bool endsAt(const Note& note, double moment) {
    return std::abs(note.start + note.seconds - moment) < 0.03;  // nobody is on time to the millisecond
  }

  // With `tie`, a tone that the next chord has too is held, unless it is to be played louder or softer.
  bool holdsOn(int pitch, double start, float seconds, float strength) {
    constexpr size_t tonesOfChord = 8;
    if (instrument_.tie == 0) return false;
    // Looks at the latest few notes only; `last` must not ask for more than there are.
    const std::span latest = std::span(notes_).last(std::min(notes_.size(), tonesOfChord));
    const auto same = std::ranges::find_if(latest, [&](const Note& note) {
      return static_cast<int>(note.steps[0].pitch) == pitch && endsAt(note, start) &&
             std::abs(note.steps[0].strength / strength - 1) < 0.2f;
    });
    if (same == latest.end()) return false;
    // Counted from the note's own start, which may lie several chords back.
    same->seconds = static_cast<float>(start + seconds - same->start);
    return true;
  }

  // A note that repeats the pitch is struck again, or nobody would hear it.
  bool slursInto(double start, const std::vector<int>& pitches) const {
    if (instrument_.slur == 0 || notes_.empty() || pitches.size() != 1) return false;
    const Note& last = notes_.back();
    // Compares with the latest step, as earlier slurs may have moved the note away from its first
    // pitch.
    return endsAt(last, start) && static_cast<int>(last.steps.back().pitch) != pitches[0];
  }

  const Score& score_;
  const Instrument& instrument_;
  Chance chance_;
  std::vector<Note> notes_;
};

}  // namespace

Performance perform(const Score& score) {
  Performance performance;
  uint32_t seed = 1;
  for (const Instrument& instrument : score.instruments) {
    // A seed of its own for each instrument, or all would be early and late together.
    PlayerOf player(score, instrument, ++seed);
    double start = 0;
    for (const std::string& name : score.order) {
      const Part& part = score.parts.at(name);
      player.play(part, start);
      start += secondsTo(part.bars * score.beats, part, score.beats);
    }
    performance.seconds = start;
    // The performance points to the instruments of the score, so the score must outlive it and its
    // list must not change.
    if (auto notes = player.finish(); !notes.empty()) performance.players.push_back({&instrument, std::move(notes)});
  }
  // The score counts the echo in beats. The first part's tempo sets it for the whole piece: half a
  // beat at 120 is 0.25 seconds.
  performance.echo = 60 * score.echo / score.parts.at(score.order[0]).firstTempo;
  return performance;
}

}  // namespace mirewell::sound
