// A player on the home screen on Christmas Eve, when all four ways to rewards are open.
#pragma once

#include "backend/backend_test.h"
#include "economy/purse.h"
#include "missions/count_missions.h"
#include "records/character_data.h"
#include "records/limitation_data.h"
#include "records/main_mission_data.h"

namespace mirewell {

// Starts the game at a fixed moment within the season and gives the tests short ways to the
// records the missions read and write.
class MissionsTest : public BackendTest {
 protected:
  void SetUp() override { startAndEnter(); }
  Moment startTime() const override { return 1766577600LL * msPerSecond; }  // 2025-12-24 12:00 UTC

  static MainMissionData& counts() { return saved<MainMissionData>(); }
  static OthersData& others() { return saved<OthersData>(); }
  static LimitationData& limits() { return saved<LimitationData>(); }
  static int64_t crystals() { return purse().balance(Currency::RainbowCrystal); }

  // Builds the list anew, so each call shows the current counts. There is no value when the
  // mission has no line left.
  static std::optional<MissionLine> line(CountMission mission) {
    for (const MissionLine& line : countMissionLines()) {
      if (line.mission == static_cast<size_t>(mission)) return line;
    }
    return std::nullopt;
  }
  // Takes one reward after another until the next one isn't due.
  static void receiveAll(CountMission mission) {
    while (receiveCountReward(mission)) {
    }
  }
  void open(const std::string& button) {
    tap(button);
    advance(0.3);
  }
};

}  // namespace mirewell
