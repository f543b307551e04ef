/*
 * Switches the party screen between front and rear party, and sells further rear frames after a
 * question. The two buttons store the chosen side before turning to it, and onEnable restores that
 * side when the screen returns. Both ways end in turnTo, which keeps buttons, titles and party in
 * step.
 */
#include "party/rear_party_screen.h"

#include "frame/question.h"
#include "party/rear_frames.h"
#include "records/dungeon_attack_data.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

bool hasRearParty() { return saved<DungeonAttackData>().highest_Reached_Floor >= lastDungeonFloor; }

}  // namespace

void FrontOrRearChecker::onEnable() {
  // A stored rear side counts only while the floor condition holds; otherwise the front is shown.
  const bool rear = hasRearParty() && saved<PartyMember>().is_RearPartyOpened;
  turnTo(rear ? Formation::Side::Rear : Formation::Side::Front);
}

void FrontOrRearChecker::Button_ToRearParty() {
  saved<PartyMember>().is_RearPartyOpened = true;
  saveSoon();
  turnTo(Formation::Side::Rear);
}

void FrontOrRearChecker::Button_ToFrontParty() {
  saved<PartyMember>().is_RearPartyOpened = false;
  saveSoon();
  turnTo(Formation::Side::Front);
}

void FrontOrRearChecker::turnTo(Formation::Side side) {
  // Of the unlock image and the two buttons exactly one is visible: the image while the rear party
  // is unavailable, otherwise the button to the other side.
  const bool available = hasRearParty(), rear = side == Formation::Side::Rear;
  present(object(), {{"afterFloor1000ClearUnlockImage", !available},
                     {"buttonToRearParty", available && !rear},
                     {"buttonToFrontParty", available && rear},
                     {"formationButtons", !rear},
                     {"rearPartyTitle", rear},
                     {"frontParty_Parent", !rear},
                     {"rearParty_Parent", rear}});
  growthWindows->closeAll();
  party->turnTo(side);
  // The flag is only read here, so each turn to the rear starts the tutorial until the flag is
  // set.
  if (rear && !saved<OthersData>().is_ReadTutorial_RearPartyPart) object().act("Run_TutorialRearPartyPart");
}

// --- closed frames ---------------------------------------------------------------------------------------------------

Task<> RearPartyFrameUnlockDirector::Button_OpenUnlockFrameScreen() {
  const int open = saved<PartyMember>().openRearFrames();
  const Question question{.title = "編成枠の解放",
                          .text = "碧霊石を使って、裏編成の枠を\nひとつ増やしますか？",
                          .changes = {{"編成枠", std::to_string(open), std::to_string(open + 1)}},
                          .price = {{Currency::BlueSpriteStone, priceOfNextRearFrame().value_or(0)}},
                          .yes = "解放する"};
  // The price above is only for display. buyNextRearFrame looks it up again and charges nothing
  // when no frame is left.
  if (co_await ask(question)) co_await buyNextRearFrame();
}

}  // namespace mirewell
