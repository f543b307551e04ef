// Tells the player something in a few words. Notices wait for each other, and for a scene that can show them.
#pragma once

#include <deque>
#include <string>

#include "engine/scene_singleton.h"

namespace mirewell {

// One that is waiting already is not told twice.
void showNotice(const std::string& text);

struct Notices : SceneSingleton<Notices> {
  std::deque<std::string> waiting;  // the first one is on the screen
  std::function<void()> changed;
};

}  // namespace mirewell
