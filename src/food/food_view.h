// What the screens of food production share: each shows the records anew when it appears, every second, and after
// whatever the player has done on any of them.
#pragma once

#include "engine/widgets.h"

namespace mirewell {

class FoodView : public Component {
 public:
  virtual void refresh() = 0;
  void onEnable() override { refresh(); }
};

// Refreshes every view that is shown, with the sound of what has happened.
void foodChanged(const std::string& sound = "");

}  // namespace mirewell
