// A screen of the main scene. Its scene file says all that the frame and the music need to know of it:
//
//   <canvas id="Camp_Parent" components="MainScreen" music="BGM_Home" balance="rokkahojuFrame"
//           opensBy="Open_Camp" closesBy="ReturnFromCamp">
//
// Any scene file can then name these operations (tap="Open_Camp"), and code too: object().act("Open_Camp"). A screen
// without `opensBy` is shown by its own feature, above another one. All of them close when another is opened.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/object.h"

namespace mirewell {

class MainScreen : public Component {
 public:
  void configure(Attributes& attributes) override;

  // Must be given. The first piece is the screen's own; further ones play once a fight or a story has asked for them.
  // With music="" whatever sounds goes on.
  std::vector<std::string> music;

  std::string opensBy, closesBy;      // operations
  std::string openSound, closeSound;  // SE_ScreenChange, unless given
  std::string closesTo;               // the id of a screen; the scene's first one, unless given

  bool header = true;
  std::string balance;      // the id of what the header shows beside gold and rainbow crystals
  std::string underButton;  // the id of the bottom button that is lit; without one the buttons are hidden

  // Of several screens with the same `opensBy`, the one opens that says yes. Set by the feature's code.
  std::function<bool()> inUse = [] { return true; };
};
COMPONENT(MainScreen);

}  // namespace mirewell
