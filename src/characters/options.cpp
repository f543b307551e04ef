/*
 * Draws a character's option slots by lot and prices the draws. A slot stores its type as text and
 * its rank; the value follows from both through valueOf, so code that changes either has to set
 * the value again. The first arousalCount slots are the open ones, and prices, lock counts and
 * redraws look at these alone. The redraw and the price both ask isLocked, so a slot that counts
 * as a lock in the price is also one that is not drawn.
 */
#include "characters/options.h"

#include <algorithm>
#include <cmath>

#include "core/number_text.h"
#include "economy/cost_curve.h"
#include "engine/log.h"

namespace mirewell {
namespace {

struct OptionType {
  const char *name, *healersName;
  float perRank;  // percent
};
// Healers get the second name, which differs only in the first row, so drawType needs no special
// case.
constexpr std::array<OptionType, 6> types{{{"攻撃力", "回復力", 1.2f},
                                           {"最大HP", "最大HP", 1.2f},
                                           {"防御力", "防御力", 1.2f},
                                           {"被ダメ減", "被ダメ減", 0.2f},
                                           {"クリ率", "クリ率", 0.12f},
                                           {"クリダメ", "クリダメ", 0.36f}}};

// The price for the open slots is where the steps for the locks start.
struct OptionCost {
  CostCurve bySlots, byLocks;

  // The lock of the last free slot adds nothing: with three slots open, three locks cost the same
  // as two.
  int64_t at(int open, int locked) const {
    if (open == 0) return 0;
    CostCurve locks = byLocks;
    locks.start = bySlots.at(open - 1);
    return locks.at(std::min(locked, open - 1));
  }
};
constexpr int64_t goldStep = 10'000;
constexpr struct {
  // One row for each OptionMode, in its order, since optionPrice uses the mode as the index.
  OptionCost rokkahoju, gold;
} costs[] = {
    {{{3, 4, 1.5f}, {0, 2, 1.16f}}, {{300'000, 200'000, 1.25f, goldStep}, {0, 200'000, 1.15f, goldStep}}},
    {{{3, 4, 1.35f}, {0, 2, 1.135f}}, {{100'000, 200'000, 1.28f, goldStep}, {0, 100'000, 1.12f, goldStep}}},
};

// Searches both columns, so a slot is recognised whoever owns it. Null for a text that is in
// neither.
const OptionType* typeOf(const OptionSlot& slot) {
  const auto* type = std::ranges::find_if(
      types, [&](const OptionType& known) { return slot.type == known.name || slot.type == known.healersName; });
  return type == types.end() ? nullptr : type;
}

// Rounds to hundredths: rank 7 at 0.12 gives 0.84, rank 25 at 1.2 gives 30.
float valueOf(const OptionType& type, int rank) {
  return std::nearbyint(type.perRank * static_cast<float>(rank) * 100) / 100;
}

// Reads slot.rank for the value, so the rank must be set first, as openOption does.
void drawType(OptionSlot& slot, const CharacterModel& owner, Random& random) {
  const OptionType& type = types[static_cast<size_t>(random.between(1, types.size()) - 1)];
  slot.type = owner.charaAttribute == Attribute::Heal ? type.healersName : type.name;
  slot.value = valueOf(type, slot.rank);
}

void drawRank(OptionSlot& slot, Random& random) {
  const OptionType* type = typeOf(slot);
  if (!type) return logInfo("オプションタイプは" + slot.type + "です。確認してください。");
  slot.rank = random.between(1, enhanceMaxRank);
  slot.value = valueOf(*type, slot.rank);
  // Drawing the highest rank sets the lock for good, as switchLock won't open it again.
  slot.lockedEnhance = isLocked(slot, OptionMode::Enhance);
}

}  // namespace

// arousalCount must lie between 0 and the number of slots, as span's first doesn't check it.
std::span<const OptionSlot> openOptions(const CharacterModel& c) {
  return std::span(c.options).first(static_cast<size_t>(c.arousalCount));
}

std::string optionText(const OptionSlot& slot) { return slot.type + "＋" + shortestText(slot.value) + "%"; }

void refreshOptionValues(CharacterModel& c) {
  for (OptionSlot& slot : c.options) {
    if (const OptionType* type = typeOf(slot)) slot.value = valueOf(*type, slot.rank);
  }
}

void openOption(CharacterModel& c, Random& random) {
  OptionSlot& slot = c.options.at(static_cast<size_t>(c.arousalCount++));
  slot.rank = 1;
  drawType(slot, c, random);
}

void redrawOptions(CharacterModel& c, OptionMode mode, Random& random) {
  for (OptionSlot& slot : std::span(c.options).first(openOptions(c).size())) {
    if (isLocked(slot, mode)) continue;
    mode == OptionMode::Change ? drawType(slot, c, random) : drawRank(slot, random);
  }
}

std::vector<Amount> optionPrice(const CharacterModel& c, OptionMode mode) {
  const auto& [rokkahoju, gold] = costs[static_cast<size_t>(mode)];
  const int locked = lockedOptions(c, mode);
  return {{Currency::Rokkahoju, rokkahoju.at(c.arousalCount, locked)},
          {Currency::Gold, gold.at(c.arousalCount, locked)}};
}

bool isLocked(const OptionSlot& slot, OptionMode mode) {
  return mode == OptionMode::Change ? slot.lockedChange : slot.lockedEnhance || slot.rank == enhanceMaxRank;
}

void switchLock(OptionSlot& slot, OptionMode mode) {
  if (mode == OptionMode::Change) {
    slot.lockedChange = !slot.lockedChange;
  } else {
    slot.lockedEnhance = !slot.lockedEnhance || slot.rank == enhanceMaxRank;
  }
}

int lockedOptions(const CharacterModel& c, OptionMode mode) {
  return static_cast<int>(
      std::ranges::count_if(openOptions(c), [&](const OptionSlot& slot) { return isLocked(slot, mode); }));
}

}  // namespace mirewell
