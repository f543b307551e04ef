/*
 * Plays 4000 runs with a fixed seed, whose events all gather in one stage, then sums the crystals
 * among them and scales the sum to the runs that the stamina pays for.
 */
#include "players/refill.h"

#include "dungeon/run/acts.h"
#include "dungeon/run/dungeon_entry.h"
#include "dungeon/run/floor_skip.h"
#include "dungeon/run/run_records.h"

namespace mirewell {

Crystals crystalsFor(int stamina, const DungeonRules& rules, int goal) {
  if (rules.specialDrop != Currency::RainbowCrystal) return {};
  constexpr int runs = 4000;
  Stage stage{.setup = beginRun(rules), .random = Random(1)};
  for (int run = 0; run < runs; ++run) {
    stage.floor = startFloor(goal);
    skipFloors(stage);
    pay(stage, bossSpecial(stage, *rules.enemies.boss(goal)));  // whom the party fells at the goal
  }
  Crystals sum;
  for (const RunEvent& event : stage.events) {
    if (const auto* found = std::get_if<SpecialFound>(&event)) sum.found += found->amount;
    if (const auto* rare = std::get_if<RareStageFound>(&event)) sum.rare += rare->special;
  }
  // Parts of a run count too: 50 stamina at a price of 20 pay for 2.5 runs.
  const double paidRuns = 1.0 * stamina / staminaPrice(choiceFor(rules), goal);
  return {sum.found * paidRuns / runs, sum.rare * paidRuns / runs};
}

}  // namespace mirewell
