// Who may guard the crystal, and what a battle takes from the player's records.
#pragma once

#include "phantom_defense/phantom_battle.h"

namespace mirewell {

// Why this formation cannot go, as the player reads it; empty when it can. Healers stay at home.
std::string ValidatePreset(const std::vector<std::string>& characterNames);

std::vector<std::string> GetCurrentPresetCharacterNames(const PhantomDefenseData& data);

// The next battle, of the chosen preset. Whoever is owned and stays behind strengthens the crystal.
PhantomSetup preparePhantomBattle(const PhantomDefenseData& data);

}  // namespace mirewell
