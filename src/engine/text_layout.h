// Breaks a text into lines that fit. Texts may carry marks: <color=#ff8800>, <color=warning>, <size=30>, <b> and their
// ends </color>, </size>, </b>.
#pragma once

#include <string>
#include <vector>

#include "engine/painter.h"

namespace mirewell {

struct TextRun {  // letters of one kind in one line
  std::string letters;
  float x = 0;
  Writing writing;
};
struct TextLine {
  std::vector<TextRun> runs;
  float width = 0, height = 0;
};
struct TextBlock {
  std::vector<TextLine> lines;
  float width = 0, height = 0;
};

// Wraps at `width`; 0 keeps each line whole.
TextBlock breakText(const std::string& text, const Writing& writing, float width, Fonts& fonts, const Theme& theme);

// The same text, written smaller where it would not fit the box otherwise. A line that may not wrap first gets narrower
// letters, which stay readable for longer.
TextBlock fitText(const std::string& text, Writing writing, Box box, bool wrap, Fonts& fonts, const Theme& theme);

// Takes the next character off the front of a UTF-8 text; a broken byte counts as one.
char32_t nextCharacter(std::string_view& text);

}  // namespace mirewell
