// The limitation record: the handicaps that the player puts on runs of the main dungeon, and what was cleared with
// them.
#pragma once

#include "records/save_record.h"

namespace mirewell {

constexpr int highestLimitationDifficulty = 100;

struct Handicap {
  float value = 0;
  int difficulty = 0;  // its level, and what it adds to the total
};

struct LimitationData {
  int clear_Difficulty_Limitation = 0;    // the highest total that a run has cleared
  int receivedRewardClearDifficulty = 0;  // steps of difficulty whose reward was received
  int return_Fix_Floor = 100;             // the party must come back from here
  int difficulty_Return_Fix_Floor = 1;
  Handicap character_Attack_Down, character_Defense_Down;  // shares of the party's stats
  Handicap monster_Attack_UP, monster_Defense_UP;          // amounts
  Handicap boss_Attack_UP, boss_Defense_UP;

  int total_Difficulty_Limitation() const;
};
void fields(Fields& f, LimitationData& data);
SAVE_RECORD(LimitationData, 6, "LimitationKey", "LimitationSavePath", "limitationData", "limitationData");

}  // namespace mirewell
