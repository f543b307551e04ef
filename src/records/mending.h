// What makes a record fit to be shown, whatever a file, a cloud copy or an old save held. There are three steps:
//
//   f("totalLoginDays", counted(m.totalLoginDays));   the field list gives every number its range
//   completeFrom(gemTable(), data.gemDatas, ...);     `afterLoad` completes the lists and takes names from the tables
//   repairAtStart(mendLand);                          a feature mends what only its own rules know
//
// A range never cuts what play can reach: `build/random_play` fails on a save that comes back changed.
#pragma once

#include <cstdint>
#include <functional>

#include "core/catalogue.h"
#include "engine/fields.h"

namespace mirewell {

// For what has no end of its own. Both leave room to count on, and the larger one still has a text.
constexpr int mostCounted = 1'000'000'000;
constexpr int64_t mostCounted64 = 9'000'000'000'000'000;

inline Within<int> counted(int& value) { return within(value, 0, mostCounted); }
inline Within<int64_t> counted(int64_t& value) { return within(value, 0, mostCounted64); }

// Leaves each key once in a record's list, and an entry for every row of the table, which `make` starts where it is
// missing. Of several copies the one with the most progress stays. The `fixed` members are the table's, whatever was
// stored. The order is kept, and so are entries that only a newer version of the game knows.
template <class Table, class Entry, class Make, class Key, class Progress, class... Fixed>
void completeFrom(Table&& table, std::vector<Entry>& entries, Make make, Key Entry::*key, Progress progress,
                  Fixed Entry::*... fixed) {
  std::vector<Entry> once;
  for (Entry& entry : entries) {
    Entry* same = lookUp(once, key, entry.*key);
    if (!same) {
      once.push_back(std::move(entry));
    } else if (std::invoke(progress, entry) > std::invoke(progress, *same)) {
      *same = std::move(entry);
    }
  }
  for (const auto& row : table) {
    Entry fresh = make(row);
    if ([[maybe_unused]] Entry* stored = lookUp(once, key, fresh.*key)) {
      ((stored->*fixed = fresh.*fixed), ...);
    } else {
      once.push_back(std::move(fresh));
    }
  }
  entries = std::move(once);
}

// For lists that are also searched by name: an entry whose number nobody knows takes the number of its name.
template <class Table, class Entry>
void numberByName(const Table& table, std::vector<Entry>& entries, int Entry::*number, std::string Entry::*name) {
  for (Entry& entry : entries) {
    const CatalogueRow* row = lookUp(table, &CatalogueRow::name, entry.*name);
    if (row && !lookUp(table, &CatalogueRow::number, entry.*number)) entry.*number = row->number;
  }
}

inline void forgetUnknownCharacter(std::string& name) {
  if (!characterRow(name)) name.clear();
}

}  // namespace mirewell
