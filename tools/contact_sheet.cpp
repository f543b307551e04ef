// Draws the game's pictures on one page with their names, without a window.
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <iostream>
#include <stdexcept>

#include "display/fonts.h"
#include "display/pictures.h"
#include "engine/clock.h"
#include "engine/text_layout.h"
#include "start/folders.h"
#include "start/program.h"

namespace {

using namespace mirewell;

// Reads a wish from the arguments, picks the pictures whose names fit it and lays them out in a
// grid, each with its name beneath, and saves the page as a PNG. The page's size follows from the
// number of names, so they are all gathered before anything is drawn. Pictures and letters are
// drawn to surfaces of their own and then copied to the page.
constexpr const char* usage = R"(contact_sheet PAGE.png [--size PIXELS] [--across COUNT] [--time] [WORD...] [-WORD...]
  Draws the pictures whose name holds one of the words, or all, but none that holds a -WORD.
  --time  prints how long each took to draw
)";

// size is the longer side of a picture in pixels. An across of 0 leaves the number of columns to
// drawPage.
struct Wish {
  std::string page;
  int size = 180, across = 0;
  bool time = false;
  std::vector<std::string> words, without;
};

// In pixels: the space between cells and at the page's edge, and the height of the strip for a
// name.
constexpr int gap = 8, writing = 16;

// The first word without a dash names the page and later ones choose pictures. The known options
// must be tested before the single dash, which would take them for words to leave out.
Wish read(const Words& words) {
  Wish wish;
  for (auto word = words.begin(); word != words.end(); ++word) {
    if (*word == "--size") {
      wish.size = static_cast<int>(numberIn(valueOf(word, words), 1));
    } else if (*word == "--across") {
      wish.across = static_cast<int>(numberIn(valueOf(word, words), 1));
    } else if (*word == "--time") {
      wish.time = true;
    } else if (word->starts_with("-")) {
      wish.without.push_back(word->substr(1));
    } else if (wish.page.empty()) {
      wish.page = *word;
    } else {
      wish.words.push_back(*word);
    }
  }
  if (wish.page.empty()) throw Misuse("the page has no name");
  return wish;
}

// An excluding word wins over a wanted one: with "cat -black", cat_white is drawn and cat_black is
// not.
bool wanted(const Wish& wish, const std::string& name) {
  const auto holds = [&](const std::string& word) { return name.find(word) != std::string::npos; };
  return (wish.words.empty() || std::ranges::any_of(wish.words, holds)) && !std::ranges::any_of(wish.without, holds);
}

// As large as there is room for.
void write(SDL_Surface* page, FontBook& fonts, const std::string& text, int left, int base, int width) {
  // The text's width at size 1, by which the room is divided. A sum of 15 in 180 pixels gives size
  // 12; the result is held between 5 and 13.
  float letters = 0;
  for (std::string_view rest = text; !rest.empty();) letters += fonts.advance(nextCharacter(rest), false);
  const int size = std::clamp(static_cast<int>(static_cast<float>(width) / letters), 5, writing - 3);
  auto pen = static_cast<float>(left);
  for (std::string_view rest = text; !rest.empty();) {
    const char32_t letter = nextCharacter(rest);
    const auto drawn = fonts.draw(letter, false, size, {74, 56, 89, 255}, 0);
    // The pen stands on the base line, while a surface begins at its own corner, so the letter's
    // offsets are taken off. A letter without a surface still moves the pen.
    SDL_Rect at{static_cast<int>(pen) - drawn.left, base - drawn.base, 0, 0};
    if (drawn.surface) SDL_BlitSurface(drawn.surface.get(), nullptr, page, &at);
    pen += fonts.advance(letter, false) * static_cast<float>(size);
  }
}

void drawPage(const Wish& wish) {
  Pictures pictures(gameFolder() + "/art");
  FontBook fonts;
  std::vector<std::string> names;
  for (const auto& name : pictures.names()) {
    if (wanted(wish, name)) names.push_back(name);
  }
  if (names.empty()) throw std::runtime_error("no picture has such a name");
  const int count = static_cast<int>(names.size());
  // Somewhat more columns than rows, as a cell is higher than wide: 20 pictures give the root of
  // 28, rounded up to 6 columns, and so 4 rows.
  const int across = wish.across ? wish.across : static_cast<int>(std::ceil(std::sqrt(count * 1.4)));
  const int cell = wish.size + gap, down = (count + across - 1) / across;
  const Surface page = newSurface(across * cell + gap, down * (cell + writing) + gap);
  SDL_FillRect(page.get(), nullptr, SDL_MapRGB(page->format, 251, 239, 219));
  for (int i = 0; i < count; ++i) {
    const std::string& name = names[static_cast<size_t>(i)];
    const Vec natural = pictures.naturalSize(name);
    // Brings the longer side to the wished size and keeps the proportions.
    const float scale = static_cast<float>(wish.size) / std::max(natural.x, natural.y);
    // Only the drawing is timed, not the copying to the page.
    const double start = stopwatchSeconds();
    const Surface drawn = pictures.draw(name, static_cast<int>(natural.x * scale), static_cast<int>(natural.y * scale));
    if (wish.time) std::printf("%6.2f ms  %s\n", (stopwatchSeconds() - start) * 1000, name.c_str());
    const int x = gap + i % across * cell, y = gap + i / across * (cell + writing);
    SDL_Rect at{x, y, 0, 0};
    if (drawn) {
      // Centres the picture and stands it on the bottom of its square. SDL_BlitSurface may change
      // the rectangle, so the name below is placed by x and y.
      at.x += (wish.size - drawn->w) / 2;
      at.y += wish.size - drawn->h;
      SDL_BlitSurface(drawn.get(), nullptr, page.get(), &at);
    }
    write(page.get(), fonts, name, x, y + wish.size + writing - 3, wish.size);
  }
  if (IMG_SavePNG(page.get(), wish.page.c_str()) != 0) throw std::runtime_error(IMG_GetError());
}

int run(const Words& words) {
  drawPage(read(words));
  return 0;
}

}  // namespace

int main(int count, char** words) { return mirewell::runProgram(count, words, usage, run); }
