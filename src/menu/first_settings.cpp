// Settings that the player has not chosen yet get their first value at the start.
#include "records/menu_data.h"
#include "records/player_data.h"

namespace mirewell {
namespace {

void setFirstVoiceVolume() {
  MenuData& menu = saved<MenuData>();
  if (menu.is_InitialVoiceVolumeAdjustment) return;
  menu.voiceVolume = 100;
  menu.is_InitialVoiceVolumeAdjustment = true;
}

const bool setsVoiceVolume = repairAtStart(setFirstVoiceVolume);

}  // namespace
}  // namespace mirewell
