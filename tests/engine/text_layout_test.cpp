// Where lines are broken.
#include "engine/text_layout.h"

#include <gtest/gtest.h>

#include "start/folders.h"

namespace mirewell {
namespace {

// Breaks and fits short texts with letters that are all one unit wide, so that a line's width is
// simply its number of letters times their size. broken() joins the resulting lines with bars for
// comparison, and fitText() is asked for the writing it chose.
struct SquareLetters : Fonts {
  float advance(char32_t, bool) override { return 1; }
};

std::string broken(const std::string& text, float lettersALine) {
  SquareLetters fonts;
  std::string lines;
  for (const TextLine& line :
       breakText(text, {.size = 1}, lettersALine, fonts, Theme::load(gameFolder() + "/data/theme.json")).lines) {
    lines += lines.empty() ? "" : "|";
    for (const TextRun& run : line.runs) lines += run.letters;
  }
  return lines;
}

TEST(TextLayout, LinesEndWhereAReaderWouldPause) {
  // In the first case 12 letters would fit, but the line ends after 7, at the comma, and the other
  // 9 still fit on the second.
  const struct {
    const char* text;
    float lettersALine;
    const char *lines, *why;
  } cases[] = {
      {"種を植えたり、水をまきましょう。", 12, "種を植えたり、|水をまきましょう。", "after a clause"},
      {"井戸の底には古い魔石が眠る", 9, "井戸の底には古い|魔石が眠る", "else before a phrase"},
      {"トマトパンを調理できるようになります", 16, "トマトパンを|調理できるようになります",
       "early, where a scrap would be left"},
      {"トマトパンを調理できるようになります", 14, "トマトパンを調理できるように|なります", "but not for a whole word"},
      {"朝になると、ふくろうがねむりだす", 8, "朝になると、ふく|ろうがねむりだす", "but never for a further line"},
      {"あいうえお。", 5, "あいうえ|お。", "a full stop does not begin a line"},
      {"大昔神々が", 3, "大昔|神々が", "nor does the mark that repeats a letter"},
      {"HPがLv100に", 6, "HPが|Lv100に", "Latin words stay whole"},
      {"はい\n<b>いいえ</b>", 20, "はい|いいえ", "the text's own break; marks take no room"},
  };
  for (const auto& c : cases) EXPECT_EQ(broken(c.text, c.lettersALine), c.lines) << c.why;
}

TEST(TextLayout, AWholeLineGetsNarrowerBeforeItGetsSmaller) {
  SquareLetters fonts;
  const Theme theme = Theme::load(gameFolder() + "/data/theme.json");
  const auto nameIn = [&](float width) {
    const TextBlock block = fitText("ジェリークリス", {.size = 20}, {0, 0, width, 30}, false, fonts, theme);
    EXPECT_LE(block.width, width + 1);
    return block.lines.at(0).runs.at(0).writing;
  };
  // Seven letters of size 20 need 140. At 110 they are only pressed together, and at 90 that no
  // longer suffices, so the size gives way too.
  EXPECT_EQ(nameIn(140).breadth, 1);
  EXPECT_EQ(nameIn(110).size, 20);
  EXPECT_LT(nameIn(90).size, 20);
}

}  // namespace
}  // namespace mirewell
