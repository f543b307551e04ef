/*
 * Raises a character's skills by paid attempts and gives their texts, odds and prices.
 * enhanceSkill settles whether protection is needed, pays one bill, rolls against skillChance and
 * then moves the level by one at most. Where a failure costs a level is decided by
 * failureTakesLevel, and the crystal table has to agree with it. An attempt changes the level
 * through setLevel, which also refreshes the skill values and asks for a save.
 */
#include "characters/skills.h"

#include <algorithm>

#include "characters/artifact_buffs.h"
#include "core/number_text.h"
#include "economy/purse.h"
#include "engine/log.h"
#include "records/main_mission_data.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

// Index 0 belongs to level 1. The highest level has no entry, so check the level before using it
// as an index.
template <class T>
using ByLevel = std::array<T, highestSkillLevel - 1>;  // of the attempt that starts there

constexpr ByLevel<int> chances{90, 85, 80, 75, 70, 65, 55, 50, 40, 35, 30, 25, 25, 25, 20, 15, 15, 10, 10};
constexpr int lowestAutoLimit = 15;

struct SkillCost {
  int64_t gold;
  double factor, addend;
  ByLevel<int> crystals;  // for protection
};
// One row for each rarity, from 1 up. The crystals are 0 just where failureTakesLevel is false: at
// levels 1 to 4 and at 10.
constexpr SkillCost costs[] = {
    {800, 1.08, 800, {0, 0, 0, 0, 10, 15, 20, 25, 30, 0, 50, 50, 50, 50, 50, 50, 50, 50, 50}},
    {1500, 1.1, 1500, {0, 0, 0, 0, 25, 30, 35, 40, 50, 0, 80, 80, 80, 80, 80, 80, 100, 100, 100}},
    {3000, 1.12, 2000, {0, 0, 0, 0, 40, 50, 60, 70, 80, 0, 100, 100, 100, 150, 150, 150, 150, 200, 200}},
    {8000, 1.2, 5000, {0, 0, 0, 0, 60, 80, 100, 120, 140, 0, 150, 150, 150, 200, 200, 250, 250, 300, 300}},
    {10000, 1.3, 7000, {0, 0, 0, 0, 75, 100, 125, 150, 200, 0, 250, 250, 300, 300, 300, 400, 400, 500, 500}},
};

int anvilBonus() { return wonArtifact(saved<ArtifactData>(), "Hephaistos").current_Buff_Int; }

std::string withValues(const std::string& text, const SkillRow& skill, int level) {
  return fill(text,
              {"", std::to_string(skillValue(skill.first, level)), std::to_string(skillValue(skill.second, level))});
}

void setLevel(CharacterModel& c, SkillSide side, int level) {
  (side == SkillSide::Main ? c.main_Skill_Level : c.sub_Skill_Level) = level;
  refreshSkillValues(c);
  saveSoon();
}

// Called for raises only, so a skill that falls from 11 back to 10 isn't counted again.
void countForMissions(int reached) {
  MainMissionData& missions = saved<MainMissionData>();
  if (reached == safeLevel) ++missions.skill_10th_Level_Count_Mission;
  if (reached == highestSkillLevel) ++missions.skill_Master_Count_Mission;
}

Bill billOf(const CharacterModel& c, const SkillAttempt& attempt) {
  const std::string skill = attempt.side == SkillSide::Main ? "MainSkill" : "SubSkill";
  Bill bill{{skillGold(c, attempt.side)},
            skill + (attempt.protect ? "Protect_" : "Enhance_") + attempt.host,
            Funds::EarnedGold};
  // Relies on enhanceSkill having cleared attempt.protect where nothing is at risk; a stone would
  // be charged there otherwise.
  if (attempt.protect) bill.price.push_back(protectionPrice(c, attempt.side));
  return bill;
}

}  // namespace

int skillLevel(const CharacterModel& c, SkillSide side) {
  return side == SkillSide::Main ? c.main_Skill_Level : c.sub_Skill_Level;
}

const SkillRow& skillOf(const CharacterRow& c, SkillSide side) {
  return side == SkillSide::Main ? c.mainSkill : c.subSkill;
}

std::string skillTitle(const SkillRow& skill, int level) { return skill.name + levelText(level); }

std::string skillText(const SkillRow& skill, int level) { return withValues(skill.text, skill, level); }

std::string nextSkillText(const SkillRow& skill, int level) {
  return withValues(skill.nextText.empty() ? skill.text : skill.nextText, skill, level + 1);
}

Task<SkillOutcome> enhanceSkill(CharacterModel& c, SkillAttempt attempt, Random& random) {
  const int level = skillLevel(c, attempt.side);
  if (level >= highestSkillLevel) co_return SkillOutcome::NotTried;
  attempt.protect = attempt.protect && failureTakesLevel(level);
  Bill bill = billOf(c, attempt);
  // The level may change while the payment is awaited, and the offer holds only for the level that
  // was priced. The character has to outlive the wait.
  bill.stillOffered = [&] { return skillLevel(c, attempt.side) == level; };
  if (co_await purse().spend(bill) != Paid) co_return SkillOutcome::NotTried;

  // A chance of 90 wins on the rolls from 11 to 100.
  if (random.between(1, 100) > 100 - skillChance(level)) {
    countForMissions(level + 1);
    setLevel(c, attempt.side, level + 1);
    co_return SkillOutcome::Raised;
  }
  if (attempt.protect || !failureTakesLevel(level)) co_return SkillOutcome::Kept;
  // From 5 a skill falls to 4 and from 11 to 10, and no further, as a failure at those levels
  // takes nothing.
  setLevel(c, attempt.side, level - 1);
  co_return SkillOutcome::Lowered;
}

Amount skillGold(const CharacterModel& c, SkillSide side) {
  const SkillCost& cost = costs[c.rarity - 1];
  int64_t gold = cost.gold;
  // For rarity 1 this gives 800 at level 1, 800 * 1.08 + 800 = 1664 at level 2 and 2597 at level
  // 3. Each step drops the fraction, so a closed formula would give other prices.
  for (int level = 1; level < skillLevel(c, side); ++level) {
    gold = static_cast<int64_t>(static_cast<double>(gold) * cost.factor + cost.addend);
  }
  return {Currency::Gold, gold};
}

int skillChance(int level) { return std::min(chances.at(static_cast<size_t>(level - 1)) + anvilBonus(), 100); }

bool failureTakesLevel(int level) {
  return level >= firstRiskyLevel && level != safeLevel && level < highestSkillLevel;
}

Amount protectionPrice(const CharacterModel& c, SkillSide side) {
  if (protectsWithStone(side)) return {Currency::ProtectionStone, 1};
  const int level = skillLevel(c, side);
  // The test also keeps the highest level, which has no entry, away from the array.
  return {Currency::RainbowCrystal,
          failureTakesLevel(level) ? costs[c.rarity - 1].crystals[static_cast<size_t>(level - 1)] : 0};
}

// Gives a reference into the save: whoever writes through it has to ask for saving.
bool& protectsWithStone(SkillSide side) {
  OthersData& others = saved<OthersData>();
  return side == SkillSide::Main ? others.is_ConsumePS_Main : others.is_ConsumePS_Sub;
}

int& autoEnhanceLimit(SkillSide side) {
  OthersData& others = saved<OthersData>();
  return side == SkillSide::Main ? others.mainAutoSkillEnhanceLimitLevel : others.subAutoSkillEnhanceLimitLevel;
}

void nextAutoEnhanceLimit(SkillSide side) {
  int& limit = autoEnhanceLimit(side);
  limit = limit < highestSkillLevel ? limit + 1 : lowestAutoLimit;
  saveSoon();
}

}  // namespace mirewell
