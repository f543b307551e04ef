/*
 * Reads what a scene file says of a main screen, then hands the screen to the nearest director,
 * starting at its own object and going up.
 */
#include "frame/main_screen.h"

#include <sstream>

#include "engine/scene.h"
#include "engine/world.h"
#include "frame/canvas_director.h"

namespace mirewell {

void MainScreen::configure(Attributes& attributes) {
  // An empty name passes unchecked, so a screen can go without an opening or closing sound.
  const auto known = [&](const std::string& sound) {
    if (!sound.empty() && !world().sounds->knows(sound)) attributes.fault("no sound is called \"" + sound + "\"");
    return sound;
  };
  if (!attributes.has("music")) attributes.fault("a main screen must name its music");
  // Names are parted by white space, so "A B" gives two pieces and an empty text gives none.
  std::istringstream pieces(attributes.text("music"));
  for (std::string piece; pieces >> piece;) music.push_back(known(piece));

  opensBy = attributes.text("opensBy");
  openSound = known(attributes.text("openSound", "SE_ScreenChange"));
  closesBy = attributes.text("closesBy");
  closeSound = known(attributes.text("closeSound", "SE_ScreenChange"));
  closesTo = attributes.text("closesTo");
  header = attributes.flag("header", true);
  balance = attributes.text("balance");
  underButton = attributes.text("underButton");

  // Not in `awake`: the buttons look for their operations before that. A test may build a screen without a director.
  for (Object* around = &object(); around; around = around->parent()) {
    // Comes last, so that the director receives a screen whose fields are filled in.
    if (auto* director = around->get<CanvasDirector>()) return director->add(*this);
  }
}

}  // namespace mirewell
