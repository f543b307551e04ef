// The three lists of missions. They look alike: what waits stands on top, what is done at the end, and no row moves
// while the list is open.
#pragma once

#include <map>
#include <vector>

#include "engine/widgets.h"
#include "frame/receipt.h"
#include "missions/mission_line.h"

namespace mirewell {

class MissionList : public Component {
 public:
  void Receive_Mission_Reward();
  void Challenge() { lead(shown_[rows_->tapped()].mission); }
  ACTIONS(Receive_Mission_Reward, Challenge)

  void onEnable() override;
  void update() override;

 private:
  virtual void open() {}
  virtual std::vector<MissionLine> lines() const = 0;
  virtual bool receive(size_t mission) = 0;
  virtual void lead(size_t) {}
  virtual const char* paidSound() const { return "SE_LevelUp"; }

  Wired<Rows> rows_{this, "missionRows"};
  Wired<Receipt> receipt_{this, "missionReceipt"};
  std::map<size_t, int> places_;  // by mission, as they were at the opening
  std::vector<MissionLine> shown_;
};

class MainMissionList : public MissionList {
  std::vector<MissionLine> lines() const override;
  bool receive(size_t mission) override;
  const char* paidSound() const override { return "SE_Tap"; }  // these are received by the dozen
};
COMPONENT(MainMissionList);

class TutorialMissionScreenManager : public MissionList {
  void open() override;
  std::vector<MissionLine> lines() const override;
  bool receive(size_t mission) override;
  void lead(size_t mission) override;
};
COMPONENT(TutorialMissionScreenManager);

class ChristmasMissionScreenDirector : public MissionList {
  void open() override;
  std::vector<MissionLine> lines() const override;
  bool receive(size_t mission) override;
};
COMPONENT(ChristmasMissionScreenDirector);

}  // namespace mirewell
