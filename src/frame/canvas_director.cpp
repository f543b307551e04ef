/*
 * Switches between the main screens that register through add(), and keeps the header, the
 * balances and the bottom buttons in step with the open one. A registered screen's operations
 * become actions that lead to enter() or leave(), and both hand over to open(), which does the
 * whole switch. screens_ has to be filled before awake(), which opens its first entry. The
 * controller at the end asks uppermost() with every update and acts only on screens that name a
 * bottom button.
 */
#include "frame/canvas_director.h"

#include <algorithm>

#include "engine/world.h"

namespace mirewell {
namespace {

// A window with this tag closes when the player goes to another screen.
constexpr const char* windowTag = "window";

}  // namespace

void CanvasDirector::add(MainScreen& screen) {
  screens_.push_back(&screen);
  // The actions keep a reference to the screen, so it has to live as long as they can be called.
  if (!screen.opensBy.empty()) actions_.push_back({screen.opensBy, [&](Component&) { enter(screen.opensBy); }});
  if (!screen.closesBy.empty()) actions_.push_back({screen.closesBy, [&](Component&) { leave(screen); }});
}

void CanvasDirector::awake() {
  for (const MainScreen* screen : screens_) {
    // An empty id is allowed and means that the screen has no such part. A wrong one is only
    // reported here, and the first screen still opens.
    for (const std::string& id : {screen->balance, screen->underButton, screen->closesTo}) {
      if (id.empty() || nearest(object(), id)) continue;
      world().report({"the screen <" + screen->object().id() + "> finds no \"" + id + "\""});
    }
  }
  // at() throws if no screen has registered. The empty sound keeps the start silent.
  open(*screens_.at(0), "");
}

const MainScreen* CanvasDirector::uppermost() const {
  const auto last = std::find_if(screens_.rbegin(), screens_.rend(), [](auto* s) { return s->object().shown(); });
  return last == screens_.rend() ? nullptr : *last;
}

void CanvasDirector::enter(const std::string& operation) {
  for (const MainScreen* screen : screens_) {
    // Several screens may share one operation: the first of them in use opens, and if none is in
    // use the open screen stays.
    if (screen->opensBy == operation && screen->inUse()) return open(*screen, screen->openSound);
  }
}

void CanvasDirector::leave(const MainScreen& screen) {
  open(screen.closesTo.empty() ? *screens_.front() : part<MainScreen>(object(), screen.closesTo), screen.closeSound);
}

void CanvasDirector::open(const MainScreen& screen, const std::string& sound) {
  // The loop below ends only because a hidden window is no longer found by its tag.
  if (!sound.empty()) world().sounds->play(sound);
  while (Object* window = world().findTagged(windowTag)) window->hide();
  for (MainScreen* other : screens_) {
    if (other != &screen) other->object().hide();
  }
  screen.object().show();

  for (const auto& balance : balances_->children()) balance->show(balance->id() == screen.balance);
  rainbowCrystalFrame->show();
  ItemUICanvas->show(screen.header);
  Under_Button_Canvas->show(!screen.underButton.empty());
  for (const auto& button : Under_Button_Canvas->children()) {
    button->get<Plate>()->setLook(button->id() == screen.underButton ? "navigationOn" : "navigation");
  }
}

Button::Lock CanvasDirector::lockUnderButtons() {
  Run_AllUnderButtonDisable();
  return {this, [](CanvasDirector* self) { self->Run_AllUnderButtonEnable(); }};
}

void CanvasDirector::setUnderButtonsPressable(bool pressable) {
  constexpr float dark = 0.45f;  // most have no plate that could turn grey
  for (const auto& button : Under_Button_Canvas->children()) {
    button->get<Button>()->setPressable(pressable);
    button->place.opacity = pressable ? 1 : dark;
  }
}

// --- pace ------------------------------------------------------------------------------------------------------------

void TimeScaleController::update() {
  // This runs with every update, so another time scale does not last while such a screen is
  // uppermost. Elsewhere the pace is left alone.
  const MainScreen* screen = screens_->uppermost();
  if (!screen || screen->underButton.empty()) return;
  // A player who has cleared the screen for its picture has hidden the header too.
  if (header_->shown()) underButtonCanvas->show();
  world().clock.setTimeScale(1);
}

}  // namespace mirewell
