/*
 * Wraps one SQLite connection: run prepares a statement, binds its values and steps to the first
 * row, and throws when one of these fails. Rows owns its statement and Transaction its open BEGIN,
 * so that leaving the scope cleans up, also after an exception. Rows have to go before their
 * Database, because sqlite3_close refuses while a statement is left.
 */
#include "backend/database.h"

#include <sqlite3.h>
#include <unistd.h>

#include <algorithm>
#include <utility>

namespace mirewell {
namespace {

constexpr int patienceInMs = 5000;  // with another game that writes into the same file

// Has to follow the failed call directly, since SQLite keeps only the latest error. SQLITE_ERROR,
// which a missing table gives too, counts as damage; a busy or full disk does not.
void need(bool good, sqlite3* connection) {
  if (good) return;
  const std::string message = std::string("SQLite: ") + sqlite3_errmsg(connection);
  const int code = sqlite3_errcode(connection);
  if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR) throw Database::Damaged(message);
  throw std::runtime_error(message);
}

void finalise(sqlite3_stmt* statement) { sqlite3_finalize(statement); }

}  // namespace

Database::Database(const std::string& file) : connection_(nullptr, sqlite3_close) {
  sqlite3* connection = nullptr;
  const int result = sqlite3_open(file.c_str(), &connection);
  // SQLite usually hands out a connection even when opening fails, so it is owned before the
  // check, which reads the message from it.
  connection_.reset(connection);
  need(result == SQLITE_OK, connection);
  sqlite3_busy_timeout(connection, patienceInMs);
  run("PRAGMA journal_mode = WAL");
}

std::string Database::image() {
  sqlite3_int64 size = 0;
  // Without flags SQLite gives a copy, so the change to the header does not touch the open
  // database.
  const std::unique_ptr<unsigned char, void (*)(void*)> bytes(sqlite3_serialize(connection_.get(), "main", &size, 0),
                                                              sqlite3_free);
  if (!bytes) throw std::runtime_error("SQLite: the database cannot be read");
  // These two bytes of the header would ask for a write-ahead log beside the file.
  bytes.get()[18] = bytes.get()[19] = 1;
  return {bytes.get(), bytes.get() + size};
}

Database Database::fromImage(const std::string& image) {
  Database database(":memory:");
  sqlite3* connection = database.connection_.get();
  // The extra byte keeps an empty image from asking for 0 bytes, which gives null and would look
  // like a lack of memory.
  auto* bytes = static_cast<unsigned char*>(sqlite3_malloc64(image.size() + 1));
  if (!bytes) throw std::bad_alloc();
  std::ranges::copy(image, bytes);
  // SQLite frees the buffer itself, even when deserialising fails, and may enlarge it, so it must
  // come from SQLite's own allocator.
  constexpr unsigned itsOwn = SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_RESIZEABLE;
  need(sqlite3_deserialize(connection, "main", bytes, std::ssize(image), std::ssize(image), itsOwn) == SQLITE_OK,
       connection);
  return database;
}

bool Database::isWhole() {
  if (run("PRAGMA integrity_check").text(0) != "ok") return false;
  // A flipped bit in the header can make a file that may be written pass for one that may not.
  sqlite3* connection = connection_.get();
  return sqlite3_db_readonly(connection, "main") != 1 || access(sqlite3_db_filename(connection, "main"), W_OK) != 0;
}

bool Database::wasReplaced() const {
  int moved = 0;
  sqlite3_file_control(connection_.get(), "main", SQLITE_FCNTL_HAS_MOVED, &moved);
  return moved != 0;
}

void Database::shrink() {
  const int64_t pages = run("PRAGMA page_count").number(0), unused = run("PRAGMA freelist_count").number(0);
  // Of 10 pages, 6 unused ones are enough and 5 are not. The result is ignored, because a failed
  // VACUUM leaves the data as it was.
  if (unused > pages / 2) sqlite3_exec(connection_.get(), "VACUUM", nullptr, nullptr, nullptr);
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
  // SQLite takes its own copy, because the rows may be stepped further after the caller's string
  // is gone.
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
  // The first call only reports the row that run has fetched. After the end it must not step
  // again, as SQLite would start the statement anew.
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
  // Reached only when COMMIT did not throw; otherwise the destructor still rolls back.
  open_ = false;
}

// SQLite itself may have rolled it back already, when the disk is full for one.
Database::Transaction::~Transaction() {
  if (open_) sqlite3_exec(database_.connection_.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}

}  // namespace mirewell
