// Reading the tables of data/, and refusing a wrong row with its file, its name and the reason:
//
//   const std::vector<Dish>& dishes() {
//     return masterTable([] {
//       auto rows = readTable<Dish>(file, "dishes");
//       needUnique(rows, &Dish::name, file);
//       for (const Dish& row : rows) needThat(row.satiety > 0, file, row.name, "\"satiety\" must be above 0");
//       return rows;
//     });
//   }
//
// Every `masterTable` is read when the game starts, so a wrong row stops it, and every test, before the title.
#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/json.h"

namespace mirewell {

void readAllTables();
// For code that expects something of a table which is not its own. Gives a value, so that a constant can call it.
bool checkWithTheTables(void (*check)());

template <class Read>
const std::invoke_result_t<Read>& masterTable(Read);
template <class Read>
inline const bool listedTable = checkWithTheTables([] { masterTable(Read{}); });

// What the lambda gives, worked out once. Writing the call is enough to have it read at the start.
template <class Read>
const std::invoke_result_t<Read>& masterTable(Read) {
  static_cast<void>(listedTable<Read>);
  static const auto table = Read{}();
  return table;
}

// --- checks: each throws "data/<file>: <row>: <reason>" --------------------------------------------------------------

[[noreturn]] void refuseRow(std::string_view file, std::string_view row, std::string_view reason);
void needThat(bool holds, std::string_view file, std::string_view row, std::string_view reason);
// The row names `word`, which must be one of `among`: "the materials".
void needKnown(bool known, std::string_view file, std::string_view row, std::string_view word, std::string_view among);
void needCount(size_t count, size_t needed, std::string_view file, std::string_view row, std::string_view list);

template <class Row, class Column>
void needUnique(const std::vector<Row>& rows, Column column, std::string_view file) {
  std::set<std::decay_t<std::invoke_result_t<Column, const Row&>>> seen;
  for (const Row& row : rows) {
    if (!seen.insert(row.*column).second) refuseRow(file, toJson(row.*column), "two rows have this");
  }
}

// For a list that is searched by halves, or of which the save counts how far the player has come.
template <class Row, class Column>
void needRising(const std::vector<Row>& rows, Column column, std::string_view file, const std::string& field) {
  const auto fall = std::ranges::adjacent_find(rows, std::greater_equal{}, column);
  if (fall != rows.end()) refuseRow(file, toJson(fall[1].*column), '"' + field + "\" must rise from row to row");
}

// The entry whose column has this value, or none.
template <class List, class Column, class Value>
auto* lookUp(List& list, Column column, const Value& value) {
  const auto found = std::ranges::find(list, value, column);
  return found == std::ranges::end(list) ? nullptr : &*found;
}

// The row that the code asks for by its key.
template <class List, class Column>
const auto& needRow(const List& rows, Column column, std::string_view key, std::string_view file) {
  const auto* row = lookUp(rows, column, key);
  if (!row) refuseRow(file, key, "this row is missing");
  return *row;
}

// For rows that an enum or a saved array counts on: one for each key, in the keys' order, whatever the file's is.
template <class Row, class Column, class Keys>
std::vector<Row> inOrderOf(const Keys& keys, const std::vector<Row>& rows, Column column, std::string_view file) {
  needUnique(rows, column, file);
  for (const Row& row : rows) {
    needThat(std::ranges::count(keys, row.*column) > 0, file, row.*column, "the save has no place for this row");
  }
  std::vector<Row> ordered;
  for (const auto& key : keys) ordered.push_back(needRow(rows, column, key, file));
  return ordered;
}

// --- reading ---------------------------------------------------------------------------------------------------------

// `file` lies below data/. It is refused for a field that is unknown or of the wrong type, for a list that does not
// fit its std::array, and for any JsonError that a row's `fields` throws.
void readMasterFile(const std::string& file, const std::function<void(Fields&)>& walk);

template <class Table>
Table readMaster(const std::string& file) {  // the whole file
  Table table{};
  readMasterFile(file, [&](Fields& f) { f.visit(table); });
  return table;
}
template <class Row>
std::vector<Row> readList(const std::string& file, const char* member) {  // one list of it, which may be empty
  std::vector<Row> rows;
  readMasterFile(file, [&](Fields& f) { f.visitMember(member, rows); });
  return rows;
}
template <class Row>
std::vector<Row> readTable(const std::string& file, const char* member) {  // one that may not
  auto rows = readList<Row>(file, member);
  needThat(!rows.empty(), file, member, "this list is missing or empty");
  return rows;
}

using WordList = std::vector<std::string_view>;
// In a row's `fields`: the place of `word` among `words`. Any other word is a fault of the row.
size_t needOneOf(const WordList& words, std::string_view word, std::string_view field);

// An enum that every row writes by name. `names` stand in the order of the enum.
template <class Enum, class List>
void namedField(Fields& f, const char* field, Enum& value, const List& names) {
  std::string name(f.reading() ? "" : names[static_cast<size_t>(value)]);
  f(field, name);
  value = static_cast<Enum>(needOneOf({std::begin(names), std::end(names)}, name, field));
}

}  // namespace mirewell
