#include "records/others_data.h"

#include <algorithm>

#include "core/log_sink.h"
#include "engine/log.h"

namespace mirewell {
namespace {

constexpr const char* trainees[][2] = {
    {"trainingCharaName_1st", "tCN1"}, {"trainingCharaName_2nd", "tCN2"}, {"trainingCharaName_3rd", "tCN3"}};
constexpr const char* homeLevels[][2] = {{"vavadChristmasSkin2023_HomeLevel", "yCS2023HL"},
                                         {"newYearSchneeAndTsubaki2023_HomeLevel", "nYSAT2023HL"},
                                         {"feeAndSitriAfternoonTea2024_HomeLevel", "fASAT2024HL"},
                                         {"quennaSkin2024_HomeLevel", "qS2024HL"},
                                         {"prauAndMerleAndMomoSkin_HomeLevel", "mAMAPHL"},
                                         {"noelAndMashiroSkin_HomeLevel", "nAMSHL"},
                                         {"easterAiraSkin_HomeLevel", "eAiraHL"}};

// An earlier version counted on beyond the forge's last level.
void GemForgeLevelCheck(int& level) {
  constexpr int lastLevel = 7;
  if (level > lastLevel) {
    logError(fill("ユーザーID：{0}さんの錬成レベルが{1}になっているため7に修正しました。",
                  {logIdentity().userId, std::to_string(level)}));
  }
  level = std::clamp(level, 1, lastLevel);
}

}  // namespace

void fields(Fields& f, OthersData& m) {
  f("dataVersion", m.dataVersion, "ver");
  f("restoreCount", m.restoreCount, "restore");
  f("is_ConsumeDS", m.is_ConsumeDS, "isCDS");
  f("is_ConsumePS_Main", m.is_ConsumePS_Main, "isCPSM");
  f("is_ConsumePS_Sub", m.is_ConsumePS_Sub, "isCPSS");
  f("is_ConsumeOM", m.is_ConsumeOM, "isCOM");
  f("r5LimitCount", m.r5LimitCount, "r5LC");
  f("gachaStoneAmount", m.gachaStoneAmount, "gSA");
  f("standingCharaName", m.standingCharaName, "sCN");
  f("gameSpeed", within(m.gameSpeed, 1, 20), "gS");
  f("levelUpBurst", within(m.levelUpBurst, 1, 10), "lUB");
  f("is_AgreedTerms", m.is_AgreedTerms, "terms");
  f("is_OpeningComicRead", m.is_OpeningComicRead, "isOCR");
  f("is_ReadTutorial_BeginningPart", m.is_ReadTutorial_BeginningPart, "isRTB");
  f("is_ReadTutorial_DungeonAttackPart", m.is_ReadTutorial_DungeonAttackPart, "isRTD");
  f("is_ReadTutorial_HomePart", m.is_ReadTutorial_HomePart, "isRTH");
  f("is_ReadTutorial_PartyPart", m.is_ReadTutorial_PartyPart, "isRTP");
  f("is_ReadTutorial_MirewellPart", m.is_ReadTutorial_MirewellPart, "isRTMW");
  f("is_Clear_ReceiveRC", m.is_Clear_ReceiveRC, "isCRRC");
  f("is_Clear_ChangeGoalFloor", m.is_Clear_ChangeGoalFloor, "isCCGF");
  f("is_Clear_ReceiveRewardMainMission", m.is_Clear_ReceiveRewardMainMission, "isCRRMM");
  f("is_Clear_ScarecrowUpgrade", m.is_Clear_ScarecrowUpgrade, "isCSU");
  f("is_Clear_LimitationClear", m.is_Clear_LimitationClear, "isCLC");
  f("is_Clear_LookGameGuide", m.is_Clear_LookGameGuide, "isCLGG");
  f("is_Clear_RestorationArtifact", m.is_Clear_RestorationArtifact, "isCRA");
  f("is_Clear_RunSkipTo100Floor", m.is_Clear_RunSkipTo100Floor, "isCRST100F");
  f("is_Clear_AllTutorialMissionClear", m.is_Clear_AllTutorialMissionClear, "isCATMC");
  f("is_Received_ReceiveRC", m.is_Received_ReceiveRC, "isRRRC");
  f("is_Received_ChangeGoalFloor", m.is_Received_ChangeGoalFloor, "isRCGF");
  f("is_Received_ReceiveRewardMainMission", m.is_Received_ReceiveRewardMainMission, "isRRRMM");
  f("is_Received_ScarecrowUpgrade", m.is_Received_ScarecrowUpgrade, "isRSU");
  f("is_Received_LimitationClear", m.is_Received_LimitationClear, "isRLC");
  f("is_Received_LookGameGuide", m.is_Received_LookGameGuide, "isRLGG");
  f("is_Received_RestorationArtifact", m.is_Received_RestorationArtifact, "isRRA");
  f("is_Received_RunSkipTo100Floor", m.is_Received_RunSkipTo100Floor, "isRRST100F");
  f("is_Received_AllTutorialMissionClear", m.is_Received_AllTutorialMissionClear, "isRATMC");
  f("is_ReadTutorial_TDPart", m.is_ReadTutorial_TDPart, "isRTTD");
  f("is_ReadTutorial_WorldMapPart", m.is_ReadTutorial_WorldMapPart, "isRTWM");
  f("is_ReadTutorial_ExpeditionPart", m.is_ReadTutorial_ExpeditionPart, "isRTE");
  for (size_t i = 0; i < std::size(trainees); ++i) f(trainees[i][0], m.trainingCharaNames[i], trainees[i][1]);
  bool unused = false;  // always part of the cloud copy
  f(nullptr, unused, "isOAS10TSR");
  f("loginTimeForWelcomeLoginBonus2023", m.loginTimeForWelcomeLoginBonus2023, "lTFWLB2023");
  f("is_Received1stLoginBonus", m.is_Received1stLoginBonus, "isR1LB");
  f("is_Received2ndLoginBonus", m.is_Received2ndLoginBonus, "isR2LB");
  f("is_Received3rdLoginBonus", m.is_Received3rdLoginBonus, "isR3LB");
  f("is_Received4thLoginBonus", m.is_Received4thLoginBonus, "isR4LB");
  f("is_Received5thLoginBonus", m.is_Received5thLoginBonus, "isR5LB");
  f("is_Received6thLoginBonus", m.is_Received6thLoginBonus, "isR6LB");
  f("is_Received7thLoginBonus", m.is_Received7thLoginBonus, "isR7LB");
  f("is_ReceivedAutoExpeditionReward", m.is_ReceivedAutoExpeditionReward, "isRAutoER");
  f("mainAutoSkillEnhanceLimitLevel", within(m.mainAutoSkillEnhanceLimitLevel, 15, 20), "mASELL");
  f("subAutoSkillEnhanceLimitLevel", within(m.subAutoSkillEnhanceLimitLevel, 15, 20), "sASELL");
  f("skinGachaLimitCount", m.skinGachaLimitCount, "sGLC");
  for (size_t i = 0; i < std::size(homeLevels); ++i) f(homeLevels[i][0], m.skinHomeLevels[i], homeLevels[i][1]);
  f("is_RearMirewellOpened", m.is_RearMirewellOpened, "isRMWO");
  f("is_ReadTutorialRearMirewellPart", m.is_ReadTutorialRearMirewellPart, "isRTRMWP");
  f("rearDungeonSpeed", within(m.rearDungeonSpeed, 1, 20), "rDGS");
  f("openedEquipmentCanvasName", m.openedEquipmentCanvasName, "oECN");
  f("gemForgeLevel", m.gemForgeLevel, "gFL");
  if (f.reading()) GemForgeLevelCheck(m.gemForgeLevel);
  f("gemForgeCountInCurrentLevel", m.gemForgeCountInCurrentLevel, "gFLCICL");
  f("totalForgeCount", m.totalForgeCount, "tFC");
  f("is_ReadTutorial_RearPartyPart", m.is_ReadTutorial_RearPartyPart, "isRTRPP");
  f("is_ReadTutorial_RearDungeonPart", m.is_ReadTutorial_RearDungeonPart, "isRTRDP");
  f("autoBackUpWaitingDays", m.autoBackUpWaitingDays, "autoBUWD");
  f("totalLoginDays", m.totalLoginDays, "totalLoginDays");
  f("is_ReadTutorial_FoodProductionStartingPart", m.is_ReadTutorial_FoodProductionStartingPart, "is_RTFPSP");
  f("is_ReadTutorial_FoodTabPart", m.is_ReadTutorial_FoodTabPart, "is_RTFTP");
}

}  // namespace mirewell
