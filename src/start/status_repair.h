// Lets a player whose characters have wrong stats put them right.
#pragma once

#include "engine/object.h"

namespace mirewell {

class CharaStatusAbnormalValueFixDirector : public Component {
 public:
  void OpenCharaStatusFixScreen();
  void CharacterDataSorting();  // runs the repair
  ACTIONS(OpenCharaStatusFixScreen, CharacterDataSorting)

 private:
  Wired<Object> selectScreen{this, "selectScreen"}, charaStatusFixScreen{this, "charaStatusFixScreen"};
  Wired<Object> completeCharaStatusFixScreen{this, "completeCharaStatusFixScreen"};
  Wired<Object> TitleSomeError{this, "TitleSomeError"};
};
COMPONENT(CharaStatusAbnormalValueFixDirector);

}  // namespace mirewell
