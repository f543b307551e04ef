#include "dungeon/run/floor_skip.h"

#include <algorithm>

#include "dungeon/run/acts.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {
namespace {

constexpr int monstersPerFloor = 3;
constexpr int rareSpecial = 99;
constexpr int floorsPerDropStep = 5, floorsPerRareStep = 20;
constexpr float rareGoldFactor = 1000;

void pay(Stage& stage, const SpecialFound& found) {
  if (found.amount == 0) return;
  stage.totals.special += found.amount;
  stage.events.emplace_back(found);
}

void skipBoss(Stage& stage, const BossRow& boss, Earned& earned) {
  const RunArtifacts& artifacts = stage.setup.artifacts;
  ++earned.bosses;
  earned.exp += more(boss.loot.exp, artifacts.Osiris);
  stage.totals.gold += more(boss.loot.gold, artifacts.GoldenPowder);
  stage.totals.stone += more(boss.loot.stone, artifacts.Solomon);
  pay(stage, bossSpecial(boss.floor, boss.loot.special + artifacts.Areion, artifacts, stage.random));
}

// The ninety-nine floors between two bosses.
void skipMonsters(Stage& stage, const Band& band, Earned& earned) {
  const RunArtifacts& artifacts = stage.setup.artifacts;
  const int64_t firstGold = more(band.gold, artifacts.Gorgon);
  int64_t gold = firstGold, exp = more(band.exp, artifacts.Osiris);
  int64_t rareGold = firstGold;
  for (int i = 1; i < 100; ++i) {
    const int floor = band.floor - 1 + i;
    if (i % floorsPerDropStep == 0) {
      gold = band.goldGrowth.after<float>(gold);
      exp = band.expGrowth.after<float>(exp);
    }
    if (i % floorsPerRareStep == 0) rareGold = band.goldGrowth.after<float>(rareGold);
    stage.totals.gold += monstersPerFloor * gold;
    earned.exp += monstersPerFloor * exp;
    earned.monsters += monstersPerFloor;
    for (int monster = 0; monster < monstersPerFloor; ++monster) {
      pay(stage, monsterSpecial(floor, artifacts, stage.random));
    }
    if (stage.random.between(0, stage.setup.rules->rareStageOdds - 1) > rareStageNumbers(artifacts)) continue;
    const int64_t each = rareGold * static_cast<int64_t>((artifacts.Andvaranaut + 1) * rareGoldFactor);
    stage.totals.special += rareSpecial;
    stage.totals.gold += monstersPerFloor * each;
    stage.events.emplace_back(RareStageFound{floor, rareSpecial, each});
  }
}

}  // namespace

int startFloor(int skipFrom) { return skipFrom < 100 ? 1 : std::min(skipFrom, lastDungeonFloor) / 100 * 100; }

void skipFloors(Stage& stage) {
  if (stage.floor == 1) return;
  const EnemyTable& enemies = stage.setup.rules->enemies;
  Earned earned;
  for (int hundred = 0; hundred < stage.floor; hundred += 100) {
    if (const BossRow* boss = enemies.boss(hundred)) skipBoss(stage, *boss, earned);
    skipMonsters(stage, enemies.band(hundred + 1), earned);
  }
  stage.totals.exp += earned.exp;
  stage.events.emplace_back(earned);
}

}  // namespace mirewell
