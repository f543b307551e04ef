// Simulations play thousands of journeys with a dozen battles each, so a battle has to be over in milliseconds.
#include <benchmark/benchmark.h>

#include "expedition/battle/lane_test.h"

namespace mirewell {
namespace {

void WholeLaneBattle(benchmark::State& state) {
  setLogEcho(false);
  const ScratchFolder folder;
  Game game({.saveFolder = folder.path(), .seed = 1, .clock = 0}, Game::Mode::Driven);
  game.open();
  LaneSetup setup = usualLaneSetup(difficulties()[static_cast<size_t>(state.range(0))]);
  double steps = 0;
  for (auto _ : state) {
    ++setup.seed;
    steps += playOut(setup).seconds * ticksPerSecond;
  }
  state.counters["steps"] = benchmark::Counter(steps, benchmark::Counter::kIsRate);
}
BENCHMARK(WholeLaneBattle)->Arg(0)->Arg(4)->Arg(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace mirewell
