/*
 * Lists the fields of the menu record, each with its name in the save and a shorter one for the
 * cloud copy. Switches pass as they are, while numbers get a range. The reader of old saves walks
 * the same list for its menu entry, so a name changed here changes what is found there too.
 */
#include "records/menu_data.h"

#include "records/mending.h"

namespace mirewell {

void fields(Fields& f, MenuData& m) {
  f("is_EventScreen_Active", m.is_EventScreen_Active, "isEvent");
  f("is_SaveDataProtectionScreen_Active", m.is_SaveDataProtectionScreen_Active, "isSDP");
  f("is_PushNoticeScreen_Active", m.is_PushNoticeScreen_Active, "isPN");
  f("is_GuideScreen_Active", m.is_GuideScreen_Active, "isGuide");
  f("is_CustomerSupportScreen_Active", m.is_CustomerSupportScreen_Active, "isCS");
  f("is_CreditScreen_Active", m.is_CreditScreen_Active, "isCredit");
  f("is_CollaborationScreen_Active", m.is_CollaborationScreen_Active, "isCollabo");
  f("is_StoryScreen_Active", m.is_StoryScreen_Active, "isStory");
  f("is_ALLPushNotice_Active", m.is_ALLPushNotice_Active, "isAPN");
  f("is_Stamina_PushNotice_Active", m.is_Stamina_PushNotice_Active, "isStamina");
  f("is_Scarecrow_PushNotice_Active", m.is_Scarecrow_PushNotice_Active, "isScarecrow");
  f("is_AllRowScroll_FlagForMenuData", m.is_AllRowScroll_FlagForMenuData, "isARS");
  f("is_ResultEffect_Active", m.is_ResultEffect_Active, "isRE");
  f("is_ResultSE_Active", m.is_ResultSE_Active, "isRS");
  f("is_AdventureRecordOpen_Active", m.is_AdventureRecordOpen_Active, "isAR");
  f("is_FailedButAutoModeActive", m.is_FailedButAutoModeActive, "isFailed");
  f("is_BuffEffectDisplayActive", m.is_BuffEffectDisplayActive, "isBEDA");
  f("BGMVolume", within(m.BGMVolume, 0, 100), "bgm");
  f("SEVolume", within(m.SEVolume, 0, 100), "se");
  f("voiceVolume", within(m.voiceVolume, 0, 100), "voice");
  f("is_InitialVoiceVolumeAdjustment", m.is_InitialVoiceVolumeAdjustment, "isIVVA");
  // A row's place is its index in is_ClickedLink, so swapping two rows would hand one link's flag
  // to another. The spelling of each name is part of the save format. A row too many does not
  // compile, but a row too few would leave null names for the loop below.
  constexpr const char* links[linkCount][2] = {
      {"is_Clicked_OfficialTwitterLink", "isOT"}, {"is_Clicked_QuennaChannelLink", "isQC"},
      {"is_Clicked_YorraTwitterLink", "isYT"},    {"is_Cliecked_QuillmoorLink", "isPA"},
      {"is_Clicked_DovrinTwitterLink", "isDTwi"}, {"is_Clicked_SethraYoutubeChannelLink", "isCSYC"}};
  for (size_t i = 0; i < linkCount; ++i) f(links[i][0], m.is_ClickedLink[i], links[i][1]);
  f("is_ReceivedCollaboCafeBonus", m.is_ReceivedCollaboCafeBonus, "isRCCB");
  // May lie below zero: -5 is kept as it is, which `counted` would not allow. Only the upper end
  // is tight.
  f("daysLeftForUpload", within(m.daysLeftForUpload, -mostCounted, 30), "dLFU");
  f("daysSinceTakeOverDataCreation", counted(m.daysSinceTakeOverDataCreation), "dSTODC");
}

}  // namespace mirewell
