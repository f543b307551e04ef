// The local back end's file, and the copy beside it that takes its place when it is lost or damaged.
#pragma once

#include <optional>
#include <string>

#include "backend/database.h"

namespace mirewell {

struct StoredAccount {
  std::string namespaceName, passwordHash;
  bool operator==(const StoredAccount&) const = default;
};
std::optional<StoredAccount> findAccount(Database& db, const std::string& userId);
void mendAccount(Database& db, const std::string& userId, const StoredAccount& account);

std::string hashOf(const std::string& bytes);

class StoreFile {
 public:
  explicit StoreFile(const std::string& folder);

  // With all its tables. A damaged file is set aside.
  Database open() const;

  // No check sees a flipped bit in a password's hash, so the new copy keeps the accounts as the old one had them, but
  // for the one that its password has just opened. Never throws: the change has happened whatever becomes of the copy.
  void keepCopy(Database& db, const std::string& provenUserId = {}) const;
  std::optional<StoredAccount> accountInCopy(const std::string& userId) const;
  // Takes stored objects that no longer are what was uploaded from the copy, if they are whole there.
  void mendObjects(Database& db) const;

 private:
  std::optional<Database> openIfSound() const;
  std::optional<Database> soundCopy() const;
  Database restore() const;
  void keepPrivate() const;
  void removeLeftovers() const;

  std::string folder_, file_, copy_;
};

}  // namespace mirewell
