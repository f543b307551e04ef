/*
 * Gives the limitation record its field list and adds up its total difficulty. One table holds,
 * for each handicap, the member, its names in the save and in the cloud copy, and its upper
 * bounds, and both functions walk that table. A row added there is therefore stored, kept in range
 * and counted in the total at once.
 */
#include "records/limitation_data.h"

namespace mirewell {
namespace {

// The pointer to member lets a constant row serve any record: `m.*row.handicap` while walking
// fields, `this->*row.handicap` while summing.
struct HandicapRow {
  Handicap LimitationData::*handicap;
  const char *name, *difficultyName;
  const char *cloudName, *cloudDifficultyName;
  float highestValue;
  int highestDifficulty;
};
constexpr HandicapRow handicaps[] = {
    {&LimitationData::character_Attack_Down, "character_Attack_Down", "difficulty_Character_Attack_Down",  //
     "charaATT", "diffCharaATT", 0.45f, 3},
    {&LimitationData::character_Defense_Down, "character_Defense_Down", "difficulty_Character_Defense_Down",  //
     "charaDEF", "diffCharaDEF", 0.3f, 3},
    {&LimitationData::monster_Attack_UP, "monster_Attack_UP", "difficulty_Monster_Attack_UP",  //
     "monsATT", "diffMonsATT", 200, 4},
    {&LimitationData::monster_Defense_UP, "monster_Defense_UP", "difficulty_Monster_Defense_UP",  //
     "monsDEF", "diffMonsDEF", 800, 4},
    {&LimitationData::boss_Attack_UP, "boss_Attack_UP", "difficulty_boss_Attack_UP",  //
     "bossATT", "diffBossATT", 400, 4},
    {&LimitationData::boss_Defense_UP, "boss_Defense_UP", "difficulty_boss_Defense_UP",  //
     "bossDEF", "diffBossDEF", 1200, 4},
};

}  // namespace

// With everything at its upper bound the sum is 78 + 3 + 3 + 4 * 4 = 100, which is
// highestLimitationDifficulty. Raising a bound in the table means raising that constant too.
int LimitationData::total_Difficulty_Limitation() const {
  int total = difficulty_Return_Fix_Floor;
  for (const HandicapRow& row : handicaps) total += (this->*row.handicap).difficulty;
  return total;
}

void fields(Fields& f, LimitationData& m) {
  f("clear_Difficulty_Limitation", within(m.clear_Difficulty_Limitation, 0, highestLimitationDifficulty), "diff");
  f("receivedRewardClearDifficulty", within(m.receivedRewardClearDifficulty, 0, highestLimitationDifficulty),
    "received");
  int total = m.total_Difficulty_Limitation();  // computed, but stands in the file for whoever reads it
  // Whatever a load puts into `total` is dropped with the local, so a stored total never overrules
  // the levels.
  f("total_Difficulty_Limitation", total, "totalDiff");
  f("return_Fix_Floor", within(m.return_Fix_Floor, 100, 1000), "fix");
  f("difficulty_Return_Fix_Floor", within(m.difficulty_Return_Fix_Floor, 1, 78), "diffFix");
  for (const HandicapRow& row : handicaps) {
    Handicap& handicap = m.*row.handicap;
    f(row.name, within(handicap.value, 0, row.highestValue), row.cloudName);
    f(row.difficultyName, within(handicap.difficulty, 0, row.highestDifficulty), row.cloudDifficultyName);
  }
}

}  // namespace mirewell
