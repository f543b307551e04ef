// Drawing only what has changed must give the same picture as drawing everything.
#include <cstring>

#include "display/screen.h"
#include "game_test.h"

namespace mirewell {
namespace {

struct Sheet {
  explicit Sheet(Artwork& artwork) : screen(renderer.get(), *artwork.fonts, artwork.pictures) { screen.fit(270, 480); }
  int draw(World& world) {
    screen.begin();
    world.draw(screen);
    int pixels = 0;
    for (const SDL_Rect& area : screen.end()) pixels += area.w * area.h;
    return pixels;
  }
  Surface surface = newSurface(270, 480);
  Renderer renderer{SDL_CreateSoftwareRenderer(surface.get())};
  Screen screen;
};

using Redrawing = GameTest;

TEST_F(Redrawing, LeavesNothingBehind) {
  start();
  Sheet running(game().artwork()), whole(game().artwork());
  running.draw(world());
  EXPECT_EQ(running.draw(world()), 0);
  for (int frame = 0; frame < 40; ++frame) {
    advance(0.1);
    running.draw(world());
    whole.screen.forgetFrame();
    whole.draw(world());
  }
  EXPECT_EQ(std::memcmp(running.surface->pixels, whole.surface->pixels, 270 * 480 * 4), 0);
}

}  // namespace
}  // namespace mirewell
