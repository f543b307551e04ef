// A run and the player's records: what a run takes from them, and what it leaves there.
#pragma once

#include <string>

#include "dungeon/run/dungeon_entry.h"
#include "dungeon/run/dungeon_run.h"

namespace mirewell {

// The dungeon that the home screen offers, and with it all the dungeon's screens.
const DungeonRules& offeredDungeon();
// What the player has set for a dungeon, and who goes there.
DungeonChoice choiceFor(const DungeonRules& rules);
std::span<const PartyFrame> partyFor(const DungeonRules& rules);
size_t openFramesFor(const DungeonRules& rules);

// The next run as the player has set it: the party, the goal, the skip, the limitation, the artifacts and the speed.
RunSetup beginRun(const DungeonRules& rules = mainDungeon());
// Takes the characters as they are now, after one of them was made stronger in the middle of the run.
void refreshParty(DungeonRun& run);

// Pays at once what is the player's however the run ends. To be called with every event.
void credit(const RunEvent& event);

// What a finished run changed, for the result to show.
struct RunResult {
  bool cleared = false;
  int goal = 0, floor = 0;     // where it was to end, and where it ended
  RunTotals totals;            // a wipe-out loses all but the experience
  RunTotals lost;              // in that way
  bool limitation = false;     // it was cleared with one
  int difficulty = 0;          // how hard that was
  bool newDifficulty = false;  // harder than ever before
  bool asksForReview = false;  // a new hundred was reached
  bool startsStory = false;    // of floor 1,000
};
// Pays the rest, raises the highest floor, and ends the auto mode where it must. Once a run.
RunResult creditResult(const DungeonRun& run);

// The one switch of the offered dungeon's auto mode. Every mark on the screens follows the record.
void setAutoMode(bool on);

// The wait until the auto mode starts the next run. Bar, text and start follow the one count.
class AutoModeCountdown {
 public:
  void start() { steps_ = 0; }
  // A sixtieth of a second of real time; true once, when the next run is to start.
  bool advance() { return ++steps_ == wholeWait; }
  float bar() const;         // from 1 to 0
  std::string text() const;  // "0:05" to "0:00"

 private:
  static constexpr int wholeWait = 5 * 60;
  int steps_ = wholeWait;
};

}  // namespace mirewell
