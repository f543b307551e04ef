// The others record: flags and counters of the features that have no record of their own.
#pragma once

#include "records/save_record.h"

namespace mirewell {

struct OthersData {
  std::string dataVersion;
  int restoreCount = 0;
  bool is_ConsumeDS = false;
  bool is_ConsumePS_Main = false;
  bool is_ConsumePS_Sub = false;
  bool is_ConsumeOM = false;
  int r5LimitCount = 0;
  int64_t gachaStoneAmount = 20;
  std::string standingCharaName;
  int gameSpeed = 1;
  int levelUpBurst = 1;
  bool is_AgreedTerms = false;
  bool is_OpeningComicRead = false;
  bool is_ReadTutorial_BeginningPart = false;
  bool is_ReadTutorial_DungeonAttackPart = false;
  bool is_ReadTutorial_HomePart = false;
  bool is_ReadTutorial_PartyPart = false;
  bool is_ReadTutorial_MirewellPart = false;
  bool is_Clear_ReceiveRC = false;
  bool is_Clear_ChangeGoalFloor = false;
  bool is_Clear_ReceiveRewardMainMission = false;
  bool is_Clear_ScarecrowUpgrade = false;
  bool is_Clear_LimitationClear = false;
  bool is_Clear_LookGameGuide = false;
  bool is_Clear_RestorationArtifact = false;
  bool is_Clear_RunSkipTo100Floor = false;
  bool is_Clear_AllTutorialMissionClear = false;
  bool is_Received_ReceiveRC = false;
  bool is_Received_ChangeGoalFloor = false;
  bool is_Received_ReceiveRewardMainMission = false;
  bool is_Received_ScarecrowUpgrade = false;
  bool is_Received_LimitationClear = false;
  bool is_Received_LookGameGuide = false;
  bool is_Received_RestorationArtifact = false;
  bool is_Received_RunSkipTo100Floor = false;
  bool is_Received_AllTutorialMissionClear = false;
  bool is_ReadTutorial_TDPart = false;
  bool is_ReadTutorial_WorldMapPart = false;
  bool is_ReadTutorial_ExpeditionPart = false;
  std::array<std::string, 3> trainingCharaNames;  // who trains at the left, centre and right scarecrow
  int loginTimeForWelcomeLoginBonus2023 = 0;
  bool is_Received1stLoginBonus = false;
  bool is_Received2ndLoginBonus = false;
  bool is_Received3rdLoginBonus = false;
  bool is_Received4thLoginBonus = false;
  bool is_Received5thLoginBonus = false;
  bool is_Received6thLoginBonus = false;
  bool is_Received7thLoginBonus = false;
  bool is_ReceivedAutoExpeditionReward = false;
  int mainAutoSkillEnhanceLimitLevel = 15;
  int subAutoSkillEnhanceLimitLevel = 15;
  int skinGachaLimitCount = 0;
  std::array<int, 7> skinHomeLevels{};  // the look that each skin shows at home, 0 before it first stood there
  bool is_RearMirewellOpened = false;
  bool is_ReadTutorialRearMirewellPart = false;
  int rearDungeonSpeed = 1;
  std::string openedEquipmentCanvasName;
  int gemForgeLevel = 1;
  int gemForgeCountInCurrentLevel = 0;
  int64_t totalForgeCount = 0;
  bool is_ReadTutorial_RearPartyPart = false;
  bool is_ReadTutorial_RearDungeonPart = false;
  int autoBackUpWaitingDays = 0;
  int totalLoginDays = 0;
  bool is_ReadTutorial_FoodProductionStartingPart = false;
  bool is_ReadTutorial_FoodTabPart = false;
};
void fields(Fields& f, OthersData& data);
SAVE_RECORD(OthersData, 11, "OthersKey", "OthersSavePath", "othersData", "othersData");

}  // namespace mirewell
