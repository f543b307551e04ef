// What the player sees of the connection: the overlay while the game waits for the back end, and the screen that says
// that it cannot be reached.
#pragma once

#include <memory>

#include "backend/service.h"
#include "engine/widgets.h"

namespace mirewell {

// Covers the whole screen until the result goes out of scope:
//   const auto waiting = waitOverlay();
using WaitOverlay = std::shared_ptr<void>;
[[nodiscard]] WaitOverlay waitOverlay();

// The communication-error screen. Closing it ends the game.
void showCommunicationError();
// The same for a failed sign-in, which the player may try again.
void askToTryAgain(Trouble trouble);

class CommunicationErrorMessageController : public Component {
 public:
  void Open_CommunicationErrorMessageCanvas(Trouble trouble, bool mayTryAgain);
  void Close_CommunicationErrorMessageCanvas() { routine(quit()); }
  void TryAgain();
  ACTIONS(Close_CommunicationErrorMessageCanvas, TryAgain)

  WaitOverlay wait();
  void onDestroy() override { waits_->canvas = nullptr; }

 private:
  Task<> quit();

  struct Waits {
    Object* canvas = nullptr;
    int count = 0;
  };
  const std::shared_ptr<Waits> waits_ = std::make_shared<Waits>();
  Wired<Object> CommunicationErrorMessageCanvas{this, "CommunicationErrorMessageCanvas"};
  Wired<Object> gs2ReturnWaitCanvas{this, "gs2ReturnWaitCanvas"};
  Wired<Object> noConnection{this, "noConnection"}, noSignIn{this, "noSignIn"}, tryAgain{this, "tryAgain"};
};
COMPONENT(CommunicationErrorMessageController);

}  // namespace mirewell
