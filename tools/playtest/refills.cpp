// What the players would get back of the crystals that a refill of stamina costs.
#include <cmath>

#include "core/number_text.h"
#include "economy/stamina.h"
#include "players/artifacts.h"
#include "players/refill.h"
#include "tables.h"

namespace mirewell {
namespace {

// A goal of 0 means that no goal brings anything back.
struct Best {
  int goal = 0;
  Crystals back;
};

// Of the goals that the skip leads to. A dungeon without crystals has none.
Best bestGoal(const DungeonRules& rules, int highest, int stamina) {
  Best best;
  for (int goal = 100; goal <= highest; goal += 100) {
    const Crystals back = crystalsFor(stamina, rules, goal);
    // Strictly more, so of two goals that yield the same the lower one stays. Below floor 100
    // there is no goal to try.
    if (back.found > best.back.found) best = {goal, back};
  }
  return best;
}

}  // namespace

Table refillersTable(const Players& players) {
  Table table({"Day", "Floor", "With refills", "Artifacts", "With refills", "Equipment", "With refills", "Stones a day",
               "With refills"});
  // In ascending order, so the first day beyond the run ends the table.
  for (const int day : {30, 60, 90, 120, 150, 180}) {
    if (day > players.days()) break;
    Table::Row row{decimals(day)};
    for (const char* figure : {"Floor", "Artifacts", "Equipment"}) {
      // Typical before refilling, in both loops, to match the pairs of columns in the heading.
      for (const Diaries* diaries : {&players.typical, &players.refilling}) {
        row.push_back(decimals(spread(*diaries, [&](const Diary& d) { return d.on(day).figure(figure); }).median()));
      }
    }
    for (const Diaries* diaries : {&players.typical, &players.refilling}) {
      // The thirty days that end with this one: 1 to 30 for day 30, 31 to 60 for day 60. The
      // earliest row must therefore not lie before day 30.
      const auto stones = [day](const Diary& d) { return d.mean("Stone earned", day - 29, day); };
      row.push_back(numberText(std::llround(spread(*diaries, stones).median())));
    }
    table.add(row);
  }
  return table;
}

Table refillTable(const Players& players) {
  // A fresh game of its own, apart from those that the players lived. It has to stand before the
  // artifacts are won and last until all rows are done.
  const NewGame game;
  // Every row is reckoned with all artifacts, also the early days on which players own few.
  winEveryArtifact();
  Table table({"Day", "Stamina", "Price", "Best goal", "Back from the main dungeon", "Rare stages besides",
               "Back from the rear dungeon"});
  for (const int day : {3, 7, 14, 30, 60, 90, 120, 150, 180}) {
    if (day > players.days()) break;
    const auto median = [&](const char* figure) {
      // The cast cuts off a fraction, so a median floor of 250.5 counts as 250 and no floor is
      // assumed that was only half reached.
      return static_cast<int>(
          spread(players.typical, [&](const Diary& d) { return d.on(day).figure(figure); }).median());
    };
    const int stamina = median("Stamina of a refill");
    // Both dungeons are given the same stamina, that of one refill on this day, so their returns
    // can be set against the one price.
    const Best main = bestGoal(mainDungeon(), median("Floor"), stamina);
    const Best rear = bestGoal(rearDungeon(), median("Rear floor"), stamina);
    table.add({decimals(day), decimals(stamina), decimals(refillOnce.price), decimals(main.goal),
               decimals(main.back.found), decimals(main.back.rare), decimals(rear.back.found)});
  }
  return table;
}

}  // namespace mirewell
