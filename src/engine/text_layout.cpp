/*
 * Turns marked-up text into measured lines and, on request, shrinks it until it fits a box. The
 * text first becomes a flat list of letters with their bytes, style and advance. Lines are then
 * cut from that list as full as the width allows, pulled back to a pause where that costs no
 * further line, and gathered into runs of one style. The letters point into the caller's text,
 * while the finished lines hold copies.
 */
#include "engine/text_layout.h"

#include <algorithm>
#include <cstdlib>

namespace mirewell {
namespace {

constexpr float lineHeight = 1.4f;    // of the letters' size
constexpr float smallestFit = 0.55f;  // text shrinks no further than this to fit its box
constexpr float fitStep = 0.93f;
constexpr float breadths[] = {1, 0.9f, 0.8f, 0.75f};  // letters are narrowed so that a line need not break

constexpr std::u32string_view neverFirst =
    U"、。，．・：；？！ー）］｝」』】〉》〕ぁぃぅぇぉっゃゅょァィゥェォッャュョヶヵゎヮ々…～♥%％,.!?:;)]}";
constexpr std::u32string_view neverLast = U"（［｛「『【〈《〔([{";
constexpr std::u32string_view clauseEnds = U"、。！？　";

bool isWord(char32_t c) { return c > ' ' && c < 0x250 && c != '-' && c != '/'; }

struct Letter {
  char32_t character;
  std::string_view bytes;
  Writing writing;
  float advance;
};

bool mayBreakBetween(const Letter& left, const Letter& right) {
  if (neverFirst.find(right.character) != std::u32string_view::npos) return false;
  if (neverLast.find(left.character) != std::u32string_view::npos) return false;
  return !(isWord(left.character) && isWord(right.character));
}

// Japanese has no spaces. Its phrases end in hiragana, so the next kind of letter begins a new one.
enum class Pause { None, Phrase, Clause };
Pause pauseBetween(const Letter& left, const Letter& right) {
  const auto isHiragana = [](char32_t c) { return c >= U'ぁ' && c <= U'ゖ'; };
  if (!mayBreakBetween(left, right)) return Pause::None;
  if (clauseEnds.find(left.character) != std::u32string_view::npos) return Pause::Clause;
  return isHiragana(left.character) && !isHiragana(right.character) ? Pause::Phrase : Pause::None;
}

bool sameHand(const Writing& a, const Writing& b) { return a.size == b.size && a.bold == b.bold && a.ink == b.ink; }

// Applies a mark like "size=30" to what follows. False for anything that is no mark and so belongs to the text.
bool applyMark(std::string_view mark, std::vector<Writing>& hands, float scale, const Theme& theme) {
  Writing next = hands.back();
  if (mark.starts_with("/")) {
    if (mark != "/color" && mark != "/size" && mark != "/b") return false;
    // An end takes off the latest mark, whichever kind it names. The first entry is the text's own
    // style and stays, so back() still has something to return after a surplus end.
    if (hands.size() > 1) hands.pop_back();
    return true;
  }
  if (mark == "b") {
    next.bold = true;
  } else if (mark.starts_with("size=")) {
    // A size in a mark is absolute, so the shrinking has to be applied here too: size=30 at scale
    // 0.93 gives 27.9.
    next.size = std::strtof(std::string(mark.substr(5)).c_str(), nullptr) * scale;
  } else if (mark.starts_with("color=")) {
    const Colour* colour = theme.colour(std::string(mark.substr(6)));
    if (!colour) return false;
    next.ink = *colour;
  } else {
    return false;
  }
  hands.push_back(next);
  return true;
}

std::vector<Letter> readLetters(std::string_view text, const Writing& writing, float scale, Fonts& fonts,
                                const Theme& theme) {
  std::vector<Letter> letters;
  std::vector<Writing> hands{writing};
  while (!text.empty()) {
    if (text[0] == '<') {
      const size_t end = text.find('>');
      if (end != std::string_view::npos && applyMark(text.substr(1, end - 1), hands, scale, theme)) {
        text.remove_prefix(end + 1);
        continue;
      }
    }
    const std::string_view before = text;
    const char32_t character = nextCharacter(text);
    const Writing& hand = hands.back();
    const float advance = character == '\n' ? 0 : fonts.advance(character, hand.bold) * hand.size * hand.breadth;
    letters.push_back({character, before.substr(0, before.size() - text.size()), hand, advance});
  }
  return letters;
}

TextLine makeLine(const Letter* begin, const Letter* end, const Writing& empty) {
  TextLine line;
  line.height = empty.size * lineHeight;
  if (begin != end) line.height = 0;
  for (const Letter* letter = begin; letter != end; ++letter) {
    if (line.runs.empty() || !sameHand(line.runs.back().writing, letter->writing)) {
      line.runs.push_back({"", line.width, letter->writing});
    }
    line.runs.back().letters += letter->bytes;
    line.width += letter->advance;
    line.height = std::max(line.height, letter->writing.size * lineHeight);
  }
  return line;
}

// How far the line that starts at `begin` can go: to the text's own break, or to the last place before `width`.
const Letter* fullLineEnd(const Letter* begin, const Letter* end, float width) {
  float used = 0;
  const Letter* lastGood = nullptr;
  for (const Letter* letter = begin; letter != end; ++letter) {
    if (letter->character == '\n') return letter;
    if (letter != begin && mayBreakBetween(letter[-1], *letter)) lastGood = letter;
    used += letter->advance;
    // The first letter stays even if it alone is too wide, so that callers move on with each line.
    // A word with no allowed break is cut at the letter that overflows.
    if (width > 0 && used > width + 0.5f && letter != begin) return lastGood ? lastGood : letter;
  }
  return end;
}

bool endsParagraph(const Letter* at, const Letter* end) { return at == end || at->character == '\n'; }

int linesToParagraphEnd(const Letter* at, const Letter* end, float width) {
  int lines = 0;
  for (; !endsParagraph(at, end); at = fullLineEnd(at, end, width)) ++lines;
  return lines;
}

// A line ends where a reader would pause, if that leaves it more than half full and costs no further line. It may end
// sooner where it would leave over no more than the end of a word.
const Letter* lineEnd(const Letter* begin, const Letter* end, float width) {
  const Letter* const full = fullLineEnd(begin, end, width);
  if (endsParagraph(full, end)) return full;
  const int linesLeft = linesToParagraphEnd(full, end, width);
  const bool leavesScrap = std::ranges::find(full, end, U'\n', &Letter::character) - full < 4;
  // Shares of the full line's letters that must remain. Of 25 letters a clause may end the line
  // from the 14th on, a phrase from the 18th, or from the 8th when fewer than four letters would
  // be left over.
  const double phraseShare = leavesScrap ? 0.3 : 0.7;
  for (const auto& [pause, leastShare] : {std::pair(Pause::Clause, 0.55), std::pair(Pause::Phrase, phraseShare)}) {
    // Walks back from the full end, so the latest fitting pause wins, and tries clauses over the
    // whole stretch before phrases. Reading *stop is allowed because full is not the end here.
    for (const Letter* stop = full; stop - begin > leastShare * static_cast<double>(full - begin); --stop) {
      if (pauseBetween(stop[-1], *stop) == pause && linesToParagraphEnd(stop, end, width) == linesLeft) return stop;
    }
  }
  return full;
}

TextBlock breakScaled(const std::string& text, const Writing& writing, float scale, float width, Fonts& fonts,
                      const Theme& theme) {
  const auto letters = readLetters(text, writing, scale, fonts, theme);
  TextBlock block;
  const Letter* at = letters.data();
  const Letter* const end = at + letters.size();
  while (at != end) {
    const Letter* stop = lineEnd(at, end, width);
    block.lines.push_back(makeLine(at, stop, writing));
    at = stop;
    // The newline or one space at the break is swallowed. So "a\n\nb" gives three lines, the
    // middle one empty, and a newline at the very end adds none.
    if (at != end && (at->character == '\n' || at->character == ' ')) ++at;
  }
  for (const TextLine& line : block.lines) {
    block.width = std::max(block.width, line.width);
    block.height += line.height;
  }
  return block;
}

}  // namespace

char32_t nextCharacter(std::string_view& text) {
  const auto first = static_cast<unsigned char>(text[0]);
  const size_t length = first >= 0xf0 ? 4 : first >= 0xe0 ? 3 : first >= 0xc0 ? 2 : 1;
  const auto continues = [](char byte) { return (byte & 0xc0) == 0x80; };
  // A stray or cut sequence uses up one byte, so reading resumes at the next and loops over a text
  // come to an end.
  if (length == 1 || text.size() < length || !std::ranges::all_of(text.substr(1, length - 1), continues)) {
    text.remove_prefix(1);
    return first < 0x80 ? first : U'\ufffd';
  }
  // Keeps the payload bits of the first byte: 0xE3 in a sequence of three leaves 3, and with 0x81
  // and 0x82 behind it that makes U+3042.
  char32_t character = first & (0xff >> (length + 1));
  for (size_t i = 1; i < length; ++i) character = character << 6 | (static_cast<unsigned char>(text[i]) & 0x3f);
  text.remove_prefix(length);
  return character;
}

TextBlock breakText(const std::string& text, const Writing& writing, float width, Fonts& fonts, const Theme& theme) {
  return breakScaled(text, writing, 1, width, fonts, theme);
}

TextBlock fitText(const std::string& text, Writing writing, Box box, bool wrap, Fonts& fonts, const Theme& theme) {
  const float fullSize = writing.size;
  for (float scale = 1;; scale *= fitStep) {
    writing.size = fullSize * scale;
    TextBlock block;
    for (const float breadth : breadths) {
      writing.breadth = breadth;
      block = breakScaled(text, writing, scale, wrap ? box.w : 0, fonts, theme);
      // Wrapped text is tried at full breadth alone. A single line goes through the breadths
      // before the next smaller scale, where it starts at full breadth again.
      if (wrap || block.width <= box.w + 1) break;
    }
    // The space that the last line keeps beyond its letters may stick out: at size 40 a line is 56
    // tall, yet a box of 40 takes it.
    const bool fits = block.width <= box.w + 1 && block.height <= box.h + writing.size * (lineHeight - 1);
    // Tested after the layout, so the last try lies just below smallestFit: 0.93 to the 8th is
    // about 0.56 and goes on, to the 9th about 0.52 and is returned whether it fits or not.
    if (fits || scale < smallestFit) return block;
  }
}

}  // namespace mirewell
