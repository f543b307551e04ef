// Catalogues: master tables of things of which a record keeps one entry each, owned or not.
#pragma once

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
  needUnique(rows, &Row::number, file);
  needUnique(rows, &Row::key, file);
  needUnique(rows, &Row::name, file);
  return rows;
}

}  // namespace mirewell
