// Deletes everything the player has saved on this device, after three confirmations.
#pragma once

#include "engine/widgets.h"

namespace mirewell {

// Keeps the dialog's state in two places that must agree: confirmCount and the page on show.
// Opening and closing both set the count back to 0, so a player who left halfway begins at the
// first confirmation again.
class ALLDataDeleteDirector : public Component {
 public:
  void Open_ConfirmALLDataDeleteCanvas();
  void Run_AllDataDelete();  // the OK of every confirmation
  void Close_ConfirmCanvas();
  ACTIONS(Open_ConfirmALLDataDeleteCanvas, Run_AllDataDelete, Close_ConfirmCanvas)

 private:
  // The first three ask; Deleted and Failed tell the outcome and share one OK button.
  enum class Page { First, Final, Last, Deleted, Failed };
  void show(Page page);
  Task<> AllSaveDataDelete();

  // Confirmations already given: 0 on First, 1 on Final and 2 on Last.
  int confirmCount = 0;
  Wired<Object> selectScreen{this, "selectScreen"};
  Wired<Object> confirmALLDataDeleteCanvas{this, "confirmALLDataDeleteCanvas"};
  Wired<Object> confirm_ALLDataDelete_1st{this, "confirm_ALLDataDelete_1st"};
  Wired<Object> confirm_ALLDataDelete_Final{this, "confirm_ALLDataDelete_Final"};
  Wired<Object> confirm_ALLDataDelete_Last{this, "confirm_ALLDataDelete_Last"};
  Wired<Object> button_OK_Confirm{this, "button_OK_Confirm"}, button_CloseConfirm{this, "button_CloseConfirm"};
  // Wired as Button, not Object, because the deletion locks both and Close_ConfirmCanvas asks
  // whether cancel can be pressed.
  Wired<Button> lastConfirmButton{this, "button_OK_Last"}, button_Cancel_GreenLast{this, "button_Cancel_GreenLast"};
  Wired<Object> dataDeleteResult{this, "dataDeleteResult"}, dataDeleteFailure{this, "dataDeleteFailure"};
  Wired<Object> button_OKGreen{this, "button_OKGreen"};
};
COMPONENT(ALLDataDeleteDirector);

}  // namespace mirewell
