/*
 * Offers, charges and applies the growth steps through one table, whose rows pair a function that
 * quotes a price and a bar with one that changes the character. grow() takes the offer, has it
 * paid, lets an arousal fail by lot, gives back what is due and then applies the change. The
 * previews use the same rows, so what is shown and what is charged have one source. Prices follow
 * from counts and rarity in the character record, so a step that raises its count also moves its
 * next price.
 */
#include "characters/growth_steps.h"

#include <algorithm>
#include <cmath>

#include "characters/growth.h"
#include "characters/options.h"
#include "core/number_text.h"
#include "economy/cost_curve.h"
#include "economy/purse.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

using enum GrowthBar;

template <class T>
using ByRarity = std::array<T, 5>;

template <class T>
const T& ofRarity(const ByRarity<T>& table, const CharacterModel& c) {
  // Needs a rarity from 1 to 5; it is not checked here.
  return table[static_cast<size_t>(c.rarity - 1)];
}

// --- limit break -----------------------------------------------------------------------------------------------------

struct HeartStep {
  double add, ratio;

  int64_t after(int64_t hearts, int steps) const {
    // The fraction is dropped at each step, so the order of rounding is part of the price. From 50
    // with 300 and 1.25 come 437 and then 921. With no steps the start is returned as it is.
    for (; steps > 0; --steps) hearts = static_cast<int64_t>((static_cast<double>(hearts) + add) * ratio);
    return hearts;
  }
};
struct HeartCost {
  int64_t start;
  HeartStep early, late;
};
constexpr ByRarity<HeartCost> heartCosts{{{50, {300, 1.25}, {10'000, 1.15}},
                                          {150, {600, 1.3}, {15'000, 1.17}},
                                          {300, {1000, 1.35}, {20'000, 1.18}},
                                          {700, {1800, 1.45}, {25'000, 1.19}},
                                          {1000, {2500, 1.5}, {30'000, 1.2}}}};

// The late breaks also ask for what only total war gives.
constexpr int earlyBreaks = 10;
// The first entry belongs to a character with ten breaks behind it. Raising highestLimitBreak
// enlarges the array, and entries not written out would be filled with zeros.
constexpr struct {
  Currency kind;
  ByRarity<int> amount;
} lateMaterials[highestLimitBreak - earlyBreaks] = {{Currency::EvilDragonScale, {100, 200, 300, 400, 500}},
                                                    {Currency::EvilDragonScale, {150, 300, 450, 600, 750}},
                                                    {Currency::EvilDragonFang, {70, 140, 200, 270, 340}},
                                                    {Currency::EvilDragonFang, {105, 210, 300, 405, 510}},
                                                    {Currency::EvilDragonSpiritStone, {300, 600, 800, 1100, 1300}}};

int64_t lateHearts(const CharacterModel& c) {
  constexpr int64_t start = 1000;  // for every rarity
  const HeartCost& cost = ofRarity(heartCosts, c);
  // The late price does not continue the early one, but starts over from 1000. A count of 10 takes
  // nine early steps and one late step, a count of 14 nine and five.
  const int64_t hearts =
      cost.late.after(cost.early.after(start, earlyBreaks - 1), c.limit_Break_Count - earlyBreaks + 1);
  // For rarity 5, amounts from a million on are rounded down to ten thousands: 1,234,567 becomes
  // 1,230,000.
  return c.rarity == 5 && hearts >= 1'000'000 ? hearts / 10'000 * 10'000 : hearts;
}

GrowthOffer limitBreakOffer(const CharacterModel& c) {
  const int count = c.limit_Break_Count;
  if (count >= highestLimitBreak) return {{}, AtItsEnd};
  const HeartCost& cost = ofRarity(heartCosts, c);
  if (count < earlyBreaks) return {{{Currency::Heart, cost.early.after(cost.start, count)}}};
  const auto& material = lateMaterials[count - earlyBreaks];
  return {{{material.kind, ofRarity(material.amount, c)}, {Currency::Heart, lateHearts(c)}}};
}

void breakLimit(CharacterModel& c, Random&) {
  ++c.limit_Break_Count;
  // figureValues() adds this to the critical damage.
  c.limit_Break_Buff += 0.1f;
}

// --- potential -------------------------------------------------------------------------------------------------------

constexpr ByRarity<CostCurve> characteristicCosts{
    {{1, 1, 1.14f}, {2, 2, 1.14f}, {3, 3, 1.14f}, {4, 5, 1.15f}, {5, 7, 1.17f}}};
constexpr ByRarity<CostCurve> arousalCosts{{{1, 1, 1.35f}, {2, 2, 1.4f}, {3, 3, 1.45f}, {4, 4, 1.5f}, {5, 5, 1.55f}}};
constexpr ByRarity<CostCurve> releaseCosts{{{200, 200}, {400, 400}, {600, 600}, {800, 800}, {1000, 1000}}};
constexpr Amount resetByMushroom{Currency::OblivionMushroom, 1}, resetByCrystals{Currency::RainbowCrystal, 300};

GrowthOffer forRokkahoju(const CostCurve& cost, int taken, int most) {
  if (taken >= most) return {{}, AtItsEnd};
  return {{{Currency::Rokkahoju, cost.at(taken)}}};
}

GrowthOffer onlyAtTheCap(const CharacterModel& c, GrowthOffer offer) {
  const bool atCap = std::ranges::all_of(c.stats, [&](const Stat& stat) { return stat.level >= levelCap(c); });
  // A bar that is already set wins, so a step at its end is reported as such even when the levels
  // are below the cap.
  if (offer.bar == None && !atCap) offer.bar = LevelsBelowCap;
  return offer;
}

GrowthOffer characteristicOffer(const CharacterModel& c) {
  return forRokkahoju(ofRarity(characteristicCosts, c), c.characteristicLevel, highestCharacteristic);
}

void enhanceCharacteristic(CharacterModel& c, Random&) {
  ++c.characteristicLevel;
  refreshCharacteristic(c);
}

GrowthOffer arousalOffer(const CharacterModel& c) {
  return forRokkahoju(ofRarity(arousalCosts, c), c.arousalCount, maxArousalCount(c));
}

template <OptionMode mode>
GrowthOffer optionOffer(const CharacterModel& c) {
  // Has to come before the comparison below, where no locked options out of none would count as
  // all locked.
  if (c.arousalCount == 0) return {{}, NoOptions};
  return {optionPrice(c, mode), lockedOptions(c, mode) == c.arousalCount ? AllLocked : None};
}

template <OptionMode mode>
void redraw(CharacterModel& c, Random& random) {
  redrawOptions(c, mode, random);
}

GrowthOffer releaseOffer(const CharacterModel& c) {
  return onlyAtTheCap(c, forRokkahoju(ofRarity(releaseCosts, c), c.levelCapReleaseCount, maxLevelCapReleaseCount));
}

void releaseCap(CharacterModel& c, Random&) { ++c.levelCapReleaseCount; }

GrowthOffer reincarnationOffer(const CharacterModel& c) {
  return onlyAtTheCap(c, {{}, c.reincarnationCount >= maxReincarnationCount ? AtItsEnd : None});
}

// The experience that resetLevels() returns is dropped, so unlike a level reset this gives nothing
// back. Cap releases stay.
void reincarnate(CharacterModel& c, Random&) {
  ++c.reincarnationCount;
  resetLevels(c);
}

// Four stats at level 1 add up to statCount, so only a higher total leaves something to reset. The
// saved setting decides which of the two prices is asked.
GrowthOffer resetOffer(const CharacterModel& c) {
  return {{saved<OthersData>().is_ConsumeOM ? resetByMushroom : resetByCrystals},
          totalLevel(c) > statCount ? None : NoLevels};
}

// The returned experience is ignored because the table's `credit` pays it out; afterGrowth() can
// then call this without touching the purse.
void reset(CharacterModel& c, Random&) { resetLevels(c); }

// --- the table -------------------------------------------------------------------------------------------------------

struct Step {
  const char *key, *label;  // in scene files, and in the back end's books
  GrowthOffer (*offer)(const CharacterModel&);
  void (*apply)(CharacterModel&, Random&);  // changes nothing but the character
  void (*credit)(const CharacterModel& before) = nullptr;
};
// stepOf() uses the enum value as an index, so the rows have to stand in the order of GrowthWay.
// The assertion below checks their number but not their order.
constexpr Step steps[] = {
    {"LimitBreak", "LimitBreak", limitBreakOffer, breakLimit},
    {"EnhanceCharacteristic", "EnhanceCharacteristic", characteristicOffer, enhanceCharacteristic},
    {"Arousal", "Arousal", arousalOffer, openOption},
    {"OptionChange", "OptionChange", optionOffer<OptionMode::Change>, redraw<OptionMode::Change>},
    {"OptionEnhance", "OptionEnhance", optionOffer<OptionMode::Enhance>, redraw<OptionMode::Enhance>},
    {"LevelCapRelease", "LevelCapRelease", releaseOffer, releaseCap},
    {"Reincarnation", "Reincarnation", reincarnationOffer, reincarnate},
    {"LevelReset", "CharacterLevelReset", resetOffer, reset,
     [](const CharacterModel& before) { purse().earn(Currency::Exp, before.totalConsumeExp); }},
};
static_assert(std::size(steps) == growthWays);

const Step& stepOf(GrowthWay way) { return steps[static_cast<size_t>(way)]; }

}  // namespace

std::optional<GrowthWay> growthWayNamed(std::string_view key) {
  const auto* step = std::ranges::find(steps, key, &Step::key);
  // The position in the table is the value of the enum, and an unknown key gives nothing.
  return step == std::end(steps) ? std::nullopt : std::optional(static_cast<GrowthWay>(step - steps));
}

GrowthOffer offerOf(GrowthWay way, const CharacterModel& c) { return stepOf(way).offer(c); }

bool canGrow(GrowthWay way, const CharacterModel& c) {
  const GrowthOffer offer = offerOf(way, c);
  // Asks for the same funds as grow(), so that both judge the purse alike.
  return offer.bar == None && purse().covers({offer.price, stepOf(way).label, Funds::EarnedGold});
}

Task<GrowthOutcome> grow(GrowthWay way, CharacterModel& c, Random& random) {
  const Step& step = stepOf(way);
  const GrowthOffer offer = step.offer(c);
  if (offer.bar != None) co_return GrowthOutcome::NotTried;
  // Compares the whole offer, bar and price, with the one taken at the start. A change in the
  // character or in the chosen means of payment makes them differ.
  const Bill bill{offer.price, step.label, Funds::EarnedGold, [&] { return step.offer(c) == offer; }};
  if (co_await purse().spend(bill) != Paid) co_return GrowthOutcome::NotTried;
  // A roll that equals the ratio fails.
  if (way == GrowthWay::Arousal && random.between(1, 100) >= arousalSuccessRatio(c)) co_return GrowthOutcome::Failed;
  // Must run before the step is applied: a level reset clears totalConsumeExp, which is the amount
  // to be paid back.
  if (step.credit) step.credit(c);
  step.apply(c, random);
  saveSoon();
  co_return GrowthOutcome::Grown;
}

std::optional<Amount> firstLack(const GrowthOffer& offer) {
  for (const auto& [kind, amount] : offer.price) {
    if (purse().covers(kind, amount, Funds::EarnedGold)) continue;
    // With a price of 500 and a balance of 320 this gives 180.
    return Amount{kind, amount - purse().balance(kind, Funds::EarnedGold)};
  }
  return std::nullopt;
}

int64_t missingHearts(const CharacterModel& c) {
  const auto lack = firstLack(offerOf(GrowthWay::LimitBreak, c));
  // The late breaks list their material first, so a lack of it hides missing hearts and gives 0.
  // At the last break the price is empty and the result is 0 too.
  return lack && lack->kind == Currency::Heart ? lack->amount : 0;
}

CharacterModel afterGrowth(GrowthWay way, CharacterModel c) {
  // A generator of its own keeps a preview from advancing the one that real steps draw from.
  Random example(0);
  // Other bars do not stop the preview, so a reincarnation can be shown before the levels reach
  // the cap. The parameter is a copy, and the real character stays unchanged.
  if (offerOf(way, c).bar != AtItsEnd) stepOf(way).apply(c, example);
  return c;
}

int maxArousalCount(const CharacterModel& c) { return c.rarity + 3; }

int arousalSuccessRatio(const CharacterModel& c) {
  // Falls by 9 with each arousal: 95, 86, 77 and so on. Rarity 1 has its end at 4 arousals, where
  // the ratio is 0.
  return c.arousalCount < maxArousalCount(c) ? 95 - 9 * c.arousalCount : 0;
}

void refreshCharacteristic(CharacterModel& c) {
  const auto level = static_cast<float>(c.characteristicLevel);
  // Computed from the level each time and rounded to thousandths, so errors do not add up: 0.015
  // at level 7 gives 0.105.
  c.characteristicEffectValue = std::nearbyint(c.minimumEffectValue * level * 1000) / 1000;
}

std::string characteristicPercent(const CharacterModel& c) {
  // Rounding to tenths of a percent before the text is made keeps float noise out of it: 0.105
  // becomes 105, then 10.5.
  return shortestText(std::nearbyint(c.characteristicEffectValue * 1000) / 10) + "%";
}

}  // namespace mirewell
