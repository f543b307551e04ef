// Fights total war without a window and writes docs/total_war.md: the ranks that armies reach, and who deals how much.
#include <algorithm>
#include <cstdio>

#include "characters/growth.h"
#include "report.h"
#include "start/program.h"
#include "total_war/purification.h"
#include "total_war/war_battle.h"

namespace {

using namespace mirewell;

constexpr const char* usage = R"(war_report > docs/total_war.md
  Prints the ranks that armies reach in total war, and who deals how much.
)";

// The text ends with the table's separator row and no line break. puts adds the break, so the
// first row from printRanks lands directly below; anything printed in between would split the
// table.
constexpr const char* introduction = R"(# How total war plays

Written by a tool that fights it without a window. After a change of how anyone fights or grows:

    tools/prepare build war_report && build/war_report > docs/total_war.md

## The ranks that armies reach

One battle a day is free, so a rank is also what a day adds on the way to `data/total_war/cumulative_rewards.json`.
In these armies the six rarest are trained and the others stand at a third of that. Nobody has artifacts, equipment or food.

| Characters | Level | Skills | Limit breaks | Total at ×1 | Rank at ×1 | ×2 | ×5 | ×10 |
|--:|--:|--:|--:|--:|--:|--:|--:|--:|)";

constexpr const char* sharesIntroduction = R"(
## Who deals how much

Everyone at level 100 with skills at 10, in one battle at ×1. Heals count as hits do.

| Character | ★ | Damage | Share |
|---|--:|--:|--:|)";

// The armies are filled in by position, so changing the order of these fields changes the meaning
// of every row below.
struct Army {
  int size, level, skills, limitBreaks;
};
// No size may exceed the number of rows in characterTable, because raise indexes that many
// characters without a check.
constexpr Army armies[] = {{12, 15, 4, 0},   {20, 30, 7, 1},    {26, 45, 9, 3},   {30, 60, 10, 5},
                           {34, 80, 10, 10}, {36, 100, 12, 10}, {39, 200, 20, 15}};

// The divisions are between integers and drop the remainder. With divisor 3, the army {20, 30, 7,
// 1} gives level 10, skills 2 and no limit breaks, so the buff stays at 1; with divisor 1 the buff
// is 1.1.
void train(CharacterModel& character, const Army& army, int divisor) {
  character.is_Character_Get = true;
  for (Stat& stat : character.stats) stat.level = army.level / divisor;
  character.main_Skill_Level = character.sub_Skill_Level = army.skills / divisor;
  character.limit_Break_Buff = 1 + 0.1f * static_cast<float>(army.limitBreaks / divisor);
  regrow(character);
  refreshSkillValues(character);
}

// The common characters are the first to join.
CharacterData raise(const Army& army, int trained) {
  CharacterData data;
  for (const CharacterRow& row : characterTable()) data.CharacterDatas.push_back(newCharacter(row));
  // Sorting by rising rarity puts the rarest of the chosen army at its end, where the loop below
  // trains in full. Equal rarities keep their table order, so the choice is repeatable.
  std::ranges::stable_sort(data.CharacterDatas, {}, &CharacterModel::rarity);
  // For size 12 with 6 trained, indexes 0 to 5 get a third and 6 to 11 the full values. Characters
  // from index 12 on stay as newCharacter made them.
  for (int i = 0; i < army.size; ++i)
    train(data.CharacterDatas[static_cast<size_t>(i)], army, i < army.size - trained ? 3 : 1);
  return data;
}

WarBattle fought(const CharacterData& characters, int speed) {
  // Each battle starts from the same seed, so speeds and armies are compared without a change of
  // seed between them.
  WarBattle battle(warSetup(characters, belongings()), warSpeed(speed), Random(1));
  while (!battle.over()) battle.advance();
  return battle;
}

void printRanks(const Army& army) {
  const CharacterData characters = raise(army, 6);
  std::printf("| %d | %d | %d | %d | %ld |", army.size, army.level, army.skills, army.limitBreaks,
              fought(characters, 1).total());
  // Every speed is a battle of its own, including a second one at speed 1 besides that for the
  // total above.
  for (const int speed : {1, 2, 5, 10}) std::printf(" %d |", purification(fought(characters, speed).total()).rank);
  std::puts("");
}

void printShares() {
  const int everyone = static_cast<int>(characterTable().size());
  // With everyone counted as trained, the limit in raise is index 0, so nobody is cut to a third.
  const WarBattle battle = fought(raise({everyone, 100, 10, 0}, everyone), 1);
  std::vector<WarAttacker> attackers = battle.attackers();
  std::ranges::stable_sort(attackers, std::greater(), &WarAttacker::dealt);
  for (const WarAttacker& attacker : attackers) {
    const CharacterRow& row = attacker.figure.row();
    // The share is of the whole battle's total: 250 out of 1000 prints as 25.0 %.
    const double percent = 100.0 * static_cast<double>(attacker.dealt) / static_cast<double>(battle.total());
    std::printf("| %s | %d | %ld | %.1f %% |\n", row.name.c_str(), row.rarity, attacker.dealt, percent);
  }
}

int run(const Words& words) {
  if (!words.empty()) throw Misuse("it takes no words");
  const NewGame game;
  std::puts(introduction);
  for (const Army& army : armies) printRanks(army);
  std::puts(sharesIntroduction);
  printShares();
  return 0;
}

}  // namespace

int main(int count, char** words) { return mirewell::runProgram(count, words, usage, run); }
