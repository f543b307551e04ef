/*
 * Turns a character's values into a figure for the lanes and works out what its hits are worth
 * there. laneFigure applies the treasures and lets modeOf choose the blow formula; scaledHit
 * stretches a single hit by the striker's interval. Kits are found by key, and characters without
 * an entry share the plain one.
 */
#include "expedition/battle/lane_kits.h"

#include "core/catalogue.h"

namespace mirewell {
namespace {

using enum SkillValue;

constexpr LaneKit plainKit;
constexpr LaneKit laneKits[] = {
    {.key = "Elze", .kind = HitKind::Magic},
    {.key = "Gemgel", .tank = true},
    {.key = "Golem", .tank = true},
    {.key = "Schnee", .tank = true},
    {.key = "Jerrychris", .healDivisor = 25},
    {.key = "Praline", .slowSeconds = Main1st, .slowPercent = Main2nd},
    {.key = "Biscuit", .costChance = Main1st},
    {.key = "Sucette", .costEvery = Main1st, .cost = 1},
    {.key = "Clafouti", .costEvery = Main1st, .cost = 8},
    {.key = "Bilibo", .costEvery = Main1st, .cost = Main2nd},
};

struct HitScale {
  float fraction;
  int perSecond;
};
// Indexed by rarity less one, so each rarity needs its row.
constexpr HitScale scaleOfRarity[] = {{1, 15}, {1, 15}, {0.7f, 500}, {0.65f, 500}, {0.5f, 500}};

constexpr float rearHpDivisor = 2.5f;

bool inFront(const CharacterRow& row) { return row.role == Role::AvantGarde; }

// A tenth of the attack less a share of the defence, and at least a hundredth.
template <int defenceDivisor>
Blow laneBlow(int64_t attack, int64_t defence, float spared) {
  const auto left = [&](int64_t loss) { return static_cast<int64_t>((1 - spared) * static_cast<float>(loss)); };
  // Attack 1000 against defence 300 with divisor 15 gives 100 - 20 = 80, beside a least value of
  // 10. With 0.25 spared they become 60 and 7.
  const float through = static_cast<float>(attack / 10) - static_cast<float>(defence) / defenceDivisor;
  return {left(std::max<int64_t>(static_cast<int64_t>(through), 0)), left(attack / 100)};
}

// The whole-number division drops the rest: a defence of 59 takes off 5.
Blow tanksBlow(int64_t attack, int64_t defence, float spared) { return laneBlow<1>(attack, defence / 10, spared); }

ModeRules modeOf(const CharacterRow& row) {
  ModeRules mode{.blow = laneBlow<15>, .guardsBeforeDefence = true, .stacksOfTheMoment = true};
  // A smaller divisor makes defence count for more: 330 takes off 30 at 11, but 22 at 15.
  if (inFront(row)) mode.blow = row.rarity <= 2 ? laneBlow<11> : laneBlow<10>;
  // Comes last, so that being a tank overrules place and rarity.
  if (laneKit(row).tank) mode.blow = tanksBlow;
  return mode;
}

}  // namespace

const LaneKit& laneKit(const CharacterRow& character) {
  const LaneKit* found = lookUp(laneKits, &LaneKit::key, std::string_view(character.key));
  return found ? *found : plainKit;
}

Figure laneFigure(FigureValues values, const HeldTreasures& treasures) {
  const CharacterRow& row = *characterRow(values.number);
  const auto raise = [&](FigureValues::Grown& strength, TreasureEffect effect) {
    // Multiplied in 64 bits, as the product may not fit an int. A value of 1200 with a sum of 15
    // gains 180.
    strength.value += static_cast<int>(int64_t{strength.value} * treasures.sum(effect, row) / 100);
  };
  raise(values.maxHp, TreasureEffect::MaxHp);
  raise(values.attack, TreasureEffect::Attack);
  raise(values.defence, TreasureEffect::Defence);
  values.criticalRatio += static_cast<float>(treasures.sum(TreasureEffect::CriticalRatio, row));
  // Follows the treasures: 1000 HP raised by 10 percent are 1100, and then 440.
  if (!inFront(row)) values.maxHp.value = static_cast<int>(static_cast<float>(values.maxHp.value) / rearHpDivisor);
  values.defence.grown = row.defence;  // Schnee's robe is a share of her defence at level 1
  return Figure(values, modeOf(row));
}

int64_t scaledHit(int64_t amount, const Figure& striker, float interval) {
  const HitScale& scale = scaleOfRarity[striker.row().rarity - 1];
  const int hits = striker.kit().hits;
  const float share = interval / static_cast<float>(hits);
  // At rarity 5, a hit of 300 from a striker with two hits and an interval of 2 has a share of 1:
  // 300 / 0.5 + 2 × 250 = 1100.
  return static_cast<int64_t>(static_cast<float>(amount) / (scale.fraction / share) +
                              interval * static_cast<float>(scale.perSecond / hits));
}

}  // namespace mirewell
