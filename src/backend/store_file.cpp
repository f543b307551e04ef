#include "backend/store_file.h"

#include <sodium.h>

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
    "checksums (namespace TEXT, userId TEXT, name TEXT, hash BLOB, "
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

// No check of SQLite's sees a flipped bit in an object's bytes.
void takeWholeObjects(Database& db, Database& from) {
  struct Spoilt {
    std::string space, userId, name, hash;
  };
  std::vector<Spoilt> all;
  for (auto stored = db.run("SELECT namespace, userId, name, hash, bytes FROM checksums "
                            "JOIN objects USING (namespace, userId, name)");
       stored.next();) {
    if (hashOf(stored.text(4)) == stored.text(3)) continue;
    all.push_back({stored.text(0), stored.text(1), stored.text(2), stored.text(3)});
  }
  for (const auto& [space, userId, name, hash] : all) {
    auto whole =
        from.run("SELECT bytes FROM objects WHERE namespace = ? AND userId = ? AND name = ?", space, userId, name);
    if (!whole.next() || hashOf(whole.text(0)) != hash) continue;
    db.run("UPDATE objects SET bytes = ? WHERE namespace = ? AND userId = ? AND name = ?", whole.text(0), space, userId,
           name);
  }
}

// Gives up after five seconds, since a game whose save folder this is would keep it for good.
std::shared_ptr<void> waitForFolder(const std::string& folder) {
  for (int tries = 0; tries < 500; ++tries) {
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

std::string hashOf(const std::string& bytes) {
  std::string hash(crypto_generichash_BYTES, '\0');
  crypto_generichash(reinterpret_cast<unsigned char*>(hash.data()), hash.size(),
                     reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), nullptr, 0);
  return hash;
}

StoreFile::StoreFile(const std::string& folder)
    : folder_(folder), file_(folder + "/backend.sqlite"), copy_(file_ + ".copy") {}

// --- opening ---------------------------------------------------------------------------------------------------------

Database StoreFile::open() const {
  if (fs::create_directories(folder_)) fs::permissions(folder_, fs::perms::owner_all);
  const auto alone = waitForFolder(folder_);  // whoever comes second finds the file restored
  keepPrivate();
  std::optional<Database> sound = openIfSound();
  Database db = sound ? std::move(*sound) : restore();
  {
    Database::Transaction nobodyCopies(db);
    for (const std::string_view table : tables) db.run(("CREATE TABLE IF NOT EXISTS " + std::string(table)).c_str());
    removeLeftovers();
    nobodyCopies.commit();
  }
  db.shrink();
  return db;
}

// SQLite would let everybody read a new file. Its journals are as private as the file is.
void StoreFile::keepPrivate() const {
  if (!fs::exists(file_)) replaceFile(file_, "");
  std::error_code anothersFile;
  for (const char* ending : {"", "-wal", "-shm"}) {
    fs::permissions(file_ + ending, fs::perms::owner_read | fs::perms::owner_write, anothersFile);
  }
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

// The good file takes the damaged one's place at once, so that nobody ever finds none there.
Database StoreFile::restore() const {
  std::optional<Database> copy = soundCopy();
  if (hasContent(file_)) fs::copy_file(file_, file_ + ".damaged", fs::copy_options::overwrite_existing);
  for (const char* journal : {"-wal", "-shm"}) fs::remove(file_ + journal);
  replaceFile(file_, copy ? copy->image() : "");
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
    takeWholeObjects(fresh, *old);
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

void StoreFile::mendObjects(Database& db) const {
  if (std::optional<Database> copy = soundCopy()) takeWholeObjects(db, *copy);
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
