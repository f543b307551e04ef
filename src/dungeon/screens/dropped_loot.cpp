/*
 * Moves loot through its two stages, lying and flying. move() only advances the times of each
 * piece, and draw() works out every position from them.
 */
#include "dungeon/screens/dropped_loot.h"

#include <cmath>

#include "engine/animation.h"

namespace mirewell {
namespace {

constexpr size_t mostPieces = 24;  // more would hide the fight
constexpr float size = 54, jump = 90, secondsToLand = 0.3f, secondsToGoal = 0.45f;

}  // namespace

void DroppedLoot::drop(const char* picture, const Spot& at, Vec goal) {
  if (loot_.size() < mostPieces) loot_.push_back({picture, at, goal});
}

void DroppedLoot::move(float seconds, const std::function<bool(const Spot&)>& visited) {
  for (Piece& piece : loot_) {
    piece.age += seconds;
    // Once a flight has begun it goes on without asking visited() again.
    if (piece.flying > 0 || (piece.age > secondsToLand && visited(piece.at))) piece.flying += seconds;
  }
  std::erase_if(loot_, [](const Piece& piece) { return piece.flying > secondsToGoal; });
}

void DroppedLoot::draw(Painter& painter, const DungeonSight& sight) const {
  for (const Piece& piece : loot_) {
    const float landed = piece.age / secondsToLand;
    // The jump is a parabola that peaks at 90 halfway, as 4 * 0.5 * 0.5 is 1; after landing the
    // piece bobs by up to 6.
    const float bob = landed < 1 ? jump * 4 * landed * (1 - landed) : 6 * std::abs(std::sin(piece.age * 6));
    const Vec lying = sight.of(piece.at.above(bob + size / 2));
    const Vec at = lying + (piece.goal - lying) * eased(Ease::In, piece.flying / secondsToGoal);
    painter.picture(piece.picture, around(at, size), {}, 1);
  }
}

}  // namespace mirewell
