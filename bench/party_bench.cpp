// The party screen with every character of the game: how long it takes to open, to draw while the list scrolls, and to
// step.
#include <benchmark/benchmark.h>

#include <optional>

#include "display/surface.h"
#include "game_test.h"
#include "records/character_data.h"

namespace mirewell {
namespace {

struct PartyWithAll {
  ScratchFolder folder;
  Game game{{.saveFolder = folder.path(), .seed = 1, .clock = 0}, Game::Mode::Driven};
  Surface surface = newSurface(540, 960);
  Renderer renderer{SDL_CreateSoftwareRenderer(surface.get())};
  Screen screen{renderer.get(), *game.artwork().fonts, game.artwork().pictures};
  Artists artists{game.artwork().folder};

  PartyWithAll() {
    setLogEcho(false);
    game.open();
    screen.fit(540, 960);
    passAllTutorials();
    world().openScene("MainScene");
    for (CharacterModel& character : saved<CharacterData>().CharacterDatas) character.is_Character_Get = true;
    world().advance(1);
    draw();
    screen.employ(artists);  // as in the game's window
  }
  World& world() { return game.world(); }
  void open() { Player(world()).tap("partyButton"); }
  void draw() {
    screen.begin();
    world().draw(screen);
    screen.forgetFrame();
    screen.end();
  }
};

// From the tap on the button to the first picture, for the first time after the start.
void OpenParty(benchmark::State& state) {
  std::optional<PartyWithAll> party;
  for (auto _ : state) {
    state.PauseTiming();
    party.reset();
    party.emplace();
    state.ResumeTiming();
    party->open();
    party->world().step();
    party->draw();
  }
}
BENCHMARK(OpenParty)->Unit(benchmark::kMillisecond);

void ScrollParty(benchmark::State& state) {
  PartyWithAll party;
  party.open();
  auto* scroll = party.world().find("character_List")->get<Scroll>();
  float way = 12;
  for (auto _ : state) {
    if (scroll->offset() <= 0) way = 12;
    scroll->scrollBy(way);
    party.world().step();
    party.draw();
    if (scroll->offset() > 600) way = -12;
  }
}
BENCHMARK(ScrollParty)->Unit(benchmark::kMillisecond);

void PartyStep(benchmark::State& state) {
  PartyWithAll party;
  party.open();
  for (auto _ : state) party.world().step();
}
BENCHMARK(PartyStep)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace mirewell
