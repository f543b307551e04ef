// How well a character grows in a stat, as a letter from S to E. data/characters/growth_grades.json draws the lines.
#pragma once

#include <string>

#include "records/character_data.h"

namespace mirewell {

const std::string& growthGrade(const CharacterRow& character, StatKind kind);

}  // namespace mirewell
