/*
 * Shows and hides the wait overlay and the error screen through the scene's controller, and does
 * nothing in a scene that has none. Overlapping waits share one counter. Each wait also holds a
 * share of that counter, so it can end after the controller is destroyed.
 */
#include "backend/connection_screens.h"

#include "backend/sign_in.h"
#include "engine/world.h"

namespace mirewell {
namespace {

// None in a scene without a connection.
CommunicationErrorMessageController* screens() {
  return World::current().findComponent<CommunicationErrorMessageController>();
}

}  // namespace

WaitOverlay waitOverlay() { return screens() ? screens()->wait() : nullptr; }

void showCommunicationError() {
  if (screens()) screens()->Open_CommunicationErrorMessageCanvas(Trouble::Offline, false);
}

void askToTryAgain(Trouble trouble) {
  if (screens()) screens()->Open_CommunicationErrorMessageCanvas(trouble, true);
}

WaitOverlay CommunicationErrorMessageController::wait() {
  waits_->canvas = &*gs2ReturnWaitCanvas;
  waits_->canvas->show();
  // Two waits make it 2: the first to end leaves 1 and the overlay up, the second brings it to 0
  // and hides it.
  ++waits_->count;
  // The scene may be gone when the answer comes.
  return {waits_.get(), [waits = waits_](void*) {
            if (--waits->count == 0 && waits->canvas) waits->canvas->hide();
          }};
}

void CommunicationErrorMessageController::Open_CommunicationErrorMessageCanvas(Trouble trouble, bool mayTryAgain) {
  noConnection->show(trouble == Trouble::Offline);
  noSignIn->show(trouble != Trouble::Offline);
  tryAgain->show(mayTryAgain);
  CommunicationErrorMessageCanvas->show();
}

void CommunicationErrorMessageController::TryAgain() {
  CommunicationErrorMessageCanvas->hide();
  GS2GameManager::Instance().tryAgain();
}

Task<> CommunicationErrorMessageController::quit() {
  co_await nextStep();
  CommunicationErrorMessageCanvas->hide();
  world().quit();
}

}  // namespace mirewell
