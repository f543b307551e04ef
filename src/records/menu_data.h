// The menu record: the player's settings, and what the menu remembers of itself.
#pragma once

#include "records/save_record.h"

namespace mirewell {

// Sizes both is_ClickedLink and the table of names in the field list. A new link needs this number
// raised and a row added there at the same place.
constexpr size_t linkCount = 6;

// The initial values are the settings in force until a save is read: both result switches on,
// music and effects at 60, the voice at 0.
struct MenuData {
  bool is_EventScreen_Active = false;
  bool is_SaveDataProtectionScreen_Active = false;
  bool is_PushNoticeScreen_Active = false;
  bool is_GuideScreen_Active = false;
  bool is_CustomerSupportScreen_Active = false;
  bool is_CreditScreen_Active = false;
  bool is_CollaborationScreen_Active = false;
  bool is_StoryScreen_Active = false;
  bool is_ALLPushNotice_Active = false;
  bool is_Stamina_PushNotice_Active = false;
  bool is_Scarecrow_PushNotice_Active = false;
  bool is_AllRowScroll_FlagForMenuData = false;
  bool is_ResultEffect_Active = true;
  bool is_ResultSE_Active = true;
  bool is_AdventureRecordOpen_Active = false;
  bool is_FailedButAutoModeActive = false;
  bool is_BuffEffectDisplayActive = false;
  int BGMVolume = 60;
  int SEVolume = 60;
  int voiceVolume = 0;
  bool is_InitialVoiceVolumeAdjustment = false;
  // The braces start every flag as false; without them a default-built record would hold
  // undetermined values.
  std::array<bool, linkCount> is_ClickedLink{};  // in the order of their names in the save
  bool is_ReceivedCollaboCafeBonus = false;
  int daysLeftForUpload = 0;
  int daysSinceTakeOverDataCreation = 0;
};
void fields(Fields& f, MenuData& data);
SAVE_RECORD(MenuData, 12, "MenuKey", "MenuSavePath", "menuData", "menuData");

}  // namespace mirewell
