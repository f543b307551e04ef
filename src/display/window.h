// The game's window, and a picture of the game without one.
#pragma once

#include <memory>
#include <string>

#include "display/fonts.h"
#include "display/frame_pace.h"
#include "display/pictures.h"
#include "display/screen.h"
#include "engine/world.h"

namespace mirewell {

// What both kinds of picture are drawn from.
struct Artwork {
  explicit Artwork(const std::string& dataFolder) : folder(dataFolder + "/art"), pictures(folder) {}
  const std::string folder;
  std::shared_ptr<FontBook> fonts = std::make_shared<FontBook>();
  Pictures pictures;
};

class Window {
 public:
  // Throws when there is no display.
  explicit Window(Artwork& artwork);
  ~Window();

  // Runs the game until the player leaves it.
  void run(World& world);

 private:
  void hear(const SDL_Event& event, World& world);
  void hear(const SDL_WindowEvent& event, World& world);
  void draw(World& world);
  void present();
  void synchronise(bool on);

  WindowHandle window_;
  Renderer renderer_;
  std::unique_ptr<Artists> artists_;
  std::unique_ptr<Screen> screen_;
  FramePace pace_{stopwatchSeconds()};
  bool software_ = false, synchronised_ = false;  // with the monitor's refreshes
  int heldBack_ = 0;                              // pictures in a row
  std::vector<std::string> expected_;             // drawn one by one while the title waits, so that no list opens empty
};

// Draws the game at this size into a PNG file.
void takePicture(World& world, Artwork& artwork, const std::string& file, int width, int height);

// Whether SDL finds a display to open a window on.
bool displayFound();

}  // namespace mirewell
