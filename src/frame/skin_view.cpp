/*
 * Draws a skin as a stack of pictures in the order of its row, leaving out those that do not
 * belong to the level. Pieces that blink get a second picture on top.
 */
#include "frame/skin_view.h"

#include <cmath>

#include "engine/world.h"

namespace mirewell {
namespace {

constexpr Box stage{0, 100, 1080, 1080};
constexpr double secondsBetweenBlinks = 3.8, blinkSeconds = 0.13;
constexpr float unseen = 0.001f;  // drawn all the same, so that the picture is ready when the eyes close

}  // namespace

void showSkin(SkinView& view, Skin skin, int level) {
  view.skin_ = skin;
  view.level_ = std::min(level, highestSkinLevel);
}

void SkinView::draw(Painter& painter) {
  const Box& box = object().box;
  double time = world().clock.realSeconds();
  if (object().clips) painter.clip(box);
  for (const SkinPiece& piece : skinRow(skin_).pieces) {
    if (level_ < piece.from || level_ > piece.to) continue;
    const auto [x, y, w, h] = piece.at;
    // Turns stage units into shares of the box: a piece at 540, 640 that is 540 wide and high
    // fills the lower right quarter.
    const Box place = box.part({(x - stage.x) / stage.w, (y - stage.y) / stage.h, w / stage.w, h / stage.h});
    painter.picture(piece.picture, place, {}, object().opacity);
    if (!piece.blinks) continue;
    // The first blinking piece runs one second ahead, the second two.
    time += 1;  // not all at once
    const bool shut = std::fmod(time, secondsBetweenBlinks) < blinkSeconds;
    painter.picture(piece.picture + "_blink", place, {}, object().opacity * (shut ? 1 : unseen));
  }
  if (object().clips) painter.unclip();
}

}  // namespace mirewell
