/*
 * Computes what levels give and cost, and applies them to a character. The previews
 * valueAfterPress() and priceOfPress() and the purchase in pressLevelUp() share levelsOfPress(),
 * so they agree on how many levels a burst buys. Values and prices are rounded at each level, so
 * they are reached step by step from the level before. buyLevelUp() pays from the purse first and
 * then books the levels through pressLevelUp().
 */
#include "characters/growth.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "economy/purse.h"

namespace mirewell {
namespace {

constexpr int firstCap = 50, capPerRarity = 10, capPerRelease = 10;

// What each reincarnation adds to the growth and to the prices.
constexpr float statShare = 0.075f, criticalShare = 0.02f, priceShare = 0.0012f;

constexpr float highestPrice = 0x1p53f;  // a broken record ends here and not beyond what can be counted

// The value that follows at the next level. The critical ratio alone keeps its fraction.
float nextValue(const CharacterModel& c, StatKind kind, float value) {
  const Stat& stat = c.stat(kind);
  const auto lives = static_cast<float>(c.reincarnationCount);
  if (kind == StatKind::CriticalRatio) return (value + stat.rate0 * (1 + criticalShare * lives)) * stat.rate1;
  // Rates of 10 and 1.1 with one reincarnation take 100 to 1.1 * (10.75 + 100) = 121.825, which is
  // cut to 121.
  return std::trunc(stat.rate1 * (stat.rate0 * (1 + statShare * lives) + value));
}

// Every level of any stat raises the price of the next one.
int64_t nextPrice(const CharacterModel& c, int64_t price) {
  const float factor = c.expNextLevelRate0 + priceShare * static_cast<float>(c.reincarnationCount);
  // The limit has to apply before the cast, because converting a float beyond the range of int64_t
  // is undefined.
  return static_cast<int64_t>(std::min(factor * static_cast<float>(price) + c.expNextLevelRate1, highestPrice));
}

int levelsOfPress(const CharacterModel& c, StatKind kind, int burst) {
  // At level 58 of 60 a burst of 5 buys 2. A level above the cap gives 0, and a burst below 1
  // counts as 1.
  return std::clamp(levelCap(c) - c.stat(kind).level, 0, std::max(burst, 1));
}

}  // namespace

int levelCap(const CharacterModel& c) {
  // An unknown rarity is treated as 1. Rarity 3 with one release gives 50 + 30 + 10 = 90.
  const int rarity = c.rarity >= 1 && c.rarity <= 5 ? c.rarity : 1;
  return firstCap + capPerRarity * rarity + capPerRelease * c.levelCapReleaseCount;
}

int totalLevel(const CharacterModel& c) {
  int sum = 0;
  for (const Stat& stat : c.stats) sum += stat.level;
  return sum;
}

int levelUpBurst(int stored) { return stored == 5 || stored == 10 ? stored : 1; }

int nextLevelUpBurst(int burst) { return burst == 10 ? 1 : burst == 5 ? 10 : 5; }

float valueAfterPress(const CharacterModel& c, StatKind kind, int burst) {
  float value = c.stat(kind).value;
  for (int level = levelsOfPress(c, kind, burst); level > 0; --level) value = nextValue(c, kind, value);
  return value;
}

int64_t priceOfPress(const CharacterModel& c, StatKind kind, int burst) {
  int64_t price = c.expNextLevel, total = price;
  // The first level costs expNextLevel itself, so the loop runs once less than there are levels:
  // 100, 150 and 225 make 475 for three. At the cap the result is still the price of one level, so
  // callers have to check the number of levels separately.
  for (int level = levelsOfPress(c, kind, burst); level > 1; --level) total += price = nextPrice(c, price);
  return total;
}

Task<bool> buyLevelUp(CharacterModel& c, StatKind kind, int burst) {
  int64_t price = priceOfPress(c, kind, burst);
  const Bill bill{.price = {{Currency::Exp, price}}, .label = "LevelUp", .stillOffered = [&] {
                    // Holds only while a level can be bought at the very price noted at the press.
                    return levelsOfPress(c, kind, burst) > 0 && priceOfPress(c, kind, burst) == price;
                  }};
  if (!purse().covers(bill) || co_await purse().spend(bill) != Paid) co_return false;
  // The purse has paid already, so the local price serves as the experience to spend and ends at
  // 0.
  co_return pressLevelUp(c, kind, burst, price);
}

bool pressLevelUp(CharacterModel& c, StatKind kind, int burst, int64_t& exp) {
  const int levels = levelsOfPress(c, kind, burst);
  const int64_t price = priceOfPress(c, kind, burst);
  if (levels == 0 || exp < price) return false;
  exp -= price;
  c.totalConsumeExp += price;
  // The value has to be taken before the level rises, because the number of steps is derived from
  // the current level.
  c.stat(kind).value = valueAfterPress(c, kind, burst);
  c.stat(kind).level += levels;
  for (int level = 0; level < levels; ++level) c.expNextLevel = nextPrice(c, c.expNextLevel);
  return true;
}

int64_t resetLevels(CharacterModel& c) {
  for (Stat& stat : c.stats) {
    stat.level = 1;
    stat.value = stat.base;
  }
  c.expNextLevel = c.initialExp;
  // The sum is cleared as it is handed over, so a second reset gives nothing.
  return std::exchange(c.totalConsumeExp, 0);
}

void regrow(CharacterModel& c, StatKind kind) {
  Stat& stat = c.stat(kind);
  stat.value = stat.base;
  for (int level = 1; level < stat.level; ++level) stat.value = nextValue(c, kind, stat.value);
}

void regrow(CharacterModel& c) {
  c.expNextLevel = c.initialExp;
  for (size_t i = 0; i < c.stats.size(); ++i) {
    regrow(c, static_cast<StatKind>(i));
    // The price depends on how many levels were gained in total, not on which stat had them, so
    // the order of the stats does not matter.
    for (int level = 1; level < c.stats[i].level; ++level) c.expNextLevel = nextPrice(c, c.expNextLevel);
  }
}

}  // namespace mirewell
