/*
 * Turns a written line into calls of take_, each with a sign, its beat and its length. wordsOf
 * cuts the line into views, so the text must outlive them; read splits these into bars, readBar
 * checks each bar and share divides its time.
 */
#include "sound/bars.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace mirewell::sound {
namespace {

// Needs a word that is not empty; wordsOf makes no others.
bool isMark(std::string_view word) { return word[0] == '@'; }

// The end of what begins at `first`: one word, or everything up to the closing bracket.
size_t endOfSign(std::span<const std::string_view> words, size_t first) {
  int depth = 0;
  for (size_t i = first; i < words.size(); ++i) {
    depth += words[i] == "[" ? 1 : words[i] == "]" ? -1 : 0;
    if (depth < 0) break;
    if (depth == 0) return i + 1;
  }
  throw std::invalid_argument("a bracket has no partner in its bar");
}

// A bracket counts as one sign whatever it holds, and a mark as none.
size_t countSigns(std::span<const std::string_view> words) {
  size_t signs = 0;
  for (size_t i = 0; i < words.size(); i = endOfSign(words, i)) signs += !isMark(words[i]);
  return signs;
}

}  // namespace

Words wordsOf(std::string_view line) {
  constexpr std::string_view space = " \t\r", single = "|[]", ends = " \t\r|[]";
  Words words;
  while (true) {
    line.remove_prefix(std::min(line.find_first_not_of(space), line.size()));
    if (line.empty() || line[0] == '#') return words;
    const bool alone = single.find(line[0]) != single.npos;
    const size_t length = alone ? 1 : std::min(line.find_first_of(ends), line.size());
    words.push_back(line.substr(0, length));
    line.remove_prefix(length);
  }
}

int Bars::read(std::span<const std::string_view> words) {
  std::span<const std::string_view> last;
  while (words.size() > 1) {
    words = words.subspan(1);
    const auto bar = words.first(static_cast<size_t>(std::ranges::find(words, "|") - words.begin()));
    words = words.subspan(bar.size());
    const bool repeats = bar.size() == 1 && bar[0] == "%";
    // "%" stands for the last bar written out. At the front of a line there is none yet, and
    // readBar throws on the empty one.
    if (!repeats) last = bar;
    readBar(last);
  }
  return count_;
}

void Bars::readBar(std::span<const std::string_view> bar) {
  const size_t signs = countSigns(bar);
  if (signs == 0) throw std::invalid_argument("a bar is empty; a rest is written \".\"");
  // With 4 beats, 1, 2, 4, 8 or 16 signs pass and 3 do not. Signs inside brackets are not held to
  // this.
  if (static_cast<size_t>(beats_) * 4 % signs != 0) {
    throw std::invalid_argument(std::to_string(signs) + " signs do not share a bar of " + std::to_string(beats_) +
                                " beats evenly");
  }
  share(bar, count_++ * beats_, beats_);
}

// In a first bar of 4 beats, "c4 - [d e] f" puts c4 at 0, d at 2 and e at 2.5 with half a beat
// each, and f at 3.
void Bars::share(std::span<const std::string_view> words, double at, double beats) {
  const double each = beats / static_cast<double>(countSigns(words));
  for (size_t i = 0, end; i < words.size(); i = end) {
    end = endOfSign(words, i);
    if (words[i] == "[") {
      share(words.subspan(i + 1, end - i - 2), at, each);
    } else {
      take_(words[i], at, each);
    }
    if (!isMark(words[i])) at += each;
  }
}

}  // namespace mirewell::sound
