// What the player sees of the connection: the overlay while the game waits for the back end, and the screen that says
// that there is none.
#pragma once

#include <functional>
#include <memory>

#include "engine/widgets.h"

namespace mirewell {

// Covers the whole screen until the result goes out of scope:
//   const auto waiting = waitOverlay();
using WaitOverlay = std::shared_ptr<void>;
[[nodiscard]] WaitOverlay waitOverlay();

// The communication-error screen. Closing it ends the game.
void showCommunicationError();

}  // namespace mirewell
