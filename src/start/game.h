// Puts the game together: the world, the device, the pictures and the first scene.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "display/window.h"
#include "engine/local_phone.h"
#include "engine/silence.h"
#include "engine/world.h"

namespace mirewell {

struct Options {
  std::string saveFolder;
  std::optional<uint64_t> seed;
  std::optional<Moment> clock;  // where simulated time starts
  bool debug = false;           // offers the testers' panels
};

class Game {
 public:
  // With a window time is the machine's own; without one it passes only when it is told to.
  enum class Mode { Window, Driven };
  Game(const Options& options, Mode mode);

  World& world() { return *world_; }
  Artwork& artwork() { return artwork_; }
  LocalPhone& phone() { return static_cast<LocalPhone&>(*world_->phone); }
  void open();  // shows the title

 private:
  const std::shared_ptr<void> claim_;  // two games would overwrite each other's saves
  Artwork artwork_;
  std::unique_ptr<World> world_;
};

// Where saves lie unless the player names another folder.
std::string userSaveFolder();

}  // namespace mirewell
