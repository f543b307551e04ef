// The menu record: the player's settings, and what the menu remembers of itself.
#pragma once

#include "core/save_record.h"

namespace mirewell {

// The first eight flags tell which menu tab was open last; Menu_TabDirector sets one and clears
// the others.
struct MenuModel {
  bool is_EventScreen_Active = false;
  bool is_SaveDataProtectionScreen_Active = false;
  bool is_PushNoticeScreen_Active = false;
  bool is_GuideScreen_Active = false;
  bool is_CustomerSupportScreen_Active = false;
  bool is_CreditScreen_Active = false;
  bool is_CollaborationScreen_Active = false;
  bool is_StoryScreen_Active = false;
  // Cleared as soon as the stamina or scarecrow notice is switched off. Switching one of them on
  // does not set it again.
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
  // Starts at 0 but becomes 100 at the first start.
  int voiceVolume = 0;
  // Set together with that 100, so that the volume is given once and a later choice of the player,
  // even 0, stays.
  bool is_InitialVoiceVolumeAdjustment = false;
  bool is_Clicked_OfficialTwitterLink = false;
  bool is_Clicked_QuennaChannelLink = false;
  bool is_Clicked_YorraTwitterLink = false;
  bool is_Cliecked_QuillmoorLink = false;
  bool is_ReceivedCollaboCafeBonus = false;
  bool is_Clicked_DovrinTwitterLink = false;
  bool is_Clicked_SethraYoutubeChannelLink = false;
  int daysLeftForUpload = 0;
  int daysSinceTakeOverDataCreation = 0;
};

struct MenuData {
  MenuModel menuData;
};
void fields(Fields& f, MenuData& data);
SAVE_RECORD(MenuData, 12, "MenuKey", "MenuSavePath");

}  // namespace mirewell
