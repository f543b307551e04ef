#include "backend/store_file.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <regex>
#include <string_view>
#include <thread>

#include "engine/files.h"
#include "engine/log.h"

namespace mirewell {
namespace {

namespace fs = std::filesystem;

// Files keep these texts and are checked against them, to the letter.
constexpr std::string_view tables[] = {
    "accounts (userId TEXT PRIMARY KEY, namespace TEXT, passwordHash TEXT)",
    "sessions (tokenHash BLOB PRIMARY KEY, userId TEXT, expiry INTEGER)",
    "wallets (namespace TEXT, userId TEXT, slot INTEGER, "
    "paid INTEGER CHECK (paid BETWEEN 0 AND 2147483647), free INTEGER CHECK (free BETWEEN 0 AND 2147483647), "
    "PRIMARY KEY (namespace, userId, slot))",
    "purchases (at INTEGER, namespace TEXT, userId TEXT, slot INTEGER, label TEXT, "
    "paid INTEGER, free INTEGER)",
    "withdrawals (userId TEXT, installation TEXT, number INTEGER, namespace TEXT, "
    "slot INTEGER, paid INTEGER, free INTEGER)",
    "objects (namespace TEXT, userId TEXT, name TEXT, bytes BLOB, "
    "PRIMARY KEY (namespace, userId, name))",
    "counters (namespace TEXT, limitName TEXT, name TEXT, userId TEXT, count INTEGER, "
    "PRIMARY KEY (namespace, limitName, name, userId))",
    // Mail to everyone has no user; each player receives a copy of it once.
    "mail (namespace TEXT, userId TEXT, name TEXT, metadata TEXT, isRead INTEGER, "
    "expiry INTEGER, PRIMARY KEY (namespace, userId, name))",
    "receivedMail (namespace TEXT, userId TEXT, name TEXT, "
    "PRIMARY KEY (namespace, userId, name))",
    "versions (namespace TEXT, name TEXT, major INTEGER, minor INTEGER, micro INTEGER, "
    "PRIMARY KEY (namespace, name))",
    "switches (name TEXT PRIMARY KEY, value INTEGER)",
    "failures (operation TEXT PRIMARY KEY, trouble INTEGER)",
};

bool hasContent(const std::string& file) {
  std::error_code missing;
  return fs::file_size(file, missing) > 0 && !missing;
}

// SQLite's own check does not see a flipped bit in a column's name. An older file may lack a table.
bool hasOurTables(Database& db) {
  for (auto stored = db.run("SELECT sql FROM sqlite_master WHERE type = 'table'"); stored.next();) {
    const auto isThis = [&](std::string_view table) { return stored.text(0) == "CREATE TABLE " + std::string(table); };
    if (std::ranges::none_of(tables, isThis)) return false;
  }
  return true;
}

bool isSound(Database& db) { return db.isWhole() && hasOurTables(db); }

// Gives up after a second, since a game whose save folder this is would keep it for good.
std::shared_ptr<void> waitForFolder(const std::string& folder) {
  for (int tries = 0; tries < 100; ++tries) {
    if (auto claim = claimFolder(folder)) return claim;
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  return nullptr;
}

}  // namespace

std::optional<StoredAccount> findAccount(Database& db, const std::string& userId) {
  auto found = db.run("SELECT namespace, passwordHash FROM accounts WHERE userId = ?", userId);
  if (!found.next()) return std::nullopt;
  return StoredAccount{found.text(0), found.text(1)};
}

void mendAccount(Database& db, const std::string& userId, const StoredAccount& account) {
  db.run("UPDATE accounts SET namespace = ?, passwordHash = ? WHERE userId = ?", account.namespaceName,
         account.passwordHash, userId);
}

StoreFile::StoreFile(const std::string& folder)
    : folder_(folder), file_(folder + "/backend.sqlite"), copy_(file_ + ".copy") {}

// --- opening ---------------------------------------------------------------------------------------------------------

Database StoreFile::open() const {
  if (fs::create_directories(folder_)) fs::permissions(folder_, fs::perms::owner_all);
  std::optional<Database> sound = openIfSound();
  Database db = sound ? std::move(*sound) : restore();
  {
    Database::Transaction nobodyCopies(db);
    for (const std::string_view table : tables) db.run(("CREATE TABLE IF NOT EXISTS " + std::string(table)).c_str());
    removeLeftovers();
    nobodyCopies.commit();
  }
  return db;
}

// Without a copy to take their place, a missing file is a new one, and strange tables are better than none.
std::optional<Database> StoreFile::openIfSound() const try {
  if (!hasContent(file_) && soundCopy()) return std::nullopt;
  Database db(file_);
  if (db.isWhole() && (hasOurTables(db) || !soundCopy())) return db;
  return std::nullopt;
} catch (const Database::Damaged&) {
  return std::nullopt;
}

Database StoreFile::restore() const {
  const auto alone = waitForFolder(folder_);
  if (auto restoredMeanwhile = openIfSound()) return std::move(*restoredMeanwhile);
  std::optional<Database> copy = soundCopy();
  if (hasContent(file_)) fs::rename(file_, file_ + ".damaged");
  for (const char* journal : {"-wal", "-shm"}) fs::remove(file_ + journal);
  if (copy) replaceFile(file_, copy->image());
  logError(file_ + (copy ? " was lost and is restored from its copy" : " was lost and begins anew"));
  return Database(file_);
}

// Copies that a kill cut short. Earlier versions wrote each under an id of its own: backend.sqlite.<id>
void StoreFile::removeLeftovers() const {
  static const std::regex withId(R"(^backend\.sqlite\.[0-9a-f-]{36})");
  std::error_code staysThen;
  fs::remove(copy_ + unfinishedEnding, staysThen);
  for (const auto& entry : fs::directory_iterator(folder_, staysThen)) {
    if (std::regex_search(entry.path().filename().string(), withId)) fs::remove(entry, staysThen);
  }
}

// --- the copy --------------------------------------------------------------------------------------------------------

void StoreFile::keepCopy(Database& db, const std::string& provenUserId) const try {
  // Whoever shares the file waits meanwhile, so that an older copy never lands on a newer one.
  const Database::Transaction alone(db);
  Database fresh = Database::fromImage(db.image());
  if (!isSound(fresh)) throw std::runtime_error(file_ + " is damaged");
  if (std::optional<Database> old = soundCopy()) {
    for (auto kept = old->run("SELECT userId, namespace, passwordHash FROM accounts"); kept.next();) {
      if (kept.text(0) != provenUserId) mendAccount(fresh, kept.text(0), {kept.text(1), kept.text(2)});
    }
  }
  replaceFile(copy_, fresh.image());
} catch (const std::exception& error) {
  logError(std::string("the back end could not keep a copy: ") + error.what());
}

std::optional<StoredAccount> StoreFile::accountInCopy(const std::string& userId) const try {
  Database copy = Database::fromImage(readFile(copy_));
  return findAccount(copy, userId);
} catch (const std::exception&) {
  return std::nullopt;
}

std::optional<Database> StoreFile::soundCopy() const try {
  if (!hasContent(copy_)) return std::nullopt;
  Database copy = Database::fromImage(readFile(copy_));
  if (!isSound(copy)) return std::nullopt;
  return copy;
} catch (const Database::Damaged&) {
  return std::nullopt;
}

}  // namespace mirewell
