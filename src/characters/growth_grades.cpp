/*
 * Grades a stat by growing a fresh character to a common level and comparing the value with a
 * table of thresholds. The table is checked when read, because the search takes the first grade
 * that is reached and so needs them ordered from best to worst.
 */
#include "characters/growth_grades.h"

#include <algorithm>

#include "characters/artifact_buffs.h"
#include "characters/growth.h"

namespace mirewell {
namespace {

struct Grade {
  std::string letter;
  std::array<float, statCount> from{};
};
void fields(Fields& f, Grade& grade) {
  f("letter", grade.letter);
  // growthGrade() indexes these thresholds by StatKind, so the keys have to follow its order.
  for (size_t i = 0; i < statCount; ++i) f(statKeys[i].data(), grade.from[i]);
}

struct Grades {
  int level = 1;              // at which everyone is measured
  std::vector<Grade> grades;  // the best first
};
void fields(Fields& f, Grades& table) {
  f("level", table.level);
  f("grades", table.grades);
}

Grades readGrades() {
  constexpr const char* file = "characters/growth_grades.json";
  auto table = readMaster<Grades>(file);
  needThat(!table.grades.empty(), file, "grades", "this list is missing or empty");
  for (size_t i = 1; i < table.grades.size(); ++i) {
    // Compares every stat with the grade above; equal thresholds are allowed.
    const bool worse = std::ranges::equal(table.grades[i].from, table.grades[i - 1].from, std::less_equal{});
    needThat(worse, file, table.grades[i].letter, "it asks for more than the better grade above it");
  }
  return table;
}

}  // namespace

const std::string& growthGrade(const CharacterRow& character, StatKind kind) {
  const Grades& table = masterTable([] { return readGrades(); });
  CharacterModel grown = newCharacter(character);
  grown.stat(kind).level = table.level;
  regrow(grown, kind);
  const auto reached = [&](const Grade& grade) {
    return grown.stat(kind).value >= grade.from[static_cast<size_t>(kind)];
  };
  // The last grade is never tested: whoever reaches none of the others gets it. This needs the
  // list to be non-empty.
  return std::find_if(table.grades.begin(), table.grades.end() - 1, reached)->letter;
}

}  // namespace mirewell
