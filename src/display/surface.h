// Small helpers around SDL's own objects.
#pragma once

#include <SDL.h>

#include <memory>

namespace mirewell {

// Ties each of four SDL object types to the SDL call that frees it, so a unique_ptr with this
// deleter releases its object by itself.
struct SdlFree {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
  void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
  void operator()(SDL_Renderer* renderer) const { SDL_DestroyRenderer(renderer); }
  void operator()(SDL_Window* window) const { SDL_DestroyWindow(window); }
};
using Surface = std::unique_ptr<SDL_Surface, SdlFree>;
using Texture = std::unique_ptr<SDL_Texture, SdlFree>;
using Renderer = std::unique_ptr<SDL_Renderer, SdlFree>;
using WindowHandle = std::unique_ptr<SDL_Window, SdlFree>;

// Holds null when SDL cannot make the surface; SDL_GetError() then tells why.
inline Surface newSurface(int width, int height) {
  return Surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888));
}

}  // namespace mirewell
