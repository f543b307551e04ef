// A whole battle of total war with everyone in it, which must cost next to nothing beside its drawing.
#include <benchmark/benchmark.h>

#include "game_test.h"
#include "total_war/war_battle.h"

namespace mirewell {
namespace {

void TotalWarOfEveryone(benchmark::State& state) {
  setLogEcho(false);
  ScratchFolder folder;
  Game game({.saveFolder = folder.path(), .seed = 1, .clock = 0}, Game::Mode::Driven);
  game.open();
  game.world().advance(0.1);
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) character.is_Character_Get = true;
  for (auto _ : state) {
    WarBattle battle(warSetup(saved<CharacterData>(), belongings()), warSpeed(static_cast<int>(state.range(0))),
                     Random(1));
    while (!battle.over()) battle.advance();
    benchmark::DoNotOptimize(battle.total());
  }
}
BENCHMARK(TotalWarOfEveryone)->ArgName("speed")->Arg(1)->Arg(10)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace mirewell
