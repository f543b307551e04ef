// What fights must stay: far faster than they are watched, so that whole runs can be tried out without a screen.
#include <benchmark/benchmark.h>

#include "dungeon/run/dungeon_run.h"
#include "engine/log.h"
#include "game_test.h"

namespace mirewell {
namespace {

// The members are built in the order written here, so the folder exists before the game that saves
// into it, and the tables are there when the constructor looks up the party.
struct Dungeon {
  ScratchFolder folder;
  Game game{{.saveFolder = folder.path(), .seed = 1, .clock = 0}, Game::Mode::Driven};  // for the master tables
  RunSetup setup;

  // The strength serves as health, attack and defence alike, in both parts of the grown value. A
  // party larger than frontFrames fights in the rear dungeon instead of the main one. There are
  // twelve names, so figures may be twelve at most.
  explicit Dungeon(int strength, size_t figures = frontFrames) {
    setLogEcho(false);
    const char* party[] = {"Dovrin", "Schnee", "Tsubaki", "Momo",  "Noel", "Kanure",
                           "Roro",   "Bell",   "Hina",    "Oriel", "Aira", "Nina"};
    setup.rules = figures > frontFrames ? &rearDungeon() : &mainDungeon();
    setup.openFrames = static_cast<int>(figures);
    for (size_t i = 0; i < figures; ++i) {
      // The row is used without a check, so each name above has to be a key of the character
      // table.
      const auto row = std::ranges::find(characterTable(), party[i], &CharacterRow::key);
      const FigureValues::Grown same{strength, strength};
      setup.party[i] = {.number = row->number,
                        .maxHp = same,
                        .attack = same,
                        .defence = same,
                        .criticalRatio = 30,
                        .interval = row->speed,
                        .skills = {20, 3, 3, 20}};
    }
  }
};

void FightSteps(benchmark::State& state) {
  const auto figures = static_cast<size_t>(state.range(1));
  Dungeon dungeon(figures > frontFrames ? 30'000 : 3000, figures);
  dungeon.setup.goal = dungeon.setup.skipFrom = static_cast<int>(state.range(0));
  int64_t steps = 0;
  for (auto _ : state) {
    // The same seed in each round makes every round the same fight, so that only the machine's
    // speed varies.
    DungeonRun run(dungeon.setup, Random(1));
    while (!run.ended() && run.stage().step < 10'000) run.advance();
    steps += run.stage().step;
  }
  // The steps of all rounds are divided by the measured time, which gives steps per second.
  state.counters["steps"] = benchmark::Counter(static_cast<double>(steps), benchmark::Counter::kIsRate);
}
BENCHMARK(FightSteps)
    ->ArgNames({"boss", "figures"})
    ->Args({500, 6})
    ->Args({900, 6})
    ->Args({500, 12})
    ->Unit(benchmark::kMillisecond);

void ThousandFloorsAtSpeed20(benchmark::State& state) {
  Dungeon dungeon(10'000'000);
  dungeon.setup.goal = 1000;
  dungeon.setup.speed = 20;
  for (auto _ : state) {
    DungeonRun run(dungeon.setup, Random(1));
    while (!run.ended()) run.advance();
    // A party that falls has climbed fewer floors, so its time would say nothing about a thousand.
    if (!run.cleared()) state.SkipWithError("the party fell");
  }
}
BENCHMARK(ThousandFloorsAtSpeed20)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace mirewell
