#include "dungeon/run/rules.h"

namespace mirewell {

const DungeonRules& mainDungeon() {
  static const DungeonRules rules{.shootersReach = {1.6f, 2.0f, 2.4f, 2.8f, 3.2f, 3.6f},
                                  .flyersReach = {1.5f, 1.9f, 2.3f, 2.7f, 3.1f, 3.4f},
                                  .rareStageOdds = 4'000'000,
                                  .enemies = readEnemies("dungeon/main_dungeon.json")};
  return rules;
}

}  // namespace mirewell
