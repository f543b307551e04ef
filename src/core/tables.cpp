/*
 * Keeps a list of table checks and turns a wrong row into an exception that names file, row and
 * reason. Checks join through checkWithTheTables, which the listedTable constants call during
 * static initialization, and readAllTables later runs them in the order they joined. The first
 * check that throws ends the run.
 */
#include "core/tables.h"

#include <stdexcept>

#include "engine/files.h"
#include "engine/world.h"

namespace mirewell {
namespace {

std::vector<void (*)()>& checks() {
  // Built on the first call, so a constant in another source file can register before this file's
  // own globals are set up.
  static std::vector<void (*)()> all;
  return all;
}

std::string inQuotes(std::string_view word) { return '"' + std::string(word) + '"'; }

}  // namespace

void readAllTables() {
  for (const auto check : checks()) check();
}

bool checkWithTheTables(void (*check)()) {
  checks().push_back(check);
  return true;
}

void refuseRow(std::string_view file, std::string_view row, std::string_view reason) {
  throw std::runtime_error("data/" + std::string(file) + ": " + std::string(row) + ": " + std::string(reason));
}

void needThat(bool holds, std::string_view file, std::string_view row, std::string_view reason) {
  if (!holds) refuseRow(file, row, reason);
}

void needKnown(bool known, std::string_view file, std::string_view row, std::string_view word, std::string_view among) {
  if (!known) refuseRow(file, row, inQuotes(word) + " is none of " + std::string(among));
}

void needCount(size_t count, size_t needed, std::string_view file, std::string_view row, std::string_view list) {
  if (count == needed) return;
  refuseRow(file, row,
            inQuotes(list) + " must have exactly " + std::to_string(needed) + " entries, not " + std::to_string(count));
}

void readMasterFile(const std::string& file, const std::function<void(Fields&)>& walk) {
  try {
    readStrictly("data/" + file, readFile(World::current().dataFolder + "/data/" + file), walk);
  } catch (const JsonError& error) {
    throw std::runtime_error(error.what());  // a table that asked for this one must not take the fault for its own
  }
}

// The result is the position in `words`, which namedField casts to its enum. With the words "a"
// and "b", an empty `word` ends as: is missing; it may be "a", "b".
size_t needOneOf(const WordList& words, std::string_view word, std::string_view field) {
  const auto found = std::ranges::find(words, word);
  if (found != words.end()) return static_cast<size_t>(found - words.begin());
  std::string all;
  for (const std::string_view one : words) all += (all.empty() ? "" : ", ") + inQuotes(one);
  throw JsonError(inQuotes(field) + " is " + (word.empty() ? "missing" : inQuotes(word)) + "; it may be " + all);
}

}  // namespace mirewell
