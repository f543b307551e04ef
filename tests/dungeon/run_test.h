// Fights on a stage that a test has set: whom the party meets, how strong it is, and how fast time goes.
#pragma once

#include "dungeon/run/dungeon_run.h"
#include "game_test.h"

namespace mirewell {

class RunTest : public GameTest {
 protected:
  RunTest() { start(); }  // the master tables belong to a running game

  static FigureValues values(const std::string& key, int strength, const std::array<int, 4>& skills = {}) {
    const auto row = std::ranges::find(characterTable(), key, &CharacterRow::key);
    const FigureValues::Grown same{strength, strength};
    return {.number = row->number, .maxHp = same, .attack = same, .defence = same, .interval = 2, .skills = skills};
  }
  // In the first boss's place stands one that nobody tunes, and lets everything happen to it.
  static DungeonRules dummyRules() {
    BossRow dummy;
    dummy.floor = 100;
    dummy.strengths.maxHp = 1'000'000'000'000;
    dummy.loop = {.firstWait = 3, .interval = 0.65f, .fastInterval = 0.325f, .deadlyEvery = 450, .draw = "front"};
    DungeonRules rules = mainDungeon();
    rules.enemies.bosses = {dummy};
    return rules;
  }
  template <class Event>
  static std::vector<Event> all(const std::vector<RunEvent>& events) {
    std::vector<Event> found;
    for (const RunEvent& event : events) {
      if (const auto* one = std::get_if<Event>(&event)) found.push_back(*one);
    }
    return found;
  }
  // Everything that happens until the run ends or the seconds of game time have passed.
  static std::vector<RunEvent> play(DungeonRun& run, double seconds = 1e9) {
    std::vector<RunEvent> events;
    const Ticks end = run.stage().now + static_cast<Ticks>(seconds * ticksPerSecond);
    while (!run.ended() && run.stage().now < end) std::ranges::copy(run.advance(), std::back_inserter(events));
    return events;
  }
};

}  // namespace mirewell
