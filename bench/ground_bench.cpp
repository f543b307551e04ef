// What must stay fast: the start, saving, drawing and one step of the game. Each stands beside its floor, the plain
// machine work that cannot be avoided, measured in the same run.
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <unistd.h>

#include "display/surface.h"
#include "engine/log.h"
#include "game_test.h"
#include "records/character_data.h"
#include "records/player_data.h"

namespace mirewell {
namespace {

constexpr int width = 540, height = 960;

struct RunningGame {
  ScratchFolder folder;
  Game game{{.saveFolder = folder.path(), .seed = 1, .clock = 0}, Game::Mode::Driven};
  explicit RunningGame(const std::string& scene) {
    setLogEcho(false);
    game.open();
    game.world().advance(0.5);
    passAllTutorials();
    if (scene != "TitleScene") game.world().openScene(scene);
    game.world().advance(1);
  }
};

// Draws into memory with the software renderer, like a machine without a graphics card.
struct Canvas {
  Surface surface = newSurface(width, height);
  Renderer renderer{SDL_CreateSoftwareRenderer(surface.get())};
};

void StartToDrawnTitle(benchmark::State& state) {
  ScratchFolder folder;
  setLogEcho(false);
  for (auto _ : state) {
    Game game({.saveFolder = folder.path(), .seed = 1, .clock = 0}, Game::Mode::Driven);
    game.open();
    game.world().step();
    const Canvas canvas;
    Screen screen(canvas.renderer.get(), *game.artwork().fonts, game.artwork().pictures);
    screen.fit(width, height);
    screen.begin();
    game.world().draw(screen);
    screen.forgetFrame();
    screen.end();
  }
}
BENCHMARK(StartToDrawnTitle)->Unit(benchmark::kMillisecond);

void DrawScene(benchmark::State& state, const std::string& scene) {
  RunningGame running(scene);
  const Canvas canvas;
  Screen screen(canvas.renderer.get(), *running.game.artwork().fonts, running.game.artwork().pictures);
  screen.fit(width, height);
  for (auto _ : state) {
    screen.begin();
    running.game.world().draw(screen);
    screen.forgetFrame();
    screen.end();
  }
}
BENCHMARK_CAPTURE(DrawScene, Title, "TitleScene")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawScene, Home, "MainScene")->Unit(benchmark::kMillisecond);

// One full picture and as many small ones as the home screen has letters and plates.
void DrawPlainQuads(benchmark::State& state) {
  const Canvas canvas;
  const auto quad = [&](int w, int h) {
    const Surface surface = newSurface(w, h);
    SDL_FillRect(surface.get(), nullptr, 0x80ff8040);
    Texture texture(SDL_CreateTextureFromSurface(canvas.renderer.get(), surface.get()));
    SDL_SetTextureBlendMode(texture.get(), SDL_BLENDMODE_BLEND);
    return texture;
  };
  const Texture full = quad(width, height), letter = quad(18, 20);
  for (auto _ : state) {
    SDL_RenderCopy(canvas.renderer.get(), full.get(), nullptr, nullptr);
    for (int i = 0; i < 300; ++i) {
      const SDL_Rect place{i % 25 * 20, i / 25 * 24, 18, 20};
      SDL_RenderCopy(canvas.renderer.get(), letter.get(), nullptr, &place);
    }
    SDL_RenderPresent(canvas.renderer.get());
  }
}
BENCHMARK(DrawPlainQuads)->Unit(benchmark::kMillisecond);

void HomeStep(benchmark::State& state) {
  RunningGame running("MainScene");
  for (auto _ : state) running.game.world().step();
}
BENCHMARK(HomeStep)->Unit(benchmark::kMicrosecond);

void SaveAllRecords(benchmark::State& state) {
  RunningGame running("MainScene");
  for (auto _ : state) {
    for (const auto& record : SaveRecords::current()) record->forgetFile();
    saveSoon();
    running.game.world().tasks.finishPool();
  }
}
BENCHMARK(SaveAllRecords)->Unit(benchmark::kMillisecond)->UseRealTime();

// The same bytes, each written to a file of its own and flushed.
void WriteSameBytesPlainly(benchmark::State& state) {
  RunningGame running("MainScene");
  std::vector<std::string> texts;
  for (const auto& record : SaveRecords::current()) texts.push_back(record->ExportJson());
  for (auto _ : state) {
    for (size_t i = 0; i < texts.size(); ++i) {
      const std::string path = running.folder.path() + "/plain" + std::to_string(i);
      const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
      if (write(file, texts[i].data(), texts[i].size()) < 0 || fsync(file) != 0) state.SkipWithError("cannot write");
      close(file);
    }
  }
}
BENCHMARK(WriteSameBytesPlainly)->Unit(benchmark::kMillisecond)->UseRealTime();

// What a save costs the main thread: it looks at every record.
void FindChangedRecords(benchmark::State& state) {
  RunningGame running("MainScene");
  for (auto _ : state) {
    for (const auto& record : SaveRecords::current()) benchmark::DoNotOptimize(record->changed());
  }
}
BENCHMARK(FindChangedRecords)->Unit(benchmark::kMicrosecond);

void CharacterRecordText(benchmark::State& state) {
  RunningGame running("MainScene");
  for (auto _ : state) benchmark::DoNotOptimize(record<CharacterData>().ExportJson());
}
BENCHMARK(CharacterRecordText)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace mirewell
