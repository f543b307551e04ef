// The others record: flags and counters of the features that have no record of their own.
#pragma once

#include "records/mission_marks.h"
#include "records/save_record.h"

namespace mirewell {

// The beginner's book of missions, in the order of its page.
enum class BookMission {
  ReceiveRC,
  ChangeGoalFloor,
  ReceiveRewardMainMission,
  ScarecrowUpgrade,
  LimitationClear,
  LookGameGuide,
  RestorationArtifact,
  RunSkipTo100Floor,
  AllTutorialMissionClear
};
constexpr size_t bookMissionCount = 9;
std::string storedName(BookMission mission);  // what follows "is_Clear_" and "is_Received_" in a save

constexpr size_t welcomeDays = 7;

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
  bool is_PaidTutorial_HomePart = false;  // its gold comes before its end
  bool is_ReadTutorial_PartyPart = false;
  bool is_ReadTutorial_MirewellPart = false;
  std::array<MissionMarks, bookMissionCount> bookMissions;
  bool is_ReadTutorial_TDPart = false;
  bool is_ReadTutorial_WorldMapPart = false;
  bool is_ReadTutorial_ExpeditionPart = false;
  std::array<std::string, 3> trainingCharaNames;  // who trains at the left, centre and right scarecrow
  int loginTimeForWelcomeLoginBonus2023 = 0;
  std::array<bool, welcomeDays> welcomeGiftsReceived{};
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

  MissionMarks& mission(BookMission which) { return bookMissions[static_cast<size_t>(which)]; }
  const MissionMarks& mission(BookMission which) const { return bookMissions[static_cast<size_t>(which)]; }
};
void fields(Fields& f, OthersData& data);
SAVE_RECORD(OthersData, 11, "OthersKey", "OthersSavePath", "othersData", "othersData");

}  // namespace mirewell
