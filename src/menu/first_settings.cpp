#include "menu/first_settings.h"

#include "records/menu_data.h"
#include "records/others_data.h"
#include "records/party_member.h"
#include "records/player_data.h"

namespace mirewell {
namespace {

void setFirstVoiceVolume() {
  MenuData& menu = saved<MenuData>();
  if (menu.is_InitialVoiceVolumeAdjustment) return;
  menu.voiceVolume = 100;
  menu.is_InitialVoiceVolumeAdjustment = true;
}

const bool fillsTrainingGround = repairAtStart(110, TrainingCharaCheck);
const bool setsVoiceVolume = repairAtStart(130, setFirstVoiceVolume);

}  // namespace

void TrainingCharaCheck() {
  OthersData& others = saved<OthersData>();
  const FrontParty& party = saved<PartyMember>().frontParty();
  std::string* places[] = {&others.trainingCharaName_1st, &others.trainingCharaName_2nd, &others.trainingCharaName_3rd};
  for (size_t i = 0; i < std::size(places); ++i) {
    if (places[i]->empty()) *places[i] = party[i].value_or("");
  }
}

}  // namespace mirewell
