/*
 * Turns medals into levels, and levels into figures for battle. A purchase works out the price of
 * the next level and hands it to buyLevel, which either changes the record or gives a reason for
 * refusing. Effects are not stored but computed from the levels on each call. DefenseTree keeps
 * its own copy of the node levels, so a tree built before a purchase does not show it.
 */
#include "phantom_defense/upgrades.h"

#include <algorithm>
#include <cmath>

#include "core/master_data.h"
#include "engine/log.h"

namespace mirewell {
namespace {

using namespace phantomDefense;

struct NodeRow {
  float firstPrice;
  float start, step;  // the effect at level 0, and what each level adds
  float lowest = 0, highest = 1e9f;
};
// In the order of DefenseTreeNodeType.
constexpr std::array<NodeRow, treeNodeCount> nodes{{
    {150, 0, 0.005f},                        // chance of a critical hit
    {500, firstOpenSlots, 1, 1, allySlots},  // open slots
    {100, 0, 0.05f},                         // more reach
    {200, 1, 0.05f},                         // damage to bosses
    {150, 1000, 100},                        // the crystal's HP
    {180, 1, 0.05f},                         // what those who stay behind give the crystal
    {200, 1, 0.05f},                         // medals
    {800, 0, 5, 1},                          // the first wave
    {120, 1, 0.04f},                         // how fast the allies' waits run down
    {80, 0, 10},                             // repair after a wave
    {250, 0, 20},                            // barrier before a wave
    {100, 1, -0.03f, 0.5f},                  // the enemies' speed
    {150, 1, 0.05f},                         // the front line's attack
    {150, 1, 0.05f},                         // the back row's attack
    {600, 0, 1},                             // further enemies that the front line hits
}};

// The cast keeps std::pow in float. With an int exponent it would compute in double, and prices
// cut to whole numbers could come out different.
float power(float base, int exponent) { return std::pow(base, static_cast<float>(exponent)); }

// Nothing changes until both tests have passed. The level is raised through the reference, which
// may be the record's own entry or a copy that the caller stores afterwards.
std::string buyLevel(PhantomDefenseData& data, int& level, int highest, int64_t price) {
  if (level >= highest) return "最大レベルに達しています";
  if (data.medalCount < price) return fill("勲章が不足しています（必要: {0}）", {std::to_string(price)});
  data.medalCount -= price;
  ++level;
  return "";
}

}  // namespace

// The clamp matters at the ends: the first wave at level 0 is 0 + 5 * 0, raised to 1, and at level
// 2 it is 10. The enemies' speed stops at 0.5 from level 17 on, where 1 - 0.03 * 17 would give
// 0.49.
float DefenseTree::operator[](DefenseTreeNodeType node) const {
  const NodeRow& row = nodes[static_cast<size_t>(node)];
  return std::clamp(row.start + row.step * static_cast<float>(level(node)), row.lowest, row.highest);
}

float DefenseTree::criticalDamage() const {
  return 1.5f + 0.02f * static_cast<float>(level(DefenseTreeNodeType::CritRateAndDamage));
}

float DefenseTree::splashRadius() const {
  return 0.5f + 0.05f * static_cast<float>(level(DefenseTreeNodeType::FrontlineAreaAttack));
}

// The price is for reaching targetLevel, so level 1 costs firstPrice itself. A first price of 150
// gives 337 medals at level 3: 150 * 2.25, cut down.
PhantomPrice priceOfNode(DefenseTreeNodeType node, int targetLevel) {
  const float medals = power(1.5f, targetLevel - 1) * nodes[static_cast<size_t>(node)].firstPrice;
  // Gold and exp are asked at each tenth level only, five times as much each time: 1,000,000 gold
  // at level 10 and 5,000,000 at level 20.
  const auto milestone = targetLevel % 10 == 0 ? static_cast<int64_t>(power(5, targetLevel / 10 - 1)) : 0;
  return {static_cast<int64_t>(medals), 1'000'000 * milestone, 500'000 * milestone};
}

PhantomPrice priceOfAura(int targetLevel) {
  constexpr int lastCheapLevel = 20;
  // The highest level is tested first; as a level above 20 it would otherwise get the factor 3
  // instead of 10.
  const float step = targetLevel == highestAuraLevel ? 10.0f : targetLevel > lastCheapLevel ? 3.0f : 1.0f;
  const float factor = power(1.3f, targetLevel - 1) * step;
  const auto times = [&](float amount) { return static_cast<int64_t>(factor * amount); };
  // Seiryoseki start after level 20: level 21 asks for 5, level 22 for 10.
  return {times(500), times(50'000), times(20'000), 5 * std::max(targetLevel - lastCheapLevel, 0)};
}

Aura auraOf(const PhantomDefenseData& data, int characterNumber) {
  const auto place = static_cast<size_t>(characterNumber);
  // The list may be shorter than the number of characters; a number beyond its end counts as level
  // 0.
  const int level = place < data.auraLevels.size() ? data.auraLevels[place] : 0;
  // Whole-number division drops the last digit to find the tier: level 17 gives 10, Glow, and a
  // strength of 1.017.
  Aura aura{level, static_cast<AuraVisualTier>(level / 10 * 10), 1 + 0.001f * static_cast<float>(level)};
  if (level < highestAuraLevel) return aura;
  const CharacterRow* character = characterRow(characterNumber);
  aura.partyCriticalRatio = 0.01f;
  aura.title = (character ? character->name : "勇者") + "の守護者";
  return aura;
}

std::string levelUpNode(PhantomDefenseData& data, DefenseTreeNodeType node) {
  // A reference into the record, so buyLevel raises the stored level itself.
  int& level = data.treeNodeLevels[static_cast<size_t>(node)];
  return buyLevel(data, level, highestTreeLevel, priceOfNode(node, level + 1).medal);
}

std::string levelUpAura(PhantomDefenseData& data, int characterNumber) {
  // A copy, since the record may have no entry for this character yet. The list grows only after
  // the purchase succeeds, so a refusal leaves the record as it was.
  int level = auraOf(data, characterNumber).level;
  const std::string refusal = buyLevel(data, level, highestAuraLevel, priceOfAura(level + 1).medal);
  if (!refusal.empty()) return refusal;
  const auto place = static_cast<size_t>(characterNumber);
  data.auraLevels.resize(std::max(data.auraLevels.size(), place + 1));
  data.auraLevels[place] = level;
  return "";
}

}  // namespace mirewell
