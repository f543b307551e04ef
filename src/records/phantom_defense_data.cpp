/*
 * Stores the phantom-defense record and turns the two skip days from the game's milliseconds into
 * marked 100 ns counts and back.
 */
#include "records/phantom_defense_data.h"

#include "records/mending.h"

namespace mirewell {
namespace {

// A stored day counts steps of 100 ns from year 1 to its beginning, with the mark of a local time in the two highest
// bits.
constexpr int64_t ticksPerMs = 10'000;
constexpr int64_t msToYear1970 = 62'135'596'800'000;
constexpr uint64_t localMark = uint64_t{1} << 63, tickBits = (uint64_t{1} << 62) - 1;

// No day is stored as 0. A day of 0 ms, the start of 1970, becomes 62135596800000 * 10000 with the
// mark set; reading masks off the two highest bits, divides by 10000 and subtracts the same
// offset, which gives 0 ms again.
void dayField(Fields& f, const char* name, std::optional<Moment>& day) {
  int64_t binary = 0;
  if (day) binary = static_cast<int64_t>(localMark | static_cast<uint64_t>((*day + msToYear1970) * ticksPerMs));
  f(name, binary);
  if (!f.reading()) return;
  const auto ticks = static_cast<int64_t>(static_cast<uint64_t>(binary) & tickBits);
  day = binary == 0 ? std::nullopt : std::optional(ticks / ticksPerMs - msToYear1970);
}

}  // namespace

void fields(Fields& f, PhantomDefenseData& m) {
  f("highestWave", counted(m.highestWave));
  dayField(f, "lastFreeSkipDateBinary", m.lastFreeSkipDate);
  dayField(f, "lastPaidSkipDateBinary", m.lastPaidSkipDate);
  f("todayPaidSkipCount", counted(m.todayPaidSkipCount));
  f("stockedPaidSkipCount", counted(m.stockedPaidSkipCount));
  f("medalCount", counted(m.medalCount));
  f("treeNodeLevels", m.treeNodeLevels);
  f("auraLevels", m.auraLevels);
  // Limits what a save brings in: a level of 45 becomes 30 and one of -2 becomes 0. Writing leaves
  // the levels in memory untouched.
  if (f.reading()) {
    for (int& level : m.treeNodeLevels) level = std::clamp(level, 0, phantomDefense::highestTreeLevel);
    for (int& level : m.auraLevels) level = std::clamp(level, 0, phantomDefense::highestAuraLevel);
  }
  f("presetFormations", m.presetFormations);
  f("lastSelectedPresetIndex", counted(m.lastSelectedPresetIndex));
  f("lastGameSpeed", counted(m.lastGameSpeed));
  f("isTutorialRead", m.isTutorialRead);
}

}  // namespace mirewell
