// Drawing only what has changed must give the same picture as drawing everything.
#include <cstring>

#include "display/screen.h"
#include "game_test.h"
#include "records/dungeon_attack_data.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

// A small screen drawn in memory. The order of the members matters: the renderer draws on the
// surface and the screen uses the renderer, so each is made after, and destroyed before, what it
// needs.
struct Sheet {
  explicit Sheet(Artwork& artwork) : screen(renderer.get(), *artwork.fonts, artwork.pictures) { screen.fit(270, 480); }
  int draw(World& world) {
    screen.begin();
    world.draw(screen);
    int pixels = 0;
    // Adds up the areas reported as redrawn; 0 means that nothing had changed.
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
  passAllTutorials();
  for (int frame = 0; frame < 60; ++frame) {
    if (frame == 30) {  // from the title into the busiest screen
      enter();
      saved<DungeonAttackData>().highest_Reached_Floor = 50;
      saved<TotalWarData>().remainAttackCount = 1;
      tap("Open_TotalWarScreen");
      advance(1);
      tap("Button_AttackStart");
    }
    advance(0.1);
    running.draw(world());
    // Makes this sheet draw everything again, while `running` keeps its last frame and draws the
    // changes.
    whole.screen.forgetFrame();
    whole.draw(world());
    ASSERT_EQ(std::memcmp(running.surface->pixels, whole.surface->pixels, 270 * 480 * 4), 0) << frame;
  }
}

TEST_F(Redrawing, SparesAPicturesEmptyMarginAndNothingOfThePicture) {
  start();
  std::vector<int64_t> lit;
  for (const bool mirrored : {false, true}) {
    Sheet sheet(game().artwork());
    // An empty frame goes first, so that the areas of the next one come from the picture alone.
    sheet.screen.begin();
    sheet.screen.end();
    sheet.screen.begin();
    sheet.screen.picture("warDragon_head", {0, 0, 1000, 1100}, {.mirrored = mirrored}, 1);
    const std::vector<SDL_Rect> areas = sheet.screen.end();
    ASSERT_EQ(areas.size(), 1u);
    // The picture's frame is 250 x 275 pixels on this sheet, and less than half of that may be
    // redrawn.
    EXPECT_LT(areas.front().w * areas.front().h, 250 * 275 / 2);
    const std::span pixels(static_cast<const Uint32*>(sheet.surface->pixels), 270 * 480);
    // The mask leaves out the top byte, so a pixel counts as lit by its colour alone.
    lit.push_back(std::ranges::count_if(pixels, [](Uint32 pixel) { return (pixel & 0xffffff) != 0; }));
  }
  EXPECT_GT(lit.front(), 2000);
  // If the margin were cut on the wrong side when mirrored, part of the picture would be lost and
  // the two counts would differ by more than this.
  EXPECT_NEAR(lit.front(), lit.back(), 40);
}

}  // namespace
}  // namespace mirewell
