// The five cards that can be summoned. The first deck is the whole party; every later one holds only those of rarity 1
// and 2, so a hand can run dry.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "expedition/battle/lane_setup.h"

namespace mirewell {

struct LaneCard {
  const CharacterRow* row = nullptr;
  size_t member = 0;  // the place in the party

  int cost() const { return row->cost; }
  bool heals() const { return row->attribute == Attribute::Heal; }
  bool returns() const { return row->rarity <= 2; }  // in later decks
};

class LaneHand {
 public:
  static constexpr size_t size = 5;
  LaneHand(const LaneSetup& setup, Random& random);

  const std::optional<LaneCard>& operator[](size_t slot) const { return slots_[slot]; }
  // The slot's card leaves it, and the deck fills it again if it can.
  void replace(size_t slot, Random& random);

 private:
  using Deck = std::vector<LaneCard>;
  Deck::iterator firstDeal(size_t slot, const HeldTreasures& treasures, Random& random);
  void deal(size_t slot, Deck::iterator card);
  bool holds(const LaneCard& card) const;

  Deck party_, deck_;
  std::array<std::optional<LaneCard>, size> slots_;
};

}  // namespace mirewell
