// For a table with one row for each member of an enum, as the saved levels of skins and buildings are. The rows are
// found by their keys, so the file may hold them in any order.
#pragma once

#include <span>
#include <stdexcept>

#include "core/catalogue.h"

namespace mirewell {

// The rows in the order of `keys`. Throws for a row too many, and for one that is missing.
template <class Row>
std::vector<Row> readKeyedTable(const std::string& file, const char* member, std::span<const std::string_view> keys) {
  const auto rows = readTable<Row>(file, member);
  needUnique(rows, &Row::key, file);
  for (const Row& row : rows) {
    if (std::ranges::count(keys, row.key) > 0) continue;
    throw std::runtime_error("data/" + file + ": the save has no level for the row \"" + row.key + "\"");
  }
  std::vector<Row> ordered;
  for (const std::string_view key : keys) {
    const Row* row = lookUp(rows, &Row::key, key);
    if (!row) throw std::runtime_error("data/" + file + " lacks the row \"" + std::string(key) + "\"");
    ordered.push_back(*row);
  }
  return ordered;
}

}  // namespace mirewell
