/*
 * Puts gems on characters, passes a copy from one wearer to another and fuses spare copies into a
 * better gem. No list of wearers is stored: worn() counts the characters whose frame holds the
 * gem's number, and spare() is what remains of the owned copies. Wearing and fusing both depend on
 * that remainder, so a frame must be cleared before its copy can go elsewhere.
 */
#include "mirewell/gems.h"

#include <algorithm>

#include "economy/purse.h"
#include "engine/log.h"

namespace mirewell {
namespace {

// Indexed by the target's rank, S to C. D has no row because nothing can be fused into it, and
// at() would throw for it.
constexpr std::array<FusionPrice, 4> fusionPrices{{
    {{Currency::Rokkahoju, 1000}, {Currency::Gold, 250'000'000}},
    {{Currency::EvilDragonSpiritStone, 250}, {Currency::Gold, 70'000'000}},
    {{Currency::EvilDragonFang, 100}, {Currency::Gold, 20'000'000}},
    {{Currency::EvilDragonScale, 40}, {Currency::Gold, 5'000'000}},
}};

// Gem::number() is calculated, as in 100 + 2 = 102 for the attack gem of rank B. This makes sure
// that the table gives that number the same kind and rank.
const bool ranksFollowTheirBest = checkWithTheTables([] {
  for (size_t kind = 0; kind < gemKinds.size(); ++kind) {
    for (const GemRank rank : gemRanksBestFirst) {
      const int number = Gem{kind, rank}.number();
      const std::string type = std::string(gemKinds[kind].word) + "宝玉", letter(1, "SABCD"[static_cast<size_t>(rank)]);
      const GemRow* row = lookUp(gemTable(), &GemRow::number, number);
      needThat(row && row->gemType == type && row->rank == letter, "mirewell/gems.json", std::to_string(number),
               "this number must be the " + type + " of rank " + letter);
    }
  }
});

std::vector<CharacterModel>& everybody() { return saved<CharacterData>().CharacterDatas; }

void setGem(CharacterModel& character, size_t kind, int number) {
  character.*gemKinds[kind].frame = number;
  saveSoon();
}

Bill fusionBill(Gem target) {
  const auto [material, gold] = fusionPrice(target.rank);
  // The condition captures the gem by value, as the bill outlives this call.
  return {{material, gold}, "GemFusion", Funds::Earned, [target] { return target.lower().spare() >= gemsPerFusion; }};
}

}  // namespace

int Gem::worn() const { return static_cast<int>(std::ranges::count(everybody(), number(), gemKinds[kind].frame)); }

bool wearGem(CharacterModel& character, Gem gem) {
  // Whoever wears the gem already passes even with no spare copy, because their own is among those
  // counted as worn.
  if (!gem.wornBy(character) && gem.spare() <= 0) return false;
  setGem(character, gem.kind, gem.number());
  return true;
}

void takeOffGem(CharacterModel& character, size_t kind) { setGem(character, kind, 0); }

// --- swapping --------------------------------------------------------------------------------------------------------

std::vector<CharacterModel*> GemSwap::candidates() const {
  std::vector<CharacterModel*> all;
  for (CharacterModel& character : everybody()) {
    if (gem_.wornBy(character) || &character == giver_) all.push_back(&character);
  }
  return all;
}

void GemSwap::takeFrom(CharacterModel& character) {
  if (!gem_.wornBy(character)) return;
  // The frame is cleared first, so that wearGem finds a spare copy. Taking from A gives the copy
  // to the receiver; taking from B next gives B's copy back to A, and B goes without. If the
  // receiver is chosen, the last giver gets the copy and the receiver's earlier gem returns.
  setGem(character, gem_.kind, &character == receiver_ ? wornBefore_ : 0);
  if (!wearGem(giver_ ? *giver_ : *receiver_, gem_)) logError("所持数を超えて装着できません。");
  giver_ = &character;
}

// --- fusing ----------------------------------------------------------------------------------------------------------

FusionPrice fusionPrice(GemRank target) { return fusionPrices.at(static_cast<size_t>(target)); }

bool canFuse(Gem target) {
  // Has to come first: below D there is no rank for lower() to name and no price to look up.
  if (target.rank == GemRank::D) return false;
  const Bill bill = fusionBill(target);
  return bill.stillOffered() && purse().covers(bill);
}

Task<bool> fuseGem(Gem target) {
  if (!canFuse(target)) {
    logError("合成に必要な素材またはゴールドが不足しています。");
    co_return false;
  }
  if (co_await purse().spend(fusionBill(target)) != Paid) co_return false;
  // Taken only after the payment. With 12 owned and 2 worn, exactly 10 are spare, and the 2 that
  // remain are those in the frames.
  target.lower().owned() -= gemsPerFusion;
  ++target.owned();
  saveSoon();
  co_return true;
}

}  // namespace mirewell
