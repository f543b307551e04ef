// A frame as a list of copies onto the window. What two frames have in common need not be drawn again, and at rest that
// is nearly everything.
#pragma once

#include <SDL.h>

#include <cstdint>
#include <vector>

namespace mirewell {

struct Blit {
  SDL_Texture* texture = nullptr;  // none fills the target with the colour
  int64_t sheet = 0;               // a number for each texture, since a new one may get an old one's address
  SDL_Rect source{}, target{}, clip{};
  SDL_Color colour{255, 255, 255, 255};
  float turn = 0;   // degrees, clockwise
  float round = 1;  // the share that is drawn, as a pie slice clockwise from the top
  bool mirrored = false;
  bool opaque = false;  // nothing shows through it
};

// The areas in which two frames differ. They may overlap: each is drawn from the ground up.
std::vector<SDL_Rect> differences(const std::vector<Blit>& before, const std::vector<Blit>& now);

void replay(SDL_Renderer* renderer, const std::vector<Blit>& blits, const SDL_Rect& area);

}  // namespace mirewell
