// The frame of the main scene: which of its screens is open, and the six buttons at the bottom.
#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/widgets.h"

namespace mirewell {

// Opens one main screen and closes the others. Every row of the switch table is an operation that scene files can name
// (`tap="ReturnToHome"`), and code too: object().act("ReturnToHome").
class CanvasDirector : public Component {
 public:
  CanvasDirector();
  void awake() override;  // the home screen stands first, however the scene files left the others
  const Actions& actions() const override;

  // Keeps the bottom buttons from being pressed until the lock goes out of scope.
  [[nodiscard]] Button::Lock lockUnderButtons();
  // The same for a scene that cannot hold a lock. Nothing counts the calls.
  void Run_AllUnderButtonDisable() { setUnderButtonsPressable(false); }
  void Run_AllUnderButtonEnable() { setUnderButtonsPressable(true); }

 private:
  struct Switch;
  static const std::vector<Switch>& switches();
  void run(const Switch& way);
  void open(const Switch& way);
  void setUnderButtonsPressable(bool pressable);

  Wired<Object> ItemUICanvas{this, "ItemUICanvas"}, Under_Button_Canvas{this, "Under_Button_Canvas"};
  Wired<Object> rainbowCrystalFrame{this, "rainbowCrystalFrame"};
  std::deque<Wired<Object>> screens_, frames_;
  std::deque<Wired<Button>> underButtons_;
};
COMPONENT(CanvasDirector);

// Gives the game its normal pace back on the screens where nobody fights, and their bottom buttons with it.
class TimeScaleController : public Component {
 public:
  void update() override;

 private:
  bool outsideBattle() const;

  Wired<Object> homeCanvas{this, "HomeCanvas"}, partyCanvas{this, "PartyCanvas"}, shopCanvas{this, "Shop_Canvas"};
  Wired<Object> menuCanvas{this, "MenuCanvasParent"}, totalWar_Parent{this, "totalWar_Parent"};
  Wired<Object> underButtonCanvas{this, "Under_Button_Canvas"}, hideHomeUICanvas{this, "hideHomeUICanvas"};
};
COMPONENT(TimeScaleController);

}  // namespace mirewell
