/*
 * Stores in the saved party record which side of the dungeon is offered, and derives the home
 * screen's four buttons from it.
 */
#include "dungeon/screens/dungeon_switch.h"

#include "records/dungeon_attack_data.h"
#include "records/party_member.h"

namespace mirewell {

void DungeonButtonChange::offerRear(bool rear) {
  saved<PartyMember>().is_RearPartyOpened = rear;
  DungeonButtonCheck();
  saveSoon();
}

void DungeonButtonChange::DungeonButtonCheck() {
  const bool rear = saved<PartyMember>().is_RearPartyOpened;
  const bool opened = saved<DungeonAttackData>().highest_Reached_Floor >= lastDungeonFloor;
  // The way back does not depend on the highest floor, so the rear side can always be left.
  present(object(), {{"dungeonButton", !rear},
                     {"rearDungeonButton", rear},
                     {"changeDungeonButtonToRear", opened && !rear},
                     {"changeDungeonButtonFromRear", rear}});
}

}  // namespace mirewell
