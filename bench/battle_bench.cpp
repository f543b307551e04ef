// A fight on the screen must leave most of a sixtieth of a second free, also where no graphics card helps.
#include <benchmark/benchmark.h>

#include "display/surface.h"
#include "game_test.h"

namespace mirewell {
namespace {

// The battle screen in the middle of a run, drawn into memory.
class Battle {
 public:
  explicit Battle(int speed) {
    setLogEcho(false);
    game_.open();
    game_.world().advance(0.5);
    passAllTutorials();
    game_.world().openScene("MainScene");
    saved<OthersData>().gameSpeed = speed;
    Player player(game_.world());
    player.tap("LetsGoToDungeon");
    player.slide("floorSelect_Slider", 50);
    game_.world().advance(0.5);
    player.tap("Run_Entry_The_Dungeon");
    screen_.fit(width, height);
    for (int i = 0; i < 120; ++i) step();  // every picture has been drawn once
  }
  void step() {
    game_.world().step();
    screen_.begin();
    game_.world().draw(screen_);
    screen_.end();
  }

 private:
  static constexpr int width = 540, height = 960;
  ScratchFolder folder_;
  Game game_{{.saveFolder = folder_.path(), .seed = 1, .clock = 0}, Game::Mode::Driven};
  Surface surface_ = newSurface(width, height);
  Renderer renderer_{SDL_CreateSoftwareRenderer(surface_.get())};
  Screen screen_{renderer_.get(), *game_.artwork().fonts, game_.artwork().pictures};
};

void DrawnBattleStep(benchmark::State& state) {
  Battle battle(static_cast<int>(state.range(0)));
  for (auto _ : state) battle.step();
}
BENCHMARK(DrawnBattleStep)->Arg(1)->Arg(5)->Arg(20)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace mirewell
