// Option slots: up to eight small bonuses of a character, each with a type and a rank that are drawn by lot.
#pragma once

#include <span>
#include <string>

#include "economy/currency.h"
#include "engine/random.h"
#include "records/character_data.h"

namespace mirewell {

constexpr int enhanceMaxRank = 25;

// Changing draws the types anew and enhancing the ranks. Each has locks of its own.
enum class OptionMode { Change, Enhance };

std::span<const OptionSlot> openOptions(const CharacterModel& character);
std::string optionText(const OptionSlot& slot);  // 攻撃力＋3.6%

// Takes the slots' values from their types and ranks.
void refreshOptionValues(CharacterModel& character);
// Opens the next slot at rank 1.
void openOption(CharacterModel& character, Random& random);
// Draws every open slot that is not locked.
void redrawOptions(CharacterModel& character, OptionMode mode, Random& random);
// Rises with every open slot and with every lock.
std::vector<Amount> optionPrice(const CharacterModel& character, OptionMode mode);

// A slot of the highest rank is always locked against enhancing.
bool isLocked(const OptionSlot& slot, OptionMode mode);
void switchLock(OptionSlot& slot, OptionMode mode);
int lockedOptions(const CharacterModel& character, OptionMode mode);

}  // namespace mirewell
