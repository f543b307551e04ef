// A fight on the screen must leave most of a sixtieth of a second free, also where no graphics card helps, and a window
// as large as a big display must still move.
#include <benchmark/benchmark.h>

#include "display/surface.h"
#include "expedition/battle/lane_battle_screen.h"
#include "expedition/battle/lane_test.h"
#include "game_test.h"
#include "records/character_data.h"
#include "records/dungeon_attack_data.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

// A fight on its screen, drawn into memory.
class Battle {
 public:
  explicit Battle(const std::function<void(World&, Player&)>& enter, int64_t width = 540) {
    setLogEcho(false);
    game_.open();
    game_.world().advance(0.5);
    passAllTutorials();
    game_.world().openScene("MainScene");
    Player player(game_.world());
    enter(game_.world(), player);
    surface_ = newSurface(static_cast<int>(width), static_cast<int>(width) * 16 / 9);
    renderer_.reset(SDL_CreateSoftwareRenderer(surface_.get()));
    screen_.emplace(renderer_.get(), *game_.artwork().fonts, game_.artwork().pictures);
    screen_->fit(surface_->w, surface_->h);
    for (int i = 0; i < 120; ++i) step();  // every picture has been drawn once
  }
  void step() {
    game_.world().step();
    screen_->begin();
    game_.world().draw(*screen_);
    screen_->end();
  }

 private:
  ScratchFolder folder_;
  Game game_{{.saveFolder = folder_.path(), .seed = 1, .clock = 0}, Game::Mode::Driven};
  Surface surface_;
  Renderer renderer_;
  std::optional<Screen> screen_;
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

void DrawnHomeStep(benchmark::State& state) {
  Battle home([](World&, Player&) {}, state.range(0));
  for (auto _ : state) home.step();
}
BENCHMARK(DrawnHomeStep)->ArgName("width")->Arg(540)->Arg(1440)->Arg(2160)->Unit(benchmark::kMillisecond);

// The first 20 seconds of a lane battle at twice the speed, with somebody in each lane.
void DrawnLaneBattleStep(benchmark::State& state) {
  Battle battle(
      [](World& world, Player&) {
        while (Object* window = world.findTagged("window")) window->hide();  // under one the battle rests
        world.find("HomeCanvas")->hide();
        auto& screen = *world.find("td_Parent")->get<LaneBattleScreen>();
        launch([](LaneBattleScreen& on) -> Task<> {
          co_await on.fight(usualLaneSetup(difficulties().front()), [](const LaneOutcome&) {});
        }(screen));
        world.advance(0.5);
        screen.Button_SpeedUP();
        world.advance(10);
        for (int card = 0; card < 3; ++card) playAMove(*screen.battle());
      },
      state.range(0));
  for (auto _ : state) battle.step();
}
BENCHMARK(DrawnLaneBattleStep)
    ->ArgName("width")
    ->Arg(540)
    ->Arg(1440)
    ->Arg(2160)
    ->Iterations(5 * stepsPerSecond)
    ->Unit(benchmark::kMillisecond);

// With every character, for 25 of the battle's 30 seconds.
void DrawnTotalWarStep(benchmark::State& state) {
  Battle battle(
      [](World& world, Player& player) {
        for (CharacterModel& one : saved<CharacterData>().CharacterDatas) one.is_Character_Get = true;
        saved<DungeonAttackData>().highest_Reached_Floor = 50;
        saved<TotalWarData>().remainAttackCount = 1;
        player.tap("Open_TotalWarScreen");
        world.advance(0.5);
        player.tap("Button_AttackStart");
      },
      state.range(0));
  for (auto _ : state) battle.step();
}
BENCHMARK(DrawnTotalWarStep)
    ->ArgName("width")
    ->Arg(540)
    ->Arg(1440)
    ->Iterations(25 * stepsPerSecond)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace mirewell
