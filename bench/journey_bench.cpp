// The playtest's players travel every day for half a year, so a journey with all its battles must be brief.
#include <benchmark/benchmark.h>

#include "characters/growth.h"
#include "expedition/run/journey_test.h"
#include "players/sensible_traveller.h"

namespace mirewell {
namespace {

void WholeJourney(benchmark::State& state) {
  setLogEcho(false);
  const ScratchFolder folder;
  Game game({.saveFolder = folder.path(), .seed = 1, .clock = 0}, Game::Mode::Driven);
  game.open();
  game.world().advance(0.1);
  ownCharacters();
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) {
    for (Stat& stat : character.stats) stat.level = 100;
    regrow(character);
    character.limit_Break_Buff = 8;
  }
  const Difficulty& difficulty = difficulties()[static_cast<size_t>(state.range(0))];
  double days = 0;
  for (auto _ : state) days += playJourney(difficulty, game.world().random).days;
  state.counters["days"] = benchmark::Counter(days, benchmark::Counter::kAvgIterations);
}
BENCHMARK(WholeJourney)->Arg(0)->Arg(4)->Arg(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace mirewell
