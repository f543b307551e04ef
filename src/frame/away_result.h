// Shows what the camp and the kitchens produced while the player was away.
#pragma once

#include "economy/passing_time.h"
#include "engine/widgets.h"

namespace mirewell {

// Fills rows of frame/away_material.xml, the jewels first. What was not found is left out.
void listMaterials(Rows& rows, std::vector<TimeLeftAcquisitionMaterialModel> materials);

// A button on the home screen that is there while there is something to see.
class TimeLeftAcquisitionButton : public Component {
 public:
  void onEnable() override { update(); }
  void update() override;

 private:
  Wired<PassingTime> time{this};
  Wired<Object> button{this, "button_OpenTimeLeftAcquisitionResult"};
};
COMPONENT(TimeLeftAcquisitionButton);

class TimeLeftAcquisitionResultScreenDirector : public Component {
 public:
  void onEnable() override;

 private:
  Wired<PassingTime> time{this};
  Wired<Rows> timeLeftResultData{this, "timeLeftResultData_List"};
};
COMPONENT(TimeLeftAcquisitionResultScreenDirector);

}  // namespace mirewell
