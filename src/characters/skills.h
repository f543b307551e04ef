// A character's two skills: what they say at each level, and the attempts, paid in gold, that raise them.
//
//   const SkillOutcome outcome = co_await enhanceSkill(character, {.side = SkillSide::Main, .protect = true}, random);
#pragma once

#include <string>

#include "economy/currency.h"
#include "engine/random.h"
#include "engine/task.h"
#include "records/character_data.h"

namespace mirewell {

enum class SkillSide { Main, Sub };

int skillLevel(const CharacterModel& character, SkillSide side);
const SkillRow& skillOf(const CharacterRow& character, SkillSide side);
std::string skillTitle(const SkillRow& skill, int level);  // 貫く意思Lv.7
std::string skillText(const SkillRow& skill, int level);
std::string nextSkillText(const SkillRow& skill, int level);  // of the level after this one

struct SkillAttempt {
  SkillSide side = SkillSide::Main;
  bool protect = false;        // paid only where a failure would take a level, and then whatever comes of it
  std::string host = "Party";  // or "Battle": the screen, for the back end's books
};
enum class SkillOutcome { NotTried, Raised, Kept, Lowered };
// Pays gold and protection as one, and rolls.
Task<SkillOutcome> enhanceSkill(CharacterModel& character, SkillAttempt attempt, Random& random);

Amount skillGold(const CharacterModel& character, SkillSide side);
int skillChance(int level);  // percent
constexpr int firstRiskyLevel = 5, safeLevel = 10;
bool failureTakesLevel(int level);  // from the first risky level on, except at the safe one
Amount protectionPrice(const CharacterModel& character, SkillSide side);

// The player's choices, kept for each side.
bool& protectsWithStone(SkillSide side);
int& autoEnhanceLimit(SkillSide side);
void nextAutoEnhanceLimit(SkillSide side);  // 15 to 20, and round again

}  // namespace mirewell
