/*
 * Keeps a run's goal, price and start in step with the player's switches. DungeonChoice holds
 * references into the saved record, so the same code serves both dungeons and writes straight to
 * their fields. Goals go through setGoal, which sets the price along with them. Limitation and
 * skip exclude each other: the first fixes the goal, the second gives it a lower bound.
 */
#include "dungeon/run/dungeon_entry.h"

#include <algorithm>

#include "dungeon/run/floor_skip.h"

namespace mirewell {
namespace {

constexpr int floorsPerStamina = 5, dearestRun = 200;
constexpr int skipStep = 100;

}  // namespace

// The order must follow DungeonChoice's fields; two swapped ints or bools would compile unnoticed.
DungeonChoice mainDungeonOf(DungeonAttackData& m, OthersData& others) {
  return {m.highest_Reached_Floor, m.the_Goal_Floor,       m.consume_Stamina_Value, others.gameSpeed,
          m.is_AutoModeActive,     m.is_DungeonSkipActive, m.is_ChangedSkipFloor};
}

DungeonChoice rearDungeonOf(DungeonAttackData& m, OthersData& others) {
  return {.highest = m.rearHighestReachedFloor,
          .goal = m.rearTheGoalFloor,
          .price = m.rearConsumeStaminaValue,
          .speed = others.rearDungeonSpeed,
          .autoMode = m.is_RearAutoModeActive,
          .skip = m.is_RearDungeonSkipActive,
          .skipsLower = m.is_RearChangedSkipFloor,
          .priceFactor = 3,
          .lastFloor = lastRearFloor,
          .limitable = false};
}

// Rounds up, and caps before the factor: goal 101 costs 21, or 63 in the rear dungeon, and no run
// costs more than 200 or 600.
int staminaPrice(const DungeonChoice& dungeon, int goal) {
  return std::clamp((goal + floorsPerStamina - 1) / floorsPerStamina, 1, dearestRun) * dungeon.priceFactor;
}

int dungeonSkipFloor(const DungeonChoice& dungeon) { return dungeon.highest - (dungeon.skipsLower ? skipStep : 0); }

void DungeonEntry::setGoal(int floor) {
  dungeon_.goal = std::clamp(floor, 1, dungeon_.lastFloor);
  dungeon_.price = staminaPrice(dungeon_, dungeon_.goal);
}

int DungeonEntry::lowestGoal() const { return startFloor(dungeonSkipFloor(dungeon_)); }

EntryAlert DungeonEntry::chooseGoal(int floor) {
  // Counts even when the limitation then puts the goal back.
  others_.mission(BookMission::ChangeGoalFloor).cleared = true;
  if (limited()) {
    setGoal(limitation_.return_Fix_Floor);
    return EntryAlert::fix_Floor_Alert;
  }
  setGoal(floor);
  if (!dungeon_.skip || floor >= lowestGoal()) return EntryAlert::None;
  setGoal(lowestGoal());
  return EntryAlert::skipFloorAlert;
}

EntryAlert DungeonEntry::switchSkip() {
  if (dungeon_.highest < skipStep) return EntryAlert::button_SkipAttentionMessage;
  // Only turning the skip on meets this check; turning it off brings no conflict.
  if (!dungeon_.skip && limited()) return EntryAlert::skipAndLimitationAlert;
  dungeon_.skip = !dungeon_.skip;
  if (dungeon_.skip) setGoal(std::max(dungeon_.goal, lowestGoal()));
  return EntryAlert::None;
}

EntryAlert DungeonEntry::switchLimitation() {
  if (!limited() && dungeon_.skip) return EntryAlert::skipAndLimitationAlert;
  model_.is_Limitation_Enable = !model_.is_Limitation_Enable;
  // limited() reads the switch just turned. Turning it off leaves the goal as it was.
  if (limited()) setGoal(limitation_.return_Fix_Floor);
  return EntryAlert::None;
}

// From 200 on, so that the lower skip floor is still at least 100.
bool DungeonEntry::canSkipLower() const { return dungeon_.highest >= 2 * skipStep; }

void DungeonEntry::switchSkipFloor() {
  dungeon_.skipsLower = !dungeon_.skipsLower;
  if (!limited()) setGoal(std::max(dungeon_.goal, lowestGoal()));
}

EntryAlert DungeonEntry::refresh() {
  EntryAlert alert = EntryAlert::None;
  if (dungeon_.skip && limited()) {  // from an early version's save
    dungeon_.skip = false;
    alert = EntryAlert::skipAndLimitationAlert;
  }
  int goal = dungeon_.goal;
  if (limited()) goal = limitation_.return_Fix_Floor;
  if (dungeon_.skip) goal = std::max(goal, lowestGoal());
  // Set even when the goal is unchanged, since this also reckons the price anew.
  setGoal(goal);
  return alert;
}

bool canEnter(int price, const StaminaNewData& stamina, std::span<const PartyFrame> party) {
  return stamina.staminaCurrentValue >= price && anyoneIn(party);
}

}  // namespace mirewell
