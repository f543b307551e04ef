// The eight ways in which a character grows beyond its levels and skills. Each has a price, an end and an effect:
//
//   const GrowthOffer offer = offerOf(GrowthWay::Arousal, character);       // to show
//   const GrowthOutcome outcome = co_await grow(GrowthWay::Arousal, character, random);
#pragma once

#include <optional>
#include <string_view>

#include "economy/currency.h"
#include "engine/random.h"
#include "engine/task.h"
#include "records/character_data.h"

namespace mirewell {

enum class GrowthWay {
  LimitBreak,
  EnhanceCharacteristic,
  Arousal,
  OptionChange,
  OptionEnhance,
  LevelCapRelease,
  Reincarnation,
  LevelReset,
};
constexpr size_t growthWays = static_cast<size_t>(GrowthWay::LevelReset) + 1;
std::optional<GrowthWay> growthWayNamed(std::string_view key);

// What stands in the way of a step, apart from its price.
enum class GrowthBar { None, AtItsEnd, LevelsBelowCap, NoOptions, AllLocked, NoLevels };

struct GrowthOffer {
  std::vector<Amount> price;  // what is hardest to come by first
  GrowthBar bar = GrowthBar::None;
  bool operator==(const GrowthOffer&) const = default;
};
GrowthOffer offerOf(GrowthWay way, const CharacterModel& character);
bool canGrow(GrowthWay way, const CharacterModel& character);  // nothing bars it, and the purse covers it

enum class GrowthOutcome { NotTried, Failed, Grown };  // only arousal can fail, and it is paid all the same
// Pays what `offerOf` says now and takes the step, or does nothing at all.
Task<GrowthOutcome> grow(GrowthWay way, CharacterModel& character, Random& random);

// The first amount of a price that the purse does not cover, less what it holds.
std::optional<Amount> firstLack(const GrowthOffer& offer);
int64_t missingHearts(const CharacterModel& character);  // for the next limit break, once it lacks nothing else

// The character as a successful step would leave it, for "now and next". What is drawn by lot is only an example.
CharacterModel afterGrowth(GrowthWay way, CharacterModel character);

constexpr int highestLimitBreak = 15, highestCharacteristic = 20, maxLevelCapReleaseCount = 2;
constexpr int maxReincarnationCount = 2;
int maxArousalCount(const CharacterModel& character);
int arousalSuccessRatio(const CharacterModel& character);            // percent, as it is shown
void refreshCharacteristic(CharacterModel& character);               // takes its effect from its level
std::string characteristicPercent(const CharacterModel& character);  // "10.5%"

}  // namespace mirewell
