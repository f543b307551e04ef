#include "backend/database.h"

#include <sqlite3.h>

#include <stdexcept>
#include <utility>

namespace mirewell {
namespace {

constexpr int patienceInMs = 5000;  // with another game that writes into the same file

void need(bool good, sqlite3* connection) {
  if (!good) throw std::runtime_error(std::string("SQLite: ") + sqlite3_errmsg(connection));
}

void finalise(sqlite3_stmt* statement) { sqlite3_finalize(statement); }

}  // namespace

Database::Database(const std::string& file) : connection_(nullptr, sqlite3_close) {
  sqlite3* connection = nullptr;
  const int result = sqlite3_open(file.c_str(), &connection);
  connection_.reset(connection);
  need(result == SQLITE_OK, connection);
  sqlite3_busy_timeout(connection, patienceInMs);
  run("PRAGMA journal_mode = WAL");
}

bool Database::isWhole(const std::string& file) {
  sqlite3* opened = nullptr;
  sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE, nullptr);
  const std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection(opened, sqlite3_close);
  sqlite3_busy_timeout(opened, patienceInMs);
  const auto stopAtFault = [](void*, int, char** line, char**) { return std::string_view(line[0]) == "ok" ? 0 : 1; };
  const int result = sqlite3_exec(opened, "PRAGMA quick_check", stopAtFault, nullptr, nullptr);
  return result != SQLITE_ABORT && result != SQLITE_CORRUPT && result != SQLITE_NOTADB;
}

Database::Rows Database::prepare(const char* text) {
  sqlite3_stmt* statement = nullptr;
  need(sqlite3_prepare_v2(connection_.get(), text, -1, &statement, nullptr) == SQLITE_OK, connection_.get());
  return Rows(statement);
}

void Database::bind(sqlite3_stmt& statement, int place, int64_t value) {
  need(sqlite3_bind_int64(&statement, place, value) == SQLITE_OK, sqlite3_db_handle(&statement));
}

void Database::bind(sqlite3_stmt& statement, int place, const std::string& value) {
  need(sqlite3_bind_text64(&statement, place, value.data(), value.size(), SQLITE_TRANSIENT, SQLITE_UTF8) == SQLITE_OK,
       sqlite3_db_handle(&statement));
}

bool Database::step(sqlite3_stmt& statement) {
  const int result = sqlite3_step(&statement);
  need(result == SQLITE_ROW || result == SQLITE_DONE, sqlite3_db_handle(&statement));
  return result == SQLITE_ROW;
}

int Database::changedRows() const { return sqlite3_changes(connection_.get()); }

Database::Rows::Rows(sqlite3_stmt* statement) : statement_(statement, finalise) {}

bool Database::Rows::next() {
  if (std::exchange(started_, true) && atRow_) atRow_ = step(*statement_);
  return atRow_;
}

int64_t Database::Rows::number(int column) const { return sqlite3_column_int64(statement_.get(), column); }

std::string Database::Rows::text(int column) const {
  const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement_.get(), column));
  return bytes ? std::string(bytes, static_cast<size_t>(sqlite3_column_bytes(statement_.get(), column))) : "";
}

void Database::Transaction::commit() {
  database_.run("COMMIT");
  open_ = false;
}

// SQLite itself may have rolled it back already, when the disk is full for one.
Database::Transaction::~Transaction() {
  if (open_) sqlite3_exec(database_.connection_.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}

}  // namespace mirewell
