/*
 * Gives rewards, and sets the marks of claim and welcome before anything else, so that a second
 * call finds the mark and changes nothing.
 */
#include "economy/reward.h"

#include <utility>

#include "economy/purse.h"
#include "records/character_data.h"

namespace mirewell {

bool claim(bool& received, const Reward& reward) {
  if (std::exchange(received, true)) return false;
  grant(reward);
  return true;
}

void grant(const Reward& reward) {
  purse().earn(reward.kind, reward.amount);
  saveSoon();
}

bool welcome(CharacterModel& character) {
  if (std::exchange(character.is_Character_Get, true)) return false;
  saveSoon();
  return true;
}

}  // namespace mirewell
