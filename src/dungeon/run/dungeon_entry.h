// The entry to a dungeon: how far the next run goes, what it costs, and where it starts.
#pragma once

#include <span>

#include "records/dungeon_attack_data.h"
#include "records/limitation_data.h"
#include "records/others_data.h"
#include "records/party_member.h"
#include "records/stamina_data.h"

namespace mirewell {

// The settings of one of the two dungeons, inside their common record.
struct DungeonChoice {
  int &highest, &goal, &price, &speed;
  bool &autoMode, &skip, &skipsLower;
  int priceFactor = 1;
  int lastFloor = lastDungeonFloor;
  bool limitable = true;  // the limitation counts in it
};
DungeonChoice mainDungeonOf(DungeonAttackData& dungeon, OthersData& others);
DungeonChoice rearDungeonOf(DungeonAttackData& dungeon, OthersData& others);

// Why a choice was changed back or refused.
enum class EntryAlert {
  None,
  fix_Floor_Alert,              // the limitation fixes the goal
  skipFloorAlert,               // a run that skips cannot end below its start
  skipAndLimitationAlert,       // one of the two at a time
  button_SkipAttentionMessage,  // nothing to skip before floor 100
};

// Runs to a goal cost a fifth of it.
int staminaPrice(const DungeonChoice& dungeon, int goal);
// The floor that the skip goes by. The run then starts on the full hundred at or below it.
int dungeonSkipFloor(const DungeonChoice& dungeon);

class DungeonEntry {
 public:
  DungeonEntry(DungeonAttackData& dungeon, const LimitationData& limitation, OthersData& others,
               const DungeonChoice& choice)
      : model_(dungeon), dungeon_(choice), limitation_(limitation), others_(others) {}

  // Each gives the alert to show. The record is to be saved after each.
  EntryAlert chooseGoal(int floor);
  EntryAlert switchSkip();
  EntryAlert switchLimitation();
  void switchSkipFloor();  // a hundred floors lower, or back
  bool canSkipLower() const;
  // Brings the goal and its price in line with the switches, as when the window opens or the highest floor has risen.
  EntryAlert refresh();
  bool goalIsOutdated() const { return limited() && dungeon_.goal != limitation_.return_Fix_Floor; }
  int lowestGoal() const;  // of a run that skips

 private:
  void setGoal(int floor);
  bool limited() const { return dungeon_.limitable && model_.is_Limitation_Enable; }

  DungeonAttackData& model_;
  DungeonChoice dungeon_;
  const LimitationData& limitation_;
  OthersData& others_;
};

// Whether the run can be entered: with enough stamina and with anyone in the party.
bool canEnter(int price, const StaminaNewData& stamina, std::span<const PartyFrame> party);

}  // namespace mirewell
