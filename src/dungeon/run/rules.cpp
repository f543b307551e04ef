/*
 * Holds the two sets of values that a run in the main or the rear dungeon goes by, and names the
 * picture of a floor. The rest of the run takes one of these sets by reference or pointer and
 * reads reach, odds, gold and texts from it, so that the same code serves both dungeons. Each set
 * is built at the first call of its function and stays constant from then on.
 */
#include "dungeon/run/rules.h"

#include <algorithm>

#include "core/tables.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {

const DungeonRules& mainDungeon() {
  // Static, because RunSetup keeps a pointer to these rules. Six reaches are given, so the rest of
  // each array stays at 0.
  static const DungeonRules rules{.lastFloor = lastDungeonFloor,
                                  .scenery = "floor",
                                  .shootersReach = {1.6f, 2.0f, 2.4f, 2.8f, 3.2f, 3.6f},
                                  .flyersReach = {1.5f, 1.9f, 2.3f, 2.7f, 3.1f, 3.4f},
                                  .wayBetweenFrames = 0.2f,
                                  .flyersHeight = 0.46f,
                                  .rareStageOdds = 4'000'000,
                                  .specialDrop = Currency::RainbowCrystal,
                                  .specialOdds = {.monster = 100,
                                                  .skippedMonster = 100,
                                                  .monsterNumbers = 499'999,
                                                  .boss = 100,
                                                  .bossNumbers = 20'999,
                                                  .artifactsHelp = true},
                                  .rareLine = "レアステージを発見した！ {0}\n",
                                  .skippedRareLine = "レアステージを発見した\n        {0} ゴールドを{1}手に入れた\n",
                                  .firstReviewFloor = 200,
                                  .enemies = masterTable([] { return readEnemies("dungeon/main_dungeon.json"); })};
  return rules;
}

const DungeonRules& rearDungeon() {
  // A field left out keeps its default from the struct. For bosses that is 1 winning number out of
  // 1, so their draw for the special drop is won each time, and no artifact changes the odds.
  static const DungeonRules rules{
      .rear = true,
      .lastFloor = lastRearFloor,
      .scenery = "rearFloor",
      .shootersReach = {1.0f, 1.25f, 1.5f, 1.75f, 2.0f, 2.25f, 2.5f, 2.75f, 2.95f, 3.15f, 3.35f, 3.55f},
      .flyersReach = {1.4f, 1.8f, 2.2f, 2.6f, 3.0f, 3.4f, 3.5f, 3.6f, 3.7f, 3.8f, 3.9f, 4.0f},
      .secondsBetweenEntries = 0.15f,
      .flyersHeight = 0.4f,
      .rareStageOdds = 5'000'000,
      .specialDrop = Currency::BlueSpriteStone,
      .specialOdds = {.monster = 150, .skippedMonster = 300, .monsterNumbers = 9'999},
      .monsterGold = withShare,
      .skip = {.firstHundredRaisesSum = true, .rareGold = 250},
      .rareLine = "レアステージを発見した！！ {0}\n",
      .skippedRareLine = "レアステージを発見した！ {0}！\n ゴールドを{1}手に入れた\n",
      .firstReviewFloor = 100,
      .newHundredLine = "[ACTION][Dungeon] 裏ダンジョンの{0}層を初めてクリアしました",
      .savesSpeedAtOnce = true,
      .enemies = masterTable([] { return readEnemies("dungeon/rear_dungeon.json"); })};
  return rules;
}

// Rounds up to the hundred: 200 stays 200 and gives "floor_200", while 207 belongs to 300.
std::string floorPicture(const DungeonRules& rules, int floor) {
  // Above the first floor and below the last one, the nearest hundred goes on.
  const int hundred = std::clamp((floor + 99) / 100 * 100, 100, rules.lastFloor);
  const std::string name = rules.scenery + "_" + std::to_string(hundred);
  if (floor == hundred) return name;
  // For floor 207 this is (7 + 5) % 6 + 1 = 1, so "floor_300_1" comes round again after six
  // floors. Adding 5 instead of taking 1 away keeps the remainder from going below 0.
  return name + "_" + std::to_string((floor % 100 + picturesOfAHundred - 1) % picturesOfAHundred + 1);
}

}  // namespace mirewell
