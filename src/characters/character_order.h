// How a list of characters is sorted, and whom its filters leave out.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "records/character_data.h"

namespace mirewell {

class CharacterOrder {
 public:
  explicit CharacterOrder(const CharacterData& data) : characters_(data.CharacterDatas) {}

  // The player's characters that pass the filters, as the last press of a sort button left them: one who grows since
  // then stays in place.
  std::vector<const CharacterModel*> characters() const;

  void reset();  // the rarest first, nobody left out
  enum class Sort { Rarity, TotalLevel };
  void press(Sort sort);  // the highest first; pressed again, the other way round
  enum class Filter { Physics, Magic, Heal, AvantGarde, Rearguard };
  void press(Filter filter);  // on or off; one attribute and one place in battle can be on together

  bool on(Sort sort) const { return sorted_ && sorted_->by == sort; }  // none is before the first press
  bool on(Filter filter) const { return attribute_ == filter || place_ == filter; }
  bool ascending() const { return sorted_ && sorted_->ascending; }

 private:
  struct Sorted {
    Sort by;
    bool ascending;
  };
  void arrange(Sorted how);

  const std::vector<CharacterModel>& characters_;
  std::vector<int> numbers_;  // in the order of the list
  std::optional<Sorted> sorted_;
  std::array<bool, 2> ascendsNext_{};
  std::optional<Filter> attribute_, place_;
};

}  // namespace mirewell
