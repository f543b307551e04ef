// The training area of the home screen: three scarecrows, those who train at them, and the rank that can be bought.
#pragma once

#include "engine/widgets.h"
#include "home/scarecrows.h"

namespace mirewell {

class TrainingExpDirector : public Component {
 public:
  void showPlaces();

  Task<> Left_Sprite_Change() { return offerUpgrade(Scarecrow::Left); }
  Task<> Center_Sprite_Change() { return offerUpgrade(Scarecrow::Center); }
  Task<> Right_Sprite_Change() { return offerUpgrade(Scarecrow::Right); }
  ACTIONS(Left_Sprite_Change, Center_Sprite_Change, Right_Sprite_Change)
  void awake() override;
  void onEnable() override { showPlaces(); }

 private:
  Task<> offerUpgrade(Scarecrow scarecrow);
  void remindOfFullDay(bool away);
};
COMPONENT(TrainingExpDirector);

}  // namespace mirewell
