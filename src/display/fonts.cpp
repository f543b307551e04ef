/*
 * Finds a Japanese font through fontconfig, measures its letters and draws them with SDL_ttf. The
 * files for both weights are looked up once and kept, while FontBook opens a face for each weight
 * when it is first needed. Measuring and drawing share these faces, so size and outline are state
 * that each use must set or restore.
 */
#include "display/fonts.h"

#include <fcntl.h>
#include <fontconfig/fontconfig.h>
#include <sys/mman.h>
#include <unistd.h>

#include <array>
#include <cmath>
#include <memory>
#include <stdexcept>

namespace mirewell {
namespace {

// Advances are measured at this size and divided by it, which makes them fractions of the letter
// size: 64 pixels become 0.5.
constexpr int measuringSize = 128;

struct FontFile {
  std::string path;
  int face = 0;  // one file may hold several
};

FontFile findFont(FcConfig* fonts, const std::string& weight) {
  using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;
  const std::string name = "Noto Sans CJK JP,sans-serif:lang=ja:charset=3042 9b54:" + weight;  // あ and 魔
  const Pattern wanted(FcNameParse(reinterpret_cast<const FcChar8*>(name.c_str())), FcPatternDestroy);
  FcConfigSubstitute(fonts, wanted.get(), FcMatchPattern);
  FcDefaultSubstitute(wanted.get());
  FcResult result{};
  // The nearest match may be any font at all.
  const Pattern nearest(FcFontMatch(fonts, wanted.get(), &result), FcPatternDestroy);
  FcCharSet* letters = nullptr;
  FcChar8* path = nullptr;
  if (!nearest || FcPatternGetCharSet(nearest.get(), FC_CHARSET, 0, &letters) != FcResultMatch ||
      !FcCharSetHasChar(letters, U'あ') || FcPatternGetString(nearest.get(), FC_FILE, 0, &path) != FcResultMatch) {
    throw std::runtime_error("no font can write Japanese; please install Noto Sans CJK (fonts-noto-cjk)");
  }
  // The path belongs to the pattern, so it is copied before the pattern is destroyed on return.
  FontFile file{reinterpret_cast<const char*>(path)};
  FcPatternGetInteger(nearest.get(), FC_INDEX, 0, &file.face);
  return file;
}

const FontFile& fontFile(bool bold) {
  static const auto files = [] {
    const std::unique_ptr<FcConfig, decltype(&FcConfigDestroy)> fonts(FcInitLoadConfigAndFonts(), FcConfigDestroy);
    return std::array{findFont(fonts.get(), "regular"), findFont(fonts.get(), "bold")};
  }();
  return files[bold];
}

// The file as a piece of memory, for as long as the game runs. Read through a file, every letter costs dozens of calls
// to the system, which is most of the time that a new screen takes.
SDL_RWops* openMapped(const char* path) {
  const int file = open(path, O_RDONLY | O_CLOEXEC);
  if (file < 0) return nullptr;
  const off_t size = lseek(file, 0, SEEK_END);
  void* content = mmap(nullptr, static_cast<size_t>(size), PROT_READ, MAP_PRIVATE, file, 0);
  // The mapping stays valid after its file is closed.
  close(file);
  return content == MAP_FAILED ? nullptr : SDL_RWFromConstMem(content, static_cast<int>(size));
}

}  // namespace

FontBook::FontBook() {
  // Comes before TTF_Init, so that a missing font throws while there is nothing to shut down; the
  // destructor does not run after a failed constructor.
  fontFile(false);
  if (TTF_Init() != 0) throw std::runtime_error(std::string("The letters cannot be drawn: ") + TTF_GetError());
}

FontBook::~FontBook() {
  for (TTF_Font* face : faces_) {
    if (face) TTF_CloseFont(face);
  }
  TTF_Quit();
}

// Each weight has one face, which is resized on every call. A returned face therefore has the
// requested size only until the next call for the same weight.
TTF_Font* FontBook::font(bool bold, int pixels) {
  TTF_Font*& face = faces_[bold];
  if (!face) {
    const FontFile& file = fontFile(bold);
    face = TTF_OpenFontIndexRW(openMapped(file.path.c_str()), 1, pixels, file.face);
    if (!face) throw std::runtime_error("the font cannot be read: " + file.path);
    TTF_SetFontHinting(face, TTF_HINTING_NONE);
  }
  TTF_SetFontSize(face, pixels);
  return face;
}

float FontBook::advance(char32_t character, bool bold) {
  // The lowest bit of the key holds the weight: 'A' is 65, so it is stored under 130 when regular
  // and 131 when bold.
  const auto [place, isNew] = advances_.try_emplace(static_cast<uint32_t>(character) << 1 | bold, 0.0f);
  if (isNew) {
    // Stays in place if the metrics cannot be read, which gives an advance of 1.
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
  // The face is shared with advance() and later letters, so the outline must not stay on.
  TTF_SetFontOutline(face, 0);
  // SDL_ttf starts the picture at the leftmost ink where a letter reaches back over the pen.
  return {std::move(surface), outline - std::min(0, left), TTF_FontAscent(face) + outline};
}

// Only the width changes, so `base` stays valid. At a breadth of 0.5 a picture 20 wide with its
// pen at 4 becomes 10 wide with its pen at 2. If the stretching fails, the letter stays as it was.
void FontBook::Drawn::narrowTo(float breadth) {
  if (breadth == 1 || !surface) return;
  const auto narrowed = [breadth](int pixels) { return static_cast<int>(std::lround(pixels * breadth)); };
  Surface narrow = newSurface(narrowed(surface->w), surface->h);
  if (SDL_SoftStretchLinear(surface.get(), nullptr, narrow.get(), nullptr) != 0) return;
  surface = std::move(narrow);
  left = narrowed(left);
}

}  // namespace mirewell
