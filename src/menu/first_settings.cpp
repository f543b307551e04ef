#include "menu/first_settings.h"

#include "core/player_data.h"
#include "menu/menu_data.h"
#include "menu/others_data.h"
#include "party/party_member.h"

namespace mirewell {
namespace {

void setFirstVoiceVolume() {
  MenuModel& menu = saved<MenuData>().menuData;
  if (menu.is_InitialVoiceVolumeAdjustment) return;
  menu.voiceVolume = 100;
  menu.is_InitialVoiceVolumeAdjustment = true;
}

const bool fillsTrainingGround = repairAtStart(110, TrainingCharaCheck);
const bool setsVoiceVolume = repairAtStart(130, setFirstVoiceVolume);

}  // namespace

void TrainingCharaCheck() {
  OthersDataModel& others = saved<OthersData>().othersData;
  const FrontParty& party = saved<PartyMember>().partyMember.frontParty();
  std::string* places[] = {&others.trainingCharaName_1st, &others.trainingCharaName_2nd, &others.trainingCharaName_3rd};
  for (size_t i = 0; i < std::size(places); ++i) {
    if (places[i]->empty()) *places[i] = party[i].value_or("");
  }
}

}  // namespace mirewell
