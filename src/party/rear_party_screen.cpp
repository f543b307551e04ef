#include "party/rear_party_screen.h"

#include "dungeon/run/dungeon_attack_data.h"
#include "economy/purse.h"
#include "menu/others_data.h"
#include "party/rear_frames.h"

namespace mirewell {
namespace {

bool hasRearParty() { return saved<DungeonAttackData>().dungeonAttackModel.highest_Reached_Floor >= lastDungeonFloor; }

}  // namespace

void FrontOrRearChecker::onEnable() {
  const bool rear = hasRearParty() && saved<PartyMember>().partyMember.is_RearPartyOpened;
  turnTo(rear ? Formation::Side::Rear : Formation::Side::Front);
}

void FrontOrRearChecker::Button_ToRearParty() {
  saved<PartyMember>().partyMember.is_RearPartyOpened = true;
  launch(save<PartyMember>());
  turnTo(Formation::Side::Rear);
}

void FrontOrRearChecker::Button_ToFrontParty() {
  saved<PartyMember>().partyMember.is_RearPartyOpened = false;
  launch(save<PartyMember>());
  turnTo(Formation::Side::Front);
}

void FrontOrRearChecker::turnTo(Formation::Side side) {
  const bool available = hasRearParty(), rear = side == Formation::Side::Rear;
  afterFloor1000ClearUnlockImage->show(!available);
  buttonToRearParty->show(available && !rear);
  buttonToFrontParty->show(available && rear);
  formationButtons->show(!rear);
  rearPartyTitle->show(rear);
  frontParty_Parent->show(!rear);
  rearParty_Parent->show(rear);
  growthWindows->closeAll();
  party->turnTo(side);
  if (rear && !saved<OthersData>().othersData.is_ReadTutorial_RearPartyPart) object().act("Run_TutorialRearPartyPart");
}

// --- closed frames ---------------------------------------------------------------------------------------------------

void RearPartyFrameUnlockDirector::show(bool open) {
  unlockFrameScreen_Parent->show(open);
  rainbowCrystalFrame->show(!open);
  blueSpritStoneFrame->show(open);
}

void RearPartyFrameUnlockDirector::Button_OpenUnlockFrameScreen() {
  const int64_t price = priceOfNextRearFrame().value_or(0);
  ConsumeBlueSpritStoneCount_TMP->set(std::to_string(price));
  button_RunUnlockFrame->setPressable(purse().covers(Currency::BlueSpriteStone, price));
  show(true);
}

void RearPartyFrameUnlockDirector::Button_RunUnlockFrame() {
  show(false);
  launch(buyNextRearFrame());
}

}  // namespace mirewell
