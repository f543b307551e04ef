// How long the pictures of people take to draw, at the sizes that the game shows them in a window of 540 x 960.
#include <benchmark/benchmark.h>

#include "display/pictures.h"
#include "start/folders.h"

namespace mirewell {
namespace {

void DrawPerson(benchmark::State& state, const char* name, int width, int height) {
  Pictures pictures(gameFolder() + "/art");
  for (auto _ : state) benchmark::DoNotOptimize(pictures.draw(name, width, height));
}

BENCHMARK_CAPTURE(DrawPerson, standing, "stand_Kanure", 540, 702)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawPerson, face, "face_Kanure", 120, 120)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawPerson, fighting, "figure_Kanure_strike", 180, 180)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace mirewell
