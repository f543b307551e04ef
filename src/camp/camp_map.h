// The camp's map: one area at a time with its six gathering points, and high-speed gathering.
#pragma once

#include <optional>

#include "camp/gathering.h"
#include "engine/widgets.h"

namespace mirewell {

class CentreMapScreenDirector : public Component {
 public:
  void showArea(size_t area);
  void showFinds(const CampFinds& finds);  // over their points, where those are in sight

  void Button_GoToArea() { showArea(areas_->tapped()); }
  void Run_MaterialAcquisition();
  ACTIONS(Button_GoToArea, Run_MaterialAcquisition)
  void onEnable() override;  // the farthest area that is released, or the empty map
  void update() override;

 private:
  void showAreas(std::optional<size_t> chosen);

  std::vector<const CampMaterialRow*> materials_;  // of the area in sight
  Wired<Rows> areas_{this, "campAreas"}, points_{this, "gatheringPoints"};
};
COMPONENT(CentreMapScreenDirector);

// Stands on the scene itself, so that every screen can say "Button_GoTo" and an area's key.
class CampPaths : public Component {
 public:
  const Actions& actions() const override;

 private:
  Wired<CentreMapScreenDirector> map_{this};
};
COMPONENT(CampPaths);

class HighSpeedAcquisitionDirector : public Component {
 public:
  void Button_OpenHighSpeedAcquisitionScreen();
  Task<> Button_Run_FreeOnceAcquisition() { return run(freeHighSpeed); }
  Task<> Button_Run_OnceAcquisitionRC100() { return run(highSpeedOnce); }
  Task<> Button_Run_10TimeAcquisitionRC1000() { return run(highSpeedTenTimes); }
  ACTIONS(Button_OpenHighSpeedAcquisitionScreen, Button_Run_FreeOnceAcquisition, Button_Run_OnceAcquisitionRC100,
          Button_Run_10TimeAcquisitionRC1000)

 private:
  Task<> run(HighSpeedOffer offer);

  Wired<Object> screen_{this, "highSpeedAcquisitionScreen"}, result_{this, "highSpeedAcquisitionResultScreenCanvas"};
  Wired<Rows> found_{this, "resultData_List"};
};
COMPONENT(HighSpeedAcquisitionDirector);

}  // namespace mirewell
