// Above the floors: how far the run has come, and what it has won so far.
#pragma once

#include "dungeon/run/stage.h"
#include "engine/widgets.h"

namespace mirewell {

class BattleHeader : public Component {
 public:
  void show(const Stage& stage);

 private:
  Wired<Text> Floor_Number_TMP{this, "Floor_Number_TMP"}, theGoalFloor_Battle_TMP{this, "theGoalFloor_Battle_TMP"};
  Wired<Text> exp{this, "getExp_Battle_TMP"}, gold{this, "dropGold_Battle_TMP"}, stone{this, "dropStone_Battle_TMP"};
  Wired<Text> special{this, "dropSpecial_Battle_TMP"};
  Wired<Picture> specialIcon{this, "icon_DropSpecial"};
  Wired<Gauge> way{this, "wayToTheGoal"};
};
COMPONENT(BattleHeader);

}  // namespace mirewell
