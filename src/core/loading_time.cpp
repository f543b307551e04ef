/*
 * Takes stopwatch readings at a few moments and turns pairs of them into one log line of key=value
 * words. MarkTitleToHomeStart begins a measurement, OnSceneLoaded adds the reading in its middle,
 * and the report follows one step later; the server connection has just a start and an end. The
 * readings wait in the shared `marks`, which has no lock. Reporting takes them out, so a second
 * report without a new start writes nothing.
 */
#include "core/loading_time.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <optional>

#include "engine/log.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr const char* mainScene = "MainScene";

struct Marks {  // in seconds of the stopwatch; gone once they are reported
  std::optional<double> titleToHomeStart, sceneLoaded, serverConnectStart;
};
Marks marks;

double now() { return World::current().clock.stopwatch(); }

// Rounded to whole milliseconds: from 1.25 to 1.5 gives "250". A missing reading leaves -1, so the
// key stays in the line.
std::string milliseconds(std::optional<double> from, std::optional<double> to) {
  return from && to ? std::to_string(std::lrint((*to - *from) * 1000)) : "-1";
}

// Keeps the line a list of key=value words.
std::string Sanitize(std::string text) {
  std::ranges::replace_if(
      text, [](char letter) { return letter == ' ' || letter == '='; }, '_');
  return text.empty() ? "unknown" : text;
}

std::string deviceWords() {
  const DeviceTexts device = World::current().phone->texts();
  char battery[16];
  std::snprintf(battery, sizeof battery, "%.2f", device.battery);
  return fill(" api={0} mem={1} batt={2} battStat={3} v={4} dev={5} os={6}",
              {device.graphics, std::to_string(device.memoryMegabytes), battery, device.batteryState, device.version,
               Sanitize(device.model), Sanitize(device.system)});
}

void report(const std::string& times, const char* failure) {
  try {
    logInfo(times + deviceWords());
  } catch (const std::exception& error) {
    logError("[LoadingTimeReporter] " + std::string(failure) + error.what());
  }
}

// Started at 10.0, loaded at 12.5 and reported at 12.6, the line says ms=2600 loadMs=2500
// initMs=100.
void ReportTitleToHomeComplete() {
  const auto start = std::exchange(marks.titleToHomeStart, {});
  const auto loaded = std::exchange(marks.sceneLoaded, {});
  if (!start) return;
  report("[ACTION][Loading] TitleToHome ms=" + milliseconds(start, now()) + " loadMs=" + milliseconds(start, loaded) +
             " initMs=" + milliseconds(loaded, now()),
         "計測ログ送信失敗: ");
}

Task<> WaitForFirstRenderAndReport() {
  co_await nextStep();
  ReportTitleToHomeComplete();
}

// A load of the main scene without a new start mark is not measured.
void OnSceneLoaded(const std::string& scene) {
  if (!marks.titleToHomeStart || scene != mainScene) return;
  marks.sceneLoaded = now();
  World::current().tasks.launch(WaitForFirstRenderAndReport(), [](const std::string& failure) {
    logError("[LoadingTimeReporter] 計測タスクで例外: " + failure);
  });
}

}  // namespace

void LoadingTimeReporter::RegisterSceneLoadedHook(World& world) {
  marks = {};
  world.onSceneLoaded = OnSceneLoaded;
}

void LoadingTimeReporter::MarkTitleToHomeStart() {
  marks.titleToHomeStart = now();
  // A reading left by an unfinished measurement must not be paired with the new start.
  marks.sceneLoaded.reset();
}

void LoadingTimeReporter::MarkServerConnectStart() { marks.serverConnectStart = now(); }

void LoadingTimeReporter::ReportServerConnectComplete() {
  const auto start = std::exchange(marks.serverConnectStart, {});
  if (!start) return;
  report("[ACTION][Connection] GS2Init connectMs=" + milliseconds(start, now()), "サーバー接続計測ログ送信失敗: ");
}

}  // namespace mirewell
