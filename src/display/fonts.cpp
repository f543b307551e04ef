#include "display/fonts.h"

#include <SDL_ttf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>
#include <stdexcept>

namespace mirewell {
namespace {

// Debian keeps the fonts here; the first face of the collection is the Japanese one.
constexpr const char* files[] = {"/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc",
                                 "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc"};
constexpr int measuringSize = 128;

// The file as a piece of memory, for as long as the game runs. Read through a file, every letter costs dozens of calls
// to the system, which is most of the time that a new screen takes.
SDL_RWops* openMapped(const char* path) {
  const int file = open(path, O_RDONLY | O_CLOEXEC);
  if (file < 0) return nullptr;
  const off_t size = lseek(file, 0, SEEK_END);
  void* content = mmap(nullptr, static_cast<size_t>(size), PROT_READ, MAP_PRIVATE, file, 0);
  close(file);
  return content == MAP_FAILED ? nullptr : SDL_RWFromConstMem(content, static_cast<int>(size));
}

}  // namespace

FontBook::FontBook() {
  if (TTF_Init() != 0) throw std::runtime_error(std::string("The letters cannot be drawn: ") + TTF_GetError());
}

FontBook::~FontBook() {
  for (TTF_Font* face : faces_) {
    if (face) TTF_CloseFont(face);
  }
  TTF_Quit();
}

TTF_Font* FontBook::font(bool bold, int pixels) {
  TTF_Font*& face = faces_[bold];
  if (!face) {
    face = TTF_OpenFontIndexRW(openMapped(files[bold]), 1, pixels, 0);
    if (!face) throw std::runtime_error(std::string("Noto Sans CJK is missing: ") + files[bold]);
    TTF_SetFontHinting(face, TTF_HINTING_NONE);
  }
  TTF_SetFontSize(face, pixels);
  return face;
}

float FontBook::advance(char32_t character, bool bold) {
  const auto [place, isNew] = advances_.try_emplace(static_cast<uint32_t>(character) << 1 | bold, 0.0f);
  if (isNew) {
    int width = measuringSize;
    TTF_GlyphMetrics32(font(bold, measuringSize), character, nullptr, nullptr, nullptr, nullptr, &width);
    place->second = static_cast<float>(width) / measuringSize;
  }
  return place->second;
}

FontBook::Drawn FontBook::draw(char32_t character, bool bold, int pixels, Colour ink, int outline) {
  TTF_Font* face = font(bold, pixels);
  int left = 0;
  TTF_GlyphMetrics32(face, character, &left, nullptr, nullptr, nullptr, nullptr);
  TTF_SetFontOutline(face, outline);
  Surface surface(TTF_RenderGlyph32_Blended(face, character, {ink.r, ink.g, ink.b, ink.a}));
  TTF_SetFontOutline(face, 0);
  // SDL_ttf starts the picture at the leftmost ink where a letter reaches back over the pen.
  return {std::move(surface), outline - std::min(0, left), TTF_FontAscent(face) + outline};
}

void FontBook::Drawn::narrowTo(float breadth) {
  if (breadth == 1 || !surface) return;
  const auto narrowed = [breadth](int pixels) { return static_cast<int>(std::lround(pixels * breadth)); };
  Surface narrow = newSurface(narrowed(surface->w), surface->h);
  if (SDL_SoftStretchLinear(surface.get(), nullptr, narrow.get(), nullptr) != 0) return;
  surface = std::move(narrow);
  left = narrowed(left);
}

}  // namespace mirewell
