// How strong a party must be for each hundred floors of the main dungeon, and for their boss.
#include <cmath>

#include "characters/figure_values.h"
#include "characters/growth.h"
#include "characters/skills.h"
#include "dungeon/run/run_records.h"
#include "tables.h"

namespace mirewell {
namespace {

// Six of the best at level 100 with so many times their strength, as limit breaks, equipment and artifacts give it.
RunSetup partyOf(float times, int floor) {
  const std::array best{"ドヴリン", "セリーネ", "ツバキ", "ランファ", "シトリー", "セスラ"};
  RunSetup setup;
  for (size_t i = 0; i < best.size(); ++i) {
    CharacterModel c = newCharacter(*characterRow(best[i]));
    for (Stat& stat : c.stats) stat.level = 100;
    regrow(c);
    for (const StatKind kind : {StatKind::MaxHp, StatKind::Attack, StatKind::Defence}) c.stat(kind).value *= times;
    c.limit_Break_Buff = 1;
    c.main_Skill_Level = c.sub_Skill_Level = 10 + floor / 100;
    refreshSkillValues(c);
    setup.party[i] = figureValues(c, belongings(), {});
    setup.party[i]->criticalDamage = std::clamp(times, 1.0f, 3.0f);
  }
  return setup;
}

// The least strength with which most of a few runs succeed.
float strengthFor(const DungeonRules& rules, int from, int goal, int speed) {
  constexpr int tries = 5, halvings = 12;
  float low = 0.02f, high = 50;
  for (int i = 0; i < halvings; ++i) {
    const float middle = std::sqrt(low * high);
    RunSetup setup = partyOf(middle, goal);
    setup.rules = &rules;
    setup.skipFrom = from;
    setup.goal = goal;
    setup.speed = speed;
    int cleared = 0;
    for (uint64_t seed = 1; seed <= tries; ++seed) {
      DungeonRun run(setup, Random(seed));
      while (!run.ended()) run.advance();
      cleared += run.cleared();
    }
    (cleared * 2 > tries ? high : low) = middle;
  }
  return high;
}

}  // namespace

Table strengthTable() {
  const NewGame game;
  DungeonRules harmless = mainDungeon();
  for (BossRow& boss : harmless.enemies.bosses) {
    boss.strengths = {.maxHp = 1};
    boss.moves.clear();
    boss.healPerSecond = 0;
  }
  Table table({"Floors", "The way there", "The boss", "The boss at speed 20"});
  for (int floor = 100; floor <= lastDungeonFloor; floor += 100) {
    table.add({decimals(floor - 99) + " to " + decimals(floor),
               decimals(strengthFor(harmless, floor - 100, floor - 1, 5), 2),
               decimals(strengthFor(mainDungeon(), floor, floor, 5), 2),
               decimals(strengthFor(mainDungeon(), floor, floor, highestSpeed), 2)});
  }
  return table;
}

}  // namespace mirewell
