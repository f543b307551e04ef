// How monsters and bosses strike, and how they are hit.
#include <algorithm>

#include "dungeon/bosses/boss_acts.h"
#include "dungeon/run/acts.h"

namespace mirewell {
namespace {

constexpr float reach = 4.5f;
constexpr int deadlyFactor = 10'000;

struct InReach {
  std::array<PartyFigure*, rearFrames> figures{};  // in the order of their frames
  size_t count = 0;
};

InReach findInReach(Stage& stage, const Enemy& enemy) {
  InReach found;
  for (PartyFigure& figure : stage.party) {
    if (!figure.stands() || figure.floor != stage.floor || !enemy.body.reaches(figure.body, reach)) continue;
    found.figures[found.count++] = &figure;
  }
  return found;
}

// The attack as it reaches the party: with a limitation's raise, and without what an artifact takes off.
int64_t attackOf(const Stage& stage, const Enemy& enemy, float servantShare, float shareForAll) {
  const Handicaps& handicaps = stage.setup.handicaps;
  const float raise = enemy.boss ? handicaps.bossAttack : handicaps.monsterAttack;
  int64_t attack = enemy[Strength::Attack];
  // The raise comes after the servant's share, which leaves it whole: an attack of 1000 with a
  // share of 0.5 and a raise of 100 gives 600. When neither applies, the test spares the attack
  // the rounding of a trip through float.
  if (raise != 0 || servantShare != 1) attack = static_cast<int64_t>(servantShare * static_cast<float>(attack) + raise);
  if (shareForAll != 1) attack = static_cast<int64_t>(shareForAll * static_cast<float>(attack));
  const int lessPercent = enemy.boss ? stage.setup.artifacts.Gungnir : stage.setup.artifacts.Gram;
  // The part taken off is cut to a whole number first: 10 percent of 155 is 15.5, so 15 goes and
  // 140 stays.
  return attack - static_cast<int64_t>(static_cast<float>(lessPercent) * static_cast<float>(attack) / 100);
}

void hit(Stage& stage, const Enemy& enemy, PartyFigure& figure, int64_t attack, FigureHit::Way way) {
  const Figure::Suffered suffered = figure.suffer(attack, stage.now, stage.random);
  stage.events.emplace_back(FigureHit{figure.frame, enemy.row, suffered.loss, way, suffered.barrier});
}

}  // namespace

void strikeSomeone(Stage& stage, Enemy& enemy, const EnemyStrike& how) {
  const InReach inReach = findInReach(stage, enemy);
  // With nobody in reach the strike counts neither for the boss's moves nor towards the deadly
  // one, and no number is drawn.
  if (inReach.count == 0) return;
  if (enemy.boss && !how.servant) countStrike(stage, enemy);
  PartyFigure& figure = *inReach.figures[enemy.draw->place(inReach.count, stage.random)];
  // A servant's strike advances this count too, but is never deadly itself. With deadlyEvery at 3,
  // two plain strikes lead to a deadly one, which starts the count again.
  ++enemy.strikes;
  if (how.servant) {
    hit(stage, enemy, figure, attackOf(stage, enemy, how.share, 1), FigureHit::Way::Servant);
  } else if (enemy.strikes < enemy.loop->deadlyEvery) {
    hit(stage, enemy, figure, attackOf(stage, enemy, 1, 1), FigureHit::Way::Plain);
  } else {
    enemy.strikes = 0;
    // Goes round attackOf, so neither a limitation's raise nor an artifact changes a deadly
    // strike.
    hit(stage, enemy, figure, enemy[Strength::Attack] * deadlyFactor, FigureHit::Way::Deadly);
  }
}

void strikeEveryone(Stage& stage, Enemy& boss) {
  const float slow = boss.state.slow;
  const InReach inReach = findInReach(stage, boss);
  for (size_t i = 0; i < inReach.count; ++i) {
    PartyFigure& figure = *inReach.figures[i];
    if (slow > 0) {
      figure.slowed = slow;
      // Slows multiply: a slow of 0.5 takes a stride of 1 to 0.5, and a second one takes that to
      // 0.25.
      figure.stride -= figure.stride * slow;
    }
    hit(stage, boss, figure, attackOf(stage, boss, 1, boss.boss->shareForAll), FigureHit::Way::Plain);
    if (slow > 0) stage.events.emplace_back(FigureSlowed{figure.frame, boss.row, static_cast<int>(slow * 100)});
  }
}

void actEnemies(Stage& stage) {
  for (Enemy& enemy : stage.enemies) {
    if (stage.now >= enemy.goneAt) continue;
    enemy.pass(stage.before, stage.now);
    if (enemy.boss && !enemy.dying) passTime(stage, enemy);
    if (stage.now < enemy.nextStrike) continue;
    strikeSomeone(stage, enemy);
    const bool fast = stage.setup.isQuick();
    // Counts from now even when nobody was in reach, so a strike into the void costs the full
    // interval.
    enemy.nextStrike = stage.now + ticks(fast ? enemy.loop->fastInterval : enemy.loop->interval);
  }
}

void takeHit(Stage& stage, Enemy& enemy, int frame, const Hit& hit) {
  // A hit that the shield takes costs no HP and leaves no EnemyHit.
  if (enemy.boss && shieldTakes(stage, enemy, frame)) return;
  const bool magic = hit.kind == HitKind::Magic;
  const int64_t defence = enemy[magic ? Strength::MagicDefence : Strength::Defence];
  Blow blow = mirewell::blow(hit.amount, defence);
  if (magic && enemy.state.resistance > 0) {
    const float share = 1 - enemy.state.resistance;
    // Resistance changes only this part of the blow; the rest stays as the full hit made it. At a
    // resistance of 0.25, a hit of 1000 meets the defence here as 750.
    blow.through = mirewell::blow(static_cast<int64_t>(share * static_cast<float>(hit.amount)), defence).through;
  }
  enemy.hp -= blow.loss();
  // The index is right only while enemy is an element of stage.enemies itself, so callers must not
  // pass a copy.
  const auto place = static_cast<int>(&enemy - stage.enemies.data());
  stage.events.emplace_back(EnemyHit{frame, place, enemy.row, hit.kind, blow.loss(), hit.critical});
}

}  // namespace mirewell
