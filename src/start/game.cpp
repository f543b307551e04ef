/*
 * Puts a game together from its options and opens the title in it. The mode decides which clock,
 * phone and sounds the world is given; the rest is built alike with or without a window. The save
 * folder is claimed before anything else is made, and the artwork comes before the world because
 * the world's setting takes its fonts.
 */
#include "start/game.h"

#include <cstdlib>
#include <filesystem>
#include <random>
#include <stdexcept>

#include "core/game_logger.h"
#include "core/loading_time.h"
#include "core/tables.h"
#include "display/desktop_phone.h"
#include "display/sound_board.h"
#include "engine/files.h"
#include "records/player_data.h"
#include "start/debug.h"
#include "start/folders.h"

namespace mirewell {
namespace {

std::shared_ptr<void> claimSaves(const std::string& folder) {
  std::filesystem::create_directories(folder);
  auto claim = claimFolder(folder);
  if (!claim) throw std::runtime_error("it is already running with the saves in " + folder);
  return claim;
}

// The option is applied first, so a driven game's clock is rebuilt from the chosen moment, and
// without the option from what a new clock shows.
Clock clockFor(const Options& options, Game::Mode mode) {
  Clock clock;
  if (options.clock) clock.set(*options.clock);
  return mode == Game::Mode::Window ? clock : Clock(clock.now());
}

// Game::phone() casts the world's phone to LocalPhone unchecked, so whatever is made here must be
// one.
std::unique_ptr<Phone> phoneFor(const Options& options, Game::Mode mode) {
  if (mode == Game::Mode::Window) return std::make_unique<DesktopPhone>(options.saveFolder);
  return std::make_unique<LocalPhone>(options.saveFolder);
}

std::unique_ptr<Sounds> soundsFor(Game::Mode mode) {
  if (mode == Game::Mode::Window) return std::make_unique<SoundBoard>(gameFolder(), soundFolder());
  return std::make_unique<Silence>(gameFolder());
}

}  // namespace

// Members are built in the order of their declaration and destroyed in reverse, so the claim on
// the saves outlasts the world.
Game::Game(const Options& options, Mode mode)
    : claim_(claimSaves(options.saveFolder)),
      artwork_(gameFolder()),
      world_(std::make_unique<World>(Setting{.dataFolder = gameFolder(),
                                             .saveFolder = options.saveFolder,
                                             .clock = clockFor(options, mode),
                                             .seed = options.seed.value_or(std::random_device()()),
                                             .phone = phoneFor(options, mode),
                                             .sounds = soundsFor(mode),
                                             .fonts = artwork_.fonts})) {
  readAllTables();
  world_->root().add<AnalyticsServiceManager>();
  LoadingTimeReporter::RegisterSceneLoadedHook(*world_);
  DebugTest::offered = options.debug;
}

void Game::open() {
  PlayerDataManager::Instance();  // loads the save
  world_->openScene("TitleScene");
}

// A variable that is set but empty counts as missing. With neither of the two the folder is
// relative to the current one: "./.local/share/mirewell".
std::string userSaveFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/mirewell";
  const char* home = std::getenv("HOME");
  return std::string(home && *home ? home : ".") + "/.local/share/mirewell";
}

}  // namespace mirewell
