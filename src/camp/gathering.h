// The gathering points: how they refill, what they give, and the jewels that turn up. A point without a wait is ready.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "economy/passing_time.h"
#include "economy/purse.h"
#include "engine/random.h"
#include "records/camp_data.h"

namespace mirewell {

struct CampFind {  // what one point gave; the player has it already
  std::string material;
  int64_t units = 0;
  int jewels = 0;
  bool worthSaving = false;  // at once; the quickest materials come too often for that
};
using CampFinds = std::vector<CampFind>;

std::optional<CampFind> gatherByHand(CampData& camp, int serialNo, Random& random);  // nothing while it refills

enum class Gathered { Automatic, All };  // the other points only refill
CampFinds advanceGathering(CampData& camp, int64_t seconds, Gathered which, Random& random);

// One row a material, and a last one for the jewels.
std::vector<TimeLeftAcquisitionMaterialModel> listOf(const CampFinds& finds);
// "45", "01:15" or "01:02:05": the period decides the form.
std::string waitText(const CampMaterialModel& point);

// --- high speed: hours pass for all points at once, those of closed areas too ---

struct HighSpeedOffer {
  int times, crystals;  // of six hours; the free one costs none
  const char* label;
};
constexpr HighSpeedOffer freeHighSpeed{1, 0, ""}, highSpeedOnce{1, 100, "HighSpeedAcquisitionOnce"},
    highSpeedTenTimes{11, 1000, "HighSpeedAcquisition10Time"};

bool highSpeedOpen(const CampData& camp);
bool freeHighSpeedLeft(const CampData& camp);
// Nothing when it was not paid. The caller saves.
Task<std::optional<CampFinds>> gatherAtHighSpeed(HighSpeedOffer offer, Random& random);

}  // namespace mirewell
