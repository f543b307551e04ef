// Time that passes for all that grows by itself: stamina, buildings, gathering points, kitchens. It is paid out second
// by second while the game runs, and after an absence for the whole time away; every second once. Whoever grows
// listens, at the program's start:
//
//   const bool bankEarns = whenTimePasses(TimeTurn::Bank, [](PassedTime time) {
//     const int64_t gold = time.seconds * goldEverySecond(saved<CampData>());
//     purse().earn(Currency::Gold, gold);
//     return Produce{.gold = gold};
//   });
//
// Records that an absence has changed are saved here.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/clock.h"
#include "engine/object.h"

namespace mirewell {

// Who hears of it, one after the other.
enum class TimeTurn {
  Stamina,
  TrainingGround,
  Bank,
  GoddessBuilding,
  TrainingBuilding,
  GatheringPoints,
  FoodProduction
};

struct PassedTime {
  int64_t seconds = 1;
  bool away = false;  // the player was not there, and will be shown what was produced
};

struct TimeLeftAcquisitionMaterialModel {
  std::string materialName;
  int64_t dropValue = 0;
};

// What came of it. Only an absence asks for it.
struct Produce {
  int64_t gold = 0, exp = 0;
  int goddessStamina = 0;  // what now waits in the goddess building
  std::vector<TimeLeftAcquisitionMaterialModel> materials;

  void add(const Produce& more);
  bool empty() const;
};

bool whenTimePasses(TimeTurn turn, std::function<Produce(PassedTime)> listener);

// Keeps the time while the main scene runs.
class PassingTime : public Component {
 public:
  void start() override;
  void update() override;
  void payLogin(Moment login);

  bool justPassed() const;  // a second was paid in this step or the one before
  // Of every absence since the player was last shown one. What was shown is over when they leave.
  const Produce& producedAway() const { return producedAway_; }
  void showedProduce() { shown_ = true; }

 private:
  void setBackground(bool background);
  void payAbsence(int64_t seconds);

  double counted_ = 0;  // real seconds
  Produce producedAway_;
  bool shown_ = false;
};
COMPONENT(PassingTime);

}  // namespace mirewell
