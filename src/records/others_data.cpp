/*
 * Lists the fields of the others record and holds the names that its arrays have in the save and
 * in the cloud copy. Each table of names matches its array index for index, and the loops in
 * `fields` pair them up. The book missions' names are put together from a prefix and a table
 * entry, and `storedName` lends the same entries to the reader of old saves. The gem forge level
 * is the one number without a range in the list; it has its own check, which also logs.
 */
#include "records/others_data.h"

#include <algorithm>

#include "core/log_sink.h"
#include "engine/log.h"
#include "records/mending.h"
#include "records/skin_data.h"

namespace mirewell {
namespace {

// The loop runs to the length of this table, so trainingCharaNames needs at least as many elements
// as there are rows.
constexpr const char* trainees[][2] = {
    {"trainingCharaName_1st", "tCN1"}, {"trainingCharaName_2nd", "tCN2"}, {"trainingCharaName_3rd", "tCN3"}};
// A row's place is its index in skinHomeLevels. Swapping two rows would load one skin's level into
// another's, so the order here and the use of that array must change together.
constexpr const char* homeLevels[][2] = {{"vavadChristmasSkin2023_HomeLevel", "yCS2023HL"},
                                         {"newYearSchneeAndTsubaki2023_HomeLevel", "nYSAT2023HL"},
                                         {"feeAndSitriAfternoonTea2024_HomeLevel", "fASAT2024HL"},
                                         {"quennaSkin2024_HomeLevel", "qS2024HL"},
                                         {"prauAndMerleAndMomoSkin_HomeLevel", "mAMAPHL"},
                                         {"noelAndMashiroSkin_HomeLevel", "nAMSHL"},
                                         {"easterAiraSkin_HomeLevel", "eAiraHL"}};
// Indexed by the value of a BookMission, so the rows must stand in the order of its enumerators.
constexpr const char* bookNames[bookMissionCount][2] = {
    {"ReceiveRC", "RRC"},          {"ChangeGoalFloor", "CGF"},       {"ReceiveRewardMainMission", "RRMM"},
    {"ScarecrowUpgrade", "SU"},    {"LimitationClear", "LC"},        {"LookGameGuide", "LGG"},
    {"RestorationArtifact", "RA"}, {"RunSkipTo100Floor", "RST100F"}, {"AllTutorialMissionClear", "ATMC"}};
// Row 0 is the first day's gift, so day n is found at index n - 1.
constexpr const char* welcomeGifts[welcomeDays][2] = {
    {"is_Received1stLoginBonus", "isR1LB"}, {"is_Received2ndLoginBonus", "isR2LB"},
    {"is_Received3rdLoginBonus", "isR3LB"}, {"is_Received4thLoginBonus", "isR4LB"},
    {"is_Received5thLoginBonus", "isR5LB"}, {"is_Received6thLoginBonus", "isR6LB"},
    {"is_Received7thLoginBonus", "isR7LB"}};

// `mark` chooses which of the two flags is walked, so one loop serves both. For the first mission,
// "is_Clear_" and "ReceiveRC" give "is_Clear_ReceiveRC", and in the cloud copy "isC" and "RRC"
// give "isCRRC".
void bookFields(Fields& f, OthersData& m, bool MissionMarks::*mark, const std::string& start,
                const std::string& cloudStart) {
  for (size_t i = 0; i < bookMissionCount; ++i) {
    // The joined strings live only until the end of this statement, so their pointers are good for
    // this call alone.
    f((start + bookNames[i][0]).c_str(), m.bookMissions[i].*mark, (cloudStart + bookNames[i][1]).c_str());
  }
}

// An earlier version counted on beyond the forge's last level.
void GemForgeLevelCheck(int& level) {
  constexpr int lastLevel = 7;
  // Logs before the level is changed, since the message carries the old value: a 9 is reported as
  // 9 and then becomes 7.
  if (level > lastLevel) {
    logError(fill("ユーザーID：{0}さんの錬成レベルが{1}になっているため7に修正しました。",
                  {logIdentity().userId, std::to_string(level)}));
  }
  // Works at both ends, but the lower one is silent: a 0 becomes 1 without a log line.
  level = std::clamp(level, 1, lastLevel);
}

}  // namespace

// Gives the bare middle part, without prefix or ending. The table is indexed without a check, so
// `mission` must be below bookMissionCount.
std::string storedName(BookMission mission) { return bookNames[static_cast<size_t>(mission)][0]; }

void fields(Fields& f, OthersData& m) {
  f("dataVersion", m.dataVersion, "ver");
  f("restoreCount", counted(m.restoreCount), "restore");
  f("is_ConsumeDS", m.is_ConsumeDS, "isCDS");
  f("is_ConsumePS_Main", m.is_ConsumePS_Main, "isCPSM");
  f("is_ConsumePS_Sub", m.is_ConsumePS_Sub, "isCPSS");
  f("is_ConsumeOM", m.is_ConsumeOM, "isCOM");
  f("r5LimitCount", counted(m.r5LimitCount), "r5LC");
  f("gachaStoneAmount", counted(m.gachaStoneAmount), "gSA");
  f("standingCharaName", m.standingCharaName, "sCN");
  f("gameSpeed", within(m.gameSpeed, 1, 20), "gS");
  f("levelUpBurst", within(m.levelUpBurst, 1, 10), "lUB");
  f("is_AgreedTerms", m.is_AgreedTerms, "terms");
  f("is_OpeningComicRead", m.is_OpeningComicRead, "isOCR");
  f("is_ReadTutorial_BeginningPart", m.is_ReadTutorial_BeginningPart, "isRTB");
  f("is_ReadTutorial_DungeonAttackPart", m.is_ReadTutorial_DungeonAttackPart, "isRTD");
  f("is_ReadTutorial_HomePart", m.is_ReadTutorial_HomePart, "isRTH");
  f("is_PaidTutorial_HomePart", m.is_PaidTutorial_HomePart, "isPTH");
  f("is_ReadTutorial_PartyPart", m.is_ReadTutorial_PartyPart, "isRTP");
  f("is_ReadTutorial_MirewellPart", m.is_ReadTutorial_MirewellPart, "isRTMW");
  bookFields(f, m, &MissionMarks::cleared, "is_Clear_", "isC");
  bookFields(f, m, &MissionMarks::received, "is_Received_", "isR");
  f("is_ReadTutorial_TDPart", m.is_ReadTutorial_TDPart, "isRTTD");
  f("is_ReadTutorial_WorldMapPart", m.is_ReadTutorial_WorldMapPart, "isRTWM");
  f("is_ReadTutorial_ExpeditionPart", m.is_ReadTutorial_ExpeditionPart, "isRTE");
  for (size_t i = 0; i < std::size(trainees); ++i) f(trainees[i][0], m.trainingCharaNames[i], trainees[i][1]);
  bool unused = false;  // always part of the cloud copy
  // With no name for the save, the entry belongs to the cloud copy alone. A value read from there
  // lands in the local and is dropped.
  f(nullptr, unused, "isOAS10TSR");
  f("loginTimeForWelcomeLoginBonus2023", counted(m.loginTimeForWelcomeLoginBonus2023), "lTFWLB2023");
  for (size_t i = 0; i < welcomeDays; ++i) f(welcomeGifts[i][0], m.welcomeGiftsReceived[i], welcomeGifts[i][1]);
  f("is_ReceivedAutoExpeditionReward", m.is_ReceivedAutoExpeditionReward, "isRAutoER");
  f("mainAutoSkillEnhanceLimitLevel", within(m.mainAutoSkillEnhanceLimitLevel, 15, 20), "mASELL");
  f("subAutoSkillEnhanceLimitLevel", within(m.subAutoSkillEnhanceLimitLevel, 15, 20), "sASELL");
  f("skinGachaLimitCount", counted(m.skinGachaLimitCount), "sGLC");
  // All skins share one upper bound, highestSkinLevel; 0 is allowed as well.
  for (size_t i = 0; i < std::size(homeLevels); ++i)
    f(homeLevels[i][0], within(m.skinHomeLevels[i], 0, highestSkinLevel), homeLevels[i][1]);
  f("is_RearMirewellOpened", m.is_RearMirewellOpened, "isRMWO");
  f("is_ReadTutorialRearMirewellPart", m.is_ReadTutorialRearMirewellPart, "isRTRMWP");
  f("rearDungeonSpeed", within(m.rearDungeonSpeed, 1, 20), "rDGS");
  f("openedEquipmentCanvasName", m.openedEquipmentCanvasName, "oECN");
  f("gemForgeLevel", m.gemForgeLevel, "gFL");
  // Must come right after the level is read. On writing, the level goes out as it is and nothing
  // is logged.
  if (f.reading()) GemForgeLevelCheck(m.gemForgeLevel);
  // Not touched when the check lowers the level: a record cut from 9 to 7 keeps the count it was
  // stored with.
  f("gemForgeCountInCurrentLevel", counted(m.gemForgeCountInCurrentLevel), "gFLCICL");
  f("totalForgeCount", counted(m.totalForgeCount), "tFC");
  f("is_ReadTutorial_RearPartyPart", m.is_ReadTutorial_RearPartyPart, "isRTRPP");
  f("is_ReadTutorial_RearDungeonPart", m.is_ReadTutorial_RearDungeonPart, "isRTRDP");
  f("autoBackUpWaitingDays", counted(m.autoBackUpWaitingDays), "autoBUWD");
  // The cloud name is the full save name here, unlike the short ones around it. Shortening it
  // would no longer match the cloud copies already stored.
  f("totalLoginDays", counted(m.totalLoginDays), "totalLoginDays");
  f("is_ReadTutorial_FoodProductionStartingPart", m.is_ReadTutorial_FoodProductionStartingPart, "is_RTFPSP");
  f("is_ReadTutorial_FoodTabPart", m.is_ReadTutorial_FoodTabPart, "is_RTFTP");
}

}  // namespace mirewell
