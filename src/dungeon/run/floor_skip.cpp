/*
 * Pays out the floors below a run's start without playing them. Going up by hundreds from floor 0,
 * it takes the boss, if there is one, then the summed drops of the monsters, then random draws for
 * special drops and rare stages. Gold and stone reach the stage's totals at once, while experience
 * and kills gather in one Earned that is settled and recorded last. The stage must already stand
 * on its starting floor.
 */
#include "dungeon/run/floor_skip.h"

#include <algorithm>

#include "dungeon/run/acts.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {
namespace {

constexpr int monstersPerFloor = 3, floorsBetweenBosses = 99;
constexpr int rareSpecial = 99;
constexpr int floorsPerDropStep = 5, floorsPerRareStep = 20;
constexpr float rareGoldFactor = 1000;

void skipBoss(Stage& stage, const BossRow& boss, Earned& earned) {
  const RunArtifacts& artifacts = stage.setup.artifacts;
  ++earned.bosses;
  earned.exp += more(boss.loot.exp, artifacts.Osiris);
  stage.totals.gold += more(boss.loot.gold, artifacts.GoldenPowder);
  stage.totals.stone += more(boss.loot.stone, artifacts.Solomon);
  pay(stage, bossSpecial(stage, boss));
}

// What all the monsters between two bosses leave, when the first ones leave so much.
int64_t sumOfDrops(int64_t drop, const Growth& growth) {
  int64_t sum = 0;
  for (int i = 1; i <= floorsBetweenBosses; ++i) {
    // Growth comes before the floor is added, so floor 5 already pays the grown drop. A drop of 10
    // that doubles gives 30 on each of floors 1 to 4 and 60 on floor 5.
    if (i % floorsPerDropStep == 0) drop = growth.after<float>(drop);
    sum += monstersPerFloor * drop;
  }
  return sum;
}

void skipMonsters(Stage& stage, const Band& band, Earned& earned) {
  const bool raisesSum = band.floor == 1 && stage.setup.rules->skip.firstHundredRaisesSum;
  const auto sum = [&](int64_t first, const Growth& growth, float share) {
    // The two orders give different results, because growth adds to the drop and cuts it to a
    // whole number at each step. The skip bonuses below are added outside, so the artifacts do not
    // raise them.
    return raisesSum ? more(sumOfDrops(first, growth), share) : sumOfDrops(more(first, share), growth);
  };
  stage.totals.gold += sum(band.gold, band.goldGrowth, stage.setup.artifacts.Gorgon) + band.skipGold;
  earned.exp += sum(band.exp, band.expGrowth, stage.setup.artifacts.Osiris) + band.skipExp;
  earned.monsters += monstersPerFloor * floorsBetweenBosses;
}

// The special drops and the rare stages of a hundred floors.
void tryLuck(Stage& stage, const Band& band) {
  const DungeonRules& rules = *stage.setup.rules;
  const RunArtifacts& artifacts = stage.setup.artifacts;
  const int above = band.floor - 1;
  int64_t rareGold = more(rules.skip.rareGold > 0 ? rules.skip.rareGold : band.gold, artifacts.Gorgon);
  for (int i = 1; i <= floorsBetweenBosses; ++i) {
    if (i % floorsPerRareStep == 0) rareGold = band.goldGrowth.after<float>(rareGold);
    for (int monster = 0; monster < monstersPerFloor; ++monster) {
      pay(stage, monsterSpecial(stage, above + i, rules.specialOdds.skippedMonster));
    }
    if (stage.random.between(0, rules.rareStageOdds - 1) > rareStageNumbers(artifacts)) continue;
    // With Andvaranaut at 1 the factor is 2000, so a rareGold of 20 gives 40,000. That is one
    // monster's gold, and the event carries it as such, while the totals get three times as much.
    const int64_t each = rareGold * static_cast<int64_t>((artifacts.Andvaranaut + 1) * rareGoldFactor);
    stage.totals.special += rareSpecial;
    stage.totals.gold += monstersPerFloor * each;
    stage.events.emplace_back(RareStageFound{above + i, rareSpecial, each});
  }
}

}  // namespace

int startFloor(int skipFrom) { return skipFrom < 100 ? 1 : std::min(skipFrom, lastDungeonFloor) / 100 * 100; }

void skipFloors(Stage& stage) {
  // Without this, the loop would run once for a start on floor 1 and pay out the whole first
  // hundred.
  if (stage.floor == 1) return;
  const EnemyTable& enemies = stage.setup.rules->enemies;
  Earned earned;
  // A start at 300 visits 0, 100 and 200, so a boss on floor 300 itself is not paid here.
  for (int hundred = 0; hundred < stage.floor; hundred += 100) {
    if (const BossRow* boss = enemies.boss(hundred)) skipBoss(stage, *boss, earned);
    const Band& band = enemies.band(hundred + 1);
    skipMonsters(stage, band, earned);
    tryLuck(stage, band);
  }
  stage.totals.exp += earned.exp;
  stage.events.emplace_back(earned);
}

}  // namespace mirewell
