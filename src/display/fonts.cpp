#include "display/fonts.h"

#include <SDL_ttf.h>

#include <filesystem>
#include <stdexcept>

namespace mirewell {
namespace {

// Debian keeps the fonts here; the first face of the collection is the Japanese one.
constexpr const char* files[] = {"/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc",
                                 "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc"};
constexpr int measuringSize = 128;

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
    face = TTF_OpenFontIndex(files[bold], pixels, 0);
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

}  // namespace mirewell
