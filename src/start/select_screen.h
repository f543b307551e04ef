// The list of tools behind the title's small button.
#pragma once

#include "engine/object.h"

namespace mirewell {

class TakeOverScreenDirector : public Component {
 public:
  void Open_SelectScreen();
  void Button_CloseScreen();
  ACTIONS(Open_SelectScreen, Button_CloseScreen)

 private:
  Wired<Object> selectScreen{this, "selectScreen"};
};
COMPONENT(TakeOverScreenDirector);

}  // namespace mirewell
