// Catalogues: master tables of things of which a record keeps one entry each, owned or not.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "core/master_data.h"

namespace mirewell {

// What tells the rows of a catalogue apart. A catalogue with more columns derives from it.
struct CatalogueRow {
  int number = 0;
  std::string key, name;  // "Sleipnir", "スレイプニルの靴"
};
inline void fields(Fields& f, CatalogueRow& row) {
  f("number", row.number);
  f("key", row.key);
  f("name", row.name);
}

template <class Row>
std::vector<Row> readCatalogue(const std::string& file, const char* member) {
  auto rows = readTable<Row>(file, member);
  needUnique<Row, int>(rows, &Row::number, file);
  needUnique<Row, std::string>(rows, &Row::key, file);
  needUnique<Row, std::string>(rows, &Row::name, file);
  return rows;
}

// The entry whose column has this value, or none.
template <class List, class Column, class Value>
auto* lookUp(List& list, Column column, const Value& value) {
  const auto found = std::ranges::find(list, value, column);
  return found == std::ranges::end(list) ? nullptr : &*found;
}

}  // namespace mirewell
