/*
 * Deals the cards of a lane battle from a deck that shrinks with each card dealt. The constructor
 * fills the slots through firstDeal, where treasures can steer some of them; later, replace
 * empties one slot and refills it by chance. Both paths end in deal, which moves the card from the
 * deck into the slot.
 */
#include "expedition/battle/hand.h"

#include <algorithm>

#include "core/weighted_pick.h"

namespace mirewell {
namespace {

// The slots that treasures steer in the first deal.
constexpr size_t healersSlot = 0, dearSlot = 1, firstCheapSlot = 2;

}  // namespace

LaneHand::LaneHand(const LaneSetup& setup, Random& random) {
  for (const FigureValues& member : setup.party) party_.push_back({characterRow(member.number), party_.size()});
  deck_ = party_;
  for (size_t slot = 0; slot < size && !deck_.empty(); ++slot) deal(slot, firstDeal(slot, setup.treasures, random));
}

LaneHand::Deck::iterator LaneHand::firstDeal(size_t slot, const HeldTreasures& treasures, Random& random) {
  using enum TreasureEffect;
  // With no healer left in the deck there is nothing to weigh, and the slot falls through to the
  // random pick.
  if (slot == healersSlot && treasures.sum(HealerCard) > 0 && std::ranges::any_of(deck_, &LaneCard::heals)) {
    return deck_.begin() + static_cast<ptrdiff_t>(pickWeighted(deck_, random, &LaneCard::heals));
  }
  if (slot == dearSlot && treasures.sum(DearCard) > 0) return std::ranges::max_element(deck_, {}, &LaneCard::cost);
  // With a sum of 2, slots 2 and 3 each take the cheapest card still in the deck.
  if (slot >= firstCheapSlot && slot < firstCheapSlot + static_cast<size_t>(treasures.sum(CheapCards))) {
    return std::ranges::min_element(deck_, {}, &LaneCard::cost);
  }
  return random.among(deck_);
}

void LaneHand::replace(size_t slot, Random& random) {
  // Emptied before the refill, so that the card just played no longer counts as held and can
  // return at once.
  slots_[slot].reset();
  if (deck_.empty()) {
    std::ranges::copy_if(party_, std::back_inserter(deck_),
                         [this](const LaneCard& card) { return card.returns() && !holds(card); });
  }
  if (!deck_.empty()) deal(slot, random.among(deck_));
}

void LaneHand::deal(size_t slot, Deck::iterator card) {
  slots_[slot] = *card;
  deck_.erase(card);
}

bool LaneHand::holds(const LaneCard& card) const {
  return std::ranges::any_of(slots_, [&](const auto& held) { return held && held->member == card.member; });
}

}  // namespace mirewell
