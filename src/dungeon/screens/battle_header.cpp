/*
 * Writes a stage's floor, goal and totals into the header.
 */
#include "dungeon/screens/battle_header.h"

#include <algorithm>

#include "core/number_text.h"

namespace mirewell {

void BattleHeader::show(const Stage& stage) {
  const int goal = stage.setup.goal, floor = std::min(stage.floor, goal);
  Floor_Number_TMP->set(std::to_string(floor));
  theGoalFloor_Battle_TMP->set(std::to_string(goal));
  // The floor counts here without the cap: floor 26 of 100 gives 0.25, and one past the goal fills
  // the gauge.
  way->set(static_cast<double>(stage.floor - 1) / goal);
  const RunTotals& totals = stage.totals;
  exp->set(numberText(totals.exp));
  gold->set(numberText(totals.gold));
  stone->set(numberText(totals.stone));
  specialIcon->set(pictureOf(stage.setup.rules->specialDrop));
  special->set(numberText(totals.special));
}

}  // namespace mirewell
