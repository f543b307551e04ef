// A fight on the screen must leave most of a sixtieth of a second free, also where no graphics card helps.
#include <benchmark/benchmark.h>

#include "display/surface.h"
#include "game_test.h"
#include "records/character_data.h"
#include "records/dungeon_attack_data.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

// A fight on its screen, drawn into memory.
class Battle {
 public:
  explicit Battle(const std::function<void(World&, Player&)>& enter) {
    setLogEcho(false);
    game_.open();
    game_.world().advance(0.5);
    passAllTutorials();
    game_.world().openScene("MainScene");
    Player player(game_.world());
    enter(game_.world(), player);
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
  Battle battle([&](World& world, Player& player) {
    saved<OthersData>().gameSpeed = static_cast<int>(state.range(0));
    player.tap("LetsGoToDungeon");
    player.slide("floorSelect_Slider", 50);
    world.advance(0.5);
    player.tap("Run_Entry_The_Dungeon");
  });
  for (auto _ : state) battle.step();
}
BENCHMARK(DrawnBattleStep)->Arg(1)->Arg(5)->Arg(20)->Unit(benchmark::kMillisecond);

// With every character, for 25 of the battle's 30 seconds.
void DrawnTotalWarStep(benchmark::State& state) {
  Battle battle([](World& world, Player& player) {
    for (CharacterModel& one : saved<CharacterData>().CharacterDatas) one.is_Character_Get = true;
    saved<DungeonAttackData>().highest_Reached_Floor = 50;
    saved<TotalWarData>().remainAttackCount = 1;
    player.tap("Open_TotalWarScreen");
    world.advance(0.5);
    player.tap("Button_AttackStart");
  });
  for (auto _ : state) battle.step();
}
BENCHMARK(DrawnTotalWarStep)->Iterations(25 * stepsPerSecond)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace mirewell
