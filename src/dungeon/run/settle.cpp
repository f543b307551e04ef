// Who falls, and what is left of them.
#include "dungeon/bosses/boss_acts.h"
#include "dungeon/run/acts.h"

namespace mirewell {
namespace {

constexpr float secondsToVanish = 1;
constexpr int rareStages = 100;
constexpr int specialWithLoki = 4, rareSpecial = 33;

// How many of the drawn numbers win, with an artifact's share more.
int raised(int winningNumbers, float share) {
  // Cuts off the fraction: 100 numbers with a share of 0.5 become 150, but 1 number with the same
  // share stays 1.
  return static_cast<int>((share + 1) * static_cast<float>(winningNumbers));
}

// Where artifacts do not help, the draws get a set of zeros and need no case of their own. It is
// static so that the returned reference stays valid.
const RunArtifacts& luckOf(const Stage& stage) {
  static const RunArtifacts none;
  return stage.setup.rules->specialOdds.artifactsHelp ? stage.setup.artifacts : none;
}

void fall(Stage& stage, Enemy& enemy) {
  // Marks the enemy so that settle does not fell it, and pay for it, again in the steps before it
  // vanishes.
  enemy.dying = true;
  enemy.goneAt = stage.now + ticks(secondsToVanish);
  // Worked out from the address, so the enemy must be the element of stage.enemies itself, not a
  // copy.
  const auto place = static_cast<int>(&enemy - stage.enemies.data());
  const Loot& loot = enemy.loot;
  stage.events.emplace_back(EnemyFell{place, enemy.row, loot.gold, loot.stone});
  stage.events.emplace_back(Earned{loot.exp, enemy.boss ? 0 : 1, enemy.boss ? 1 : 0});
  // Earned has already told of this experience for payment; the total is kept for the result.
  stage.totals.exp += loot.exp;
  stage.totals.gold += loot.gold;
  stage.totals.stone += loot.stone;

  pay(stage, enemy.boss ? bossSpecial(stage, *enemy.boss)
                        : monsterSpecial(stage, stage.floor, stage.setup.rules->specialOdds.monster));
  if (enemy.rare) {
    stage.totals.special += rareSpecial;
    stage.events.emplace_back(RareStageFound{stage.floor, rareSpecial, 0});
  }
  if (enemy.boss) releaseParty(stage);
}

void fall(Stage& stage, PartyFigure& figure) {
  // A figure that rises never counts as fallen, so the reach of the party is left alone.
  if (figure.rise()) {
    stage.events.emplace_back(FigureRose{figure.frame});
    return;
  }
  figure.fallen = true;
  stage.events.emplace_back(FigureFell{figure.frame});
  setReach(stage);
}

}  // namespace

int rareStageNumbers(const RunArtifacts& artifacts) { return raised(rareStages, artifacts.YogSothoth); }

SpecialFound monsterSpecial(Stage& stage, int floor, int winningNumbers) {
  const RunArtifacts& luck = luckOf(stage);
  // In the main dungeon a drawn number up to 100 out of 499,999 wins. A Carbunclo share of 0.5
  // makes that 150.
  const int drawn = stage.random.between(1, stage.setup.rules->specialOdds.monsterNumbers);
  if (drawn > raised(winningNumbers, luck.Carbunclo)) return {};
  const bool Loki = succeeds(static_cast<int>(luck.Loki * 100), stage.random);
  return {floor, Loki ? specialWithLoki : 1, Loki};
}

SpecialFound bossSpecial(Stage& stage, const BossRow& boss) {
  const SpecialOdds& odds = stage.setup.rules->specialOdds;
  const RunArtifacts& luck = luckOf(stage);
  if (stage.random.between(1, odds.bossNumbers) > raised(odds.boss, luck.Norn)) return {};
  return {boss.floor, boss.loot.special + luck.Areion, false};
}

// An amount of 0 is how a lost draw comes back; it adds nothing and tells nobody.
void pay(Stage& stage, const SpecialFound& found) {
  if (found.amount == 0) return;
  stage.totals.special += found.amount;
  stage.events.emplace_back(found);
}

void settle(Stage& stage) {
  for (Enemy& enemy : stage.enemies) {
    if (!enemy.dying && !enemy.alive()) fall(stage, enemy);
  }
  for (PartyFigure& figure : stage.party) {
    // Comes before the check for life, so that a figure whose time is up falls in this same step.
    if (stage.now >= figure.fallsAt) figure.hp = 0;
    if (!figure.fallen && !figure.alive()) fall(stage, figure);
  }
}

}  // namespace mirewell
