/*
 * Keeps the character numbers in display order and turns them into a filtered list of characters
 * on request. A sort press or a reset rebuilds the order through arrange(), whereas filters act
 * only when characters() runs, so a filter press leaves the order as it is. The list stays empty
 * until reset() or a first sort press has filled it.
 */
#include "characters/character_order.h"

#include <algorithm>
#include <utility>

#include "characters/growth.h"
#include "core/catalogue.h"

namespace mirewell {
namespace {

using Filter = CharacterOrder::Filter;

// Relies on the order of the enum: the attributes come first and end with Heal, the places in
// battle follow.
bool looksAtAttribute(Filter filter) { return filter <= Filter::Heal; }

bool accepts(Filter filter, const CharacterModel& character) {
  switch (filter) {
    case Filter::Physics:
      return character.charaAttribute == Attribute::Physics;
    case Filter::Magic:
      return character.charaAttribute == Attribute::Magic;
    case Filter::Heal:
      return character.charaAttribute == Attribute::Heal;
    case Filter::AvantGarde:
      return character.charaRole == Role::AvantGarde;
    case Filter::Rearguard:
      return character.charaRole == Role::Rearguard || character.charaRole == Role::Flying;
  }
  return true;
}

}  // namespace

std::vector<const CharacterModel*> CharacterOrder::characters() const {
  const auto passes = [](const auto& filter, const CharacterModel& who) { return !filter || accepts(*filter, who); };
  std::vector<const CharacterModel*> list;
  for (const int number : numbers_) {
    // The numbers were taken from these same records in arrange(), so each is expected to be
    // found.
    const CharacterModel& who = *lookUp(characters_, &CharacterModel::number, number);
    if (who.is_Character_Get && passes(attribute_, who) && passes(place_, who)) list.push_back(&who);
  }
  return list;
}

void CharacterOrder::reset() {
  sorted_.reset();
  ascendsNext_ = {};
  attribute_.reset();
  place_.reset();
  arrange({Sort::Rarity, false});
}

void CharacterOrder::press(Sort sort) {
  // Each sort remembers its own next direction, so a press of the other one in between does not
  // turn it back.
  bool& ascends = ascendsNext_[static_cast<size_t>(sort)];
  sorted_ = {sort, ascends};
  ascends = !ascends;
  arrange(*sorted_);
}

// Numbers are given by rarity, and no two characters share one, so they also decide between equal levels.
void CharacterOrder::arrange(Sorted how) {
  std::vector<std::pair<int, int>> keys;
  for (const CharacterModel& character : characters_) {
    // When sorting by rarity everyone gets 0 here, which leaves the decision to the number.
    keys.emplace_back(how.by == Sort::TotalLevel ? totalLevel(character) : 0, character.number);
  }
  std::ranges::sort(keys);
  // This turns ties round too: numbers 3 and 7 at the same level come out as 7, 3 when descending.
  if (!how.ascending) std::ranges::reverse(keys);
  numbers_.clear();
  for (const auto& [level, number] : keys) numbers_.push_back(number);
}

void CharacterOrder::press(Filter filter) {
  auto& chosen = looksAtAttribute(filter) ? attribute_ : place_;
  chosen = chosen == filter ? std::nullopt : std::optional(filter);
}

}  // namespace mirewell
