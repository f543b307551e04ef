// When the badges of what can be done once a day are to be seen.
#include <algorithm>

#include "camp/camp_data.h"
#include "economy/notice_icon.h"
#include "expedition/run/expedition_data.h"
#include "menu/others_data.h"
#include "total_war/total_war_data.h"

namespace mirewell {
namespace {

// Compared with ==, so the gathering badge needs exactly this level.
constexpr int highestLaboLevel = 42;

// The constant exists so that its initialisation registers the badge; the condition is handed over
// as a function.
const bool battleLeft =
    noticeWhile("noticeIconTotalWar", [] { return saved<TotalWarData>().totalWarModel.remainAttackCount > 0; });

// With no expeditions any_of is false, and the badge stays away.
const bool expeditionReward = noticeWhile("noticeIconAutoExpedition", [] {
  return !saved<OthersData>().othersData.is_ReceivedAutoExpeditionReward &&
         std::ranges::any_of(saved<ExpeditionModelData>().expeditionModelDatas,
                             &ExpeditionModel::is_ReceivedMainMissionReward);
});

// beginNewDay() clears the used flag, which brings the badge back.
const bool freeGathering = noticeWhile("noticeIconFreeHighSpeedAcquisition", [] {
  return saved<CampData>().buildingLevel_Labo == highestLaboLevel && !saved<CampData>().is_UsedFreeHighSpeedAcquisition;
});

}  // namespace
}  // namespace mirewell
