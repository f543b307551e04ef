// The frame of the main scene: which of its screens is open, the header, and the six buttons at the bottom.
#pragma once

#include <string>
#include <vector>

#include "engine/widgets.h"
#include "frame/main_screen.h"

namespace mirewell {

// Opens one main screen and closes the others. It offers the operations that the screens name.
class CanvasDirector : public Component {
 public:
  void awake() override;  // opens the scene's first screen, however the scene files left the others
  const Actions& actions() const override { return actions_; }

  void add(MainScreen& screen);
  // Of the shown screens, the one that stands last in the scene. None between two screens.
  const MainScreen* uppermost() const;

  // Keeps the bottom buttons dark until the lock goes out of scope.
  [[nodiscard]] Button::Lock lockUnderButtons();
  // The same for a scene that cannot hold a lock. Nothing counts the calls.
  void Run_AllUnderButtonDisable() { setUnderButtonsPressable(false); }
  void Run_AllUnderButtonEnable() { setUnderButtonsPressable(true); }

 private:
  void enter(const std::string& operation);
  void leave(const MainScreen& screen);
  void open(const MainScreen& screen, const std::string& sound);
  void setUnderButtonsPressable(bool pressable);

  Wired<Object> ItemUICanvas{this, "ItemUICanvas"}, Under_Button_Canvas{this, "Under_Button_Canvas"};
  Wired<Object> rainbowCrystalFrame{this, "rainbowCrystalFrame"}, balances_{this, "changingBalances"};
  std::vector<MainScreen*> screens_;  // in the order of the scene
  Actions actions_{action<CanvasDirector>("Run_AllUnderButtonDisable", &CanvasDirector::Run_AllUnderButtonDisable),
                   action<CanvasDirector>("Run_AllUnderButtonEnable", &CanvasDirector::Run_AllUnderButtonEnable)};
};
COMPONENT(CanvasDirector);

// Nobody fights on the screens of the bottom buttons: there the game gets its normal pace back, and those buttons.
class TimeScaleController : public Component {
 public:
  void update() override;

 private:
  Wired<CanvasDirector> screens_{this};
  Wired<Object> header_{this, "ItemUICanvas"}, underButtonCanvas{this, "Under_Button_Canvas"};
};
COMPONENT(TimeScaleController);

}  // namespace mirewell
