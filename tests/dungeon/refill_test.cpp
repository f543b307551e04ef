// Whoever refills stamina with crystals must not get them back in the dungeons.
#include "players/refill.h"

#include "economy/stamina.h"
#include "game_test.h"
#include "players/artifacts.h"

namespace mirewell {
namespace {

class Refill : public GameTest {};

TEST_F(Refill, ReturnsLessThanHalfOfItsPriceWithEveryArtifact) {
  start();
  constexpr int mostStamina = 610;  // on floor 1,000, with everybody there and all skills at 10
  winEveryArtifact();
  for (const DungeonRules* rules : {&mainDungeon(), &rearDungeon()}) {
    for (int goal = 100; goal <= rules->lastFloor; goal += 100) {
      const Crystals back = crystalsFor(mostStamina, *rules, goal);
      EXPECT_LT(back.found, refillOnce.price / 2) << rules->scenery << " " << goal;
      EXPECT_LT(back.found + back.rare, refillOnce.price * 2 / 3) << rules->scenery << " " << goal;
    }
  }
}

}  // namespace
}  // namespace mirewell
