// The game's letters: Noto Sans CJK in its Japanese form, or else the system's own font for Japanese.
#pragma once

#include <SDL_ttf.h>

#include <unordered_map>

#include "display/surface.h"
#include "engine/painter.h"

namespace mirewell {

class FontBook final : public Fonts {
 public:
  FontBook();  // throws, and says what to install, when no font can write Japanese
  ~FontBook() override;
  float advance(char32_t character, bool bold) override;

  // A letter drawn in one colour. Its pen position and baseline stand at `left` and `base` within the picture.
  struct Drawn {
    Surface surface;
    int left = 0, base = 0;

    void narrowTo(float breadth);
  };
  Drawn draw(char32_t character, bool bold, int pixels, Colour ink, int outline);

 private:
  TTF_Font* font(bool bold, int pixels);

  TTF_Font* faces_[2] = {nullptr, nullptr};
  std::unordered_map<uint32_t, float> advances_;
};

}  // namespace mirewell
