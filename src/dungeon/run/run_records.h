// A run of the main dungeon and the player's records: what a run takes from them, and what it leaves there.
#pragma once

#include "dungeon/run/dungeon_run.h"
#include "engine/task.h"

namespace mirewell {

// The next run as the player has set it: the party of the active preset, the goal, the skip, the limitation, the
// artifacts and the speed.
RunSetup nextRun();

// Pays at once what is the player's however the run ends. To be called for every event.
void credit(const RunEvent& event);

// What a finished run changed, for the result to show.
struct RunResult {
  bool cleared = false;
  int goal = 0, floor = 0;                         // where it was to end, and where it ended
  RunTotals totals;                                // without what a wipe-out lost
  bool limitation = false, newDifficulty = false;  // cleared with a limitation, and with a harder one than ever
  bool newHundred = false;                         // a good moment to ask for a review
  bool startsStory = false;                        // floor 1,000 was cleared for the first time
  bool autoMode = false;                           // the next run follows by itself
};
// Pays the rest, raises the highest floor and ends the auto mode where it must.
RunResult creditResult(const DungeonRun& run);
Task<> saveResult();  // one record after another

}  // namespace mirewell
