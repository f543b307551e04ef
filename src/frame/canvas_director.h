// The frame of the main scene: which of its screens is open, and the six buttons at the bottom.
#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/widgets.h"

namespace mirewell {

// A way from one main screen to another.
struct ScreenSwitch {
  std::string_view operation, screen;
  std::string_view underButton;  // the bottom button that is lit; without one the buttons are hidden
  std::string_view frame;        // what the header shows beside gold and rainbow crystals
  std::string_view sound = "SE_ScreenChange";
  bool header = true;
};
// For a feature's own ways, at the program's start:
//   const bool opens = offerSwitch({"Open_Camp", "Camp_Parent", "", "rokkahojuFrame"});
bool offerSwitch(const ScreenSwitch& way);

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
  void run(const ScreenSwitch& way);
  void open(const ScreenSwitch& way);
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
