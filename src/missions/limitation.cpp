/*
 * Converts between the levels the player chooses and the values and points kept in LimitationData,
 * and pays for cleared difficulty step by step. The records hold no level for the caller to read:
 * it is found again from the stored value, so settings, floorAt and valueAt must keep matching
 * what is saved. Rewards depend on two numbers alone, the best difficulty cleared and the last
 * step paid.
 */
#include "missions/limitation.h"

#include <algorithm>

namespace mirewell {
namespace {

// Indexed by level. Level 0 already gives 1 point, and the top level's 78 make 100 with the other
// settings' 3 + 3 + 4 * 4.
constexpr int floorPoints[] = {1, 6, 12, 19, 27, 36, 46, 57, 69, 78};

constexpr LimitationSetting settings[] = {
    {"icon_dungeon", "", "層から生還", std::size(floorPoints) - 1},
    {"icon_Physics", "味方の攻撃力", "低下", 3, &LimitationData::character_Attack_Down, 15, true},
    {"icon_AvantGarde", "味方のHP,全防御力", "低下", 3, &LimitationData::character_Defense_Down, 10, true},
    {"monster_400_small", "モンスターの\n攻撃力", "上昇", 4, &LimitationData::monster_Attack_UP, 50},
    {"monster_200_big", "モンスターの\nHP,全防御力", "上昇", 4, &LimitationData::monster_Defense_UP, 200},
    {"boss_700", "ボスモンスターの\n攻撃力", "上昇", 4, &LimitationData::boss_Attack_UP, 100},
    {"boss_200", "ボスモンスターの\nHP,全防御力", "上昇", 4, &LimitationData::boss_Defense_UP, 300},
};

constexpr struct {
  // Each bound is inclusive and the rows must ascend: step 30 pays 50 crystals, step 31 pays 100.
  int upToStep, crystals;
} rewards[] = {{30, 50}, {50, 100}, {70, 150}, {90, 200}, {99, 250}, {highestLimitationDifficulty, 3000}};

int floorAt(int level) { return 100 * (level + 1); }

// Level 2 of a step of 15 percent is stored as 0.3, level 2 of a plain step of 50 as 100.
float valueAt(const LimitationSetting& setting, int level) {
  return static_cast<float>(setting.step * level) / (setting.percent ? 100.0f : 1.0f);
}

}  // namespace

std::span<const LimitationSetting> limitationSettings() { return settings; }

int LimitationSetting::level(const LimitationData& limits) const {
  for (int level = highestLevel; level > 0; --level) {
    // Exact comparison of floats works because setLevel stores the result of this same function.
    // After a change of step, older values may match no level and count as 0.
    if (handicap ? (limits.*handicap).value == valueAt(*this, level) : limits.return_Fix_Floor == floorAt(level))
      return level;
  }
  return 0;
}

void LimitationSetting::setLevel(LimitationData& limits, int level) const {
  // Callers may go one past either end; the clamp also keeps the index within floorPoints.
  level = std::clamp(level, 0, highestLevel);
  if (handicap) {
    limits.*handicap = {valueAt(*this, level), level};
  } else {
    limits.return_Fix_Floor = floorAt(level);
    limits.difficulty_Return_Fix_Floor = floorPoints[level];
  }
}

int LimitationSetting::points(const LimitationData& limits) const {
  return handicap ? (limits.*handicap).difficulty : limits.difficulty_Return_Fix_Floor;
}

std::string LimitationSetting::text(const LimitationData& limits) const {
  if (!handicap) return std::to_string(limits.return_Fix_Floor) + effect;
  const int amount = step * level(limits);
  if (amount == 0) return std::string(subject) + effect + "なし";
  return subject + std::to_string(amount) + (percent ? "%" : "") + effect;
}

void releaseAllLimitations(LimitationData& limits) {
  for (const LimitationSetting& setting : settings) setting.setLevel(limits, 0);
}

void repairLimitations(LimitationData& limits) {
  for (const LimitationSetting& setting : settings) setting.setLevel(limits, setting.level(limits));
}

int nextLimitationStep(const LimitationData& limits) {
  return std::min(limits.receivedRewardClearDifficulty + 1, highestLimitationDifficulty);
}

Reward limitationReward(int step) {
  // The step may not exceed the last row's bound, since the band is used without a test.
  // nextLimitationStep keeps to that.
  const auto* band = std::ranges::find_if(rewards, [&](const auto& row) { return step <= row.upToStep; });
  return {Currency::RainbowCrystal, band->crystals};
}

bool limitationRewardWaits(const LimitationData& limits) {
  return limits.receivedRewardClearDifficulty <
         std::min(limits.clear_Difficulty_Limitation, highestLimitationDifficulty);
}

bool receiveLimitationReward(LimitationData& limits) {
  if (!limitationRewardWaits(limits)) return false;
  // Raised first, because the stored number is the last step paid. With 3 paid and 5 cleared, two
  // calls pay steps 4 and 5.
  grant(limitationReward(++limits.receivedRewardClearDifficulty));
  return true;
}

}  // namespace mirewell
