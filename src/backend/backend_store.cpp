/*
 * Plays the back end from a database file: accounts, sessions, wallets, mail, objects, counters
 * and lowest versions are rows in it. admit turns the device's time into the back end's or refuses
 * the operation; signIn checks a password and hands out a token, which player turns back into a
 * user id. What a player is refused is thrown as a BackendRefusal. Changes of several steps run in
 * a transaction, and keepCopy follows once it is committed, so that the copy gets only finished
 * changes. Sessions, switches and planned failures are written without it.
 */
#include "backend/backend_store.h"

#include <sodium.h>

#include <algorithm>
#include <array>
#include <string_view>

#include "engine/log.h"

namespace mirewell {
namespace {

// admit and failNext accept only these names and throw std::invalid_argument for others, so a new
// operation has to be entered here first.
constexpr std::string_view operations[] = {"connect",
                                           "createAccount",
                                           "signIn",
                                           "readWallet",
                                           "withdraw",
                                           "upload",
                                           "download",
                                           "listObjects",
                                           "readCounter",
                                           "countUp",
                                           "receiveGlobalMessages",
                                           "listMessages",
                                           "readMessage",
                                           "deleteMessage",
                                           "checkVersions",
                                           "restoreAccount",
                                           "returnUndelivered"};

// Fills the userId column of mail that is meant for all players. Such a row is a master, from
// which receiveGlobalMessages makes a copy for each player.
constexpr const char* everyone = "";
constexpr const char* offline = "offline";
constexpr const char* clockAhead = "clockAhead";
constexpr size_t passwordLength = 32;
// Applies to each user separately; upload removes the older ones.
constexpr int damagedGamesKept = 2;

// Passwords are long random texts, which no search can find, so a short hash time is enough.
constexpr unsigned long long hashPasses = 1;
// In bytes, so 8 MiB for each hash.
constexpr size_t hashMemory = 8 << 20;

std::string randomText(size_t length, std::string_view letters) {
  std::string text(length, ' ');
  for (char& letter : text) letter = letters[randombytes_uniform(static_cast<uint32_t>(letters.size()))];
  return text;
}

// Four of the 36 characters become dashes, which leaves groups of 8, 4, 4, 4 and 12 digits. The 32
// random hexadecimal digits carry 128 bits, so no search for an id already in use is made.
std::string randomId() {
  std::string id = randomText(36, "0123456789abcdef");
  for (const size_t dash : {8, 13, 18, 23}) id[dash] = '-';
  return id;
}

std::string randomSecret() {
  return randomText(passwordLength, "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789");
}

// The text returned holds the salt and the cost settings beside the hash. Two hashes of one
// password therefore differ, and they can be compared only through crypto_pwhash_str_verify, as
// opens does.
std::string hashPassword(const std::string& password) {
  std::array<char, crypto_pwhash_STRBYTES> hash{};
  if (crypto_pwhash_str(hash.data(), password.data(), password.size(), hashPasses, hashMemory) != 0) {
    throw std::runtime_error("no memory is left to hash a password");
  }
  return hash.data();
}

void needOperation(const std::string& name) {
  if (std::ranges::count(operations, name)) return;
  std::string message = "there is no operation " + name + ", only";
  for (const std::string_view operation : operations) message.append(" ").append(operation);
  throw std::invalid_argument(message);
}

void need(bool found, const std::string& what) {
  if (!found) throw BackendRefusal(Trouble::Missing, what + " does not exist");
}

// The namespace is compared first, so an account of another namespace is turned down without the
// costly hash.
bool opens(const StoredAccount& stored, const std::string& namespaceName, const std::string& password) {
  return stored.namespaceName == namespaceName &&
         crypto_pwhash_str_verify(stored.passwordHash.c_str(), password.data(), password.size()) == 0;
}

}  // namespace

// db_ is opened through file_, so file_ has to be declared before it in the class. libsodium has
// to be ready before random texts or hashes are made; sodium_init returns 1 when it was ready
// already, so only a negative result is a failure.
BackendStore::BackendStore(const std::string& folder) : file_(folder), db_(file_.open()) {
  if (sodium_init() < 0) throw std::runtime_error("libsodium cannot be used");
}

// --- for the people behind it ----------------------------------------------------------------------------------------

std::vector<std::string> BackendStore::userIds() {
  std::vector<std::string> all;
  auto accounts = db_.run("SELECT userId FROM accounts ORDER BY rowid");
  while (accounts.next()) all.push_back(accounts.text(0));
  return all;
}

// Without a user id the mail goes to everyone, and a player sees it only after
// receiveGlobalMessages.
std::string BackendStore::sendMail(const std::string& namespaceName, const std::optional<std::string>& userId,
                                   const std::string& metadata, Moment expiry) {
  const std::string name = addMail(userId.value_or(everyone), {namespaceName, metadata, expiry});
  keepCopy();
  return name;
}

// Leaves keepCopy to its callers, because addAccount calls it in the middle of a transaction. The
// 0 marks the mail as unread.
std::string BackendStore::addMail(const std::string& userId, const Letter& letter) {
  const std::string name = randomId();
  db_.run("INSERT INTO mail VALUES (?, ?, ?, ?, 0, ?)", letter.namespaceName, userId, name, letter.metadata,
          letter.expiry);
  return name;
}

void BackendStore::fillWallet(const std::string& namespaceName, const std::string& userId, int slot, Wallet more) {
  addToWallet(namespaceName, userId, slot, more);
  keepCopy();
}

// A first payment creates the wallet and later ones are added to it: 30 paid and 5 free on top of
// 10 and 0 make 40 and 5. refund calls this within a transaction, so keeping the copy is left to
// the callers.
void BackendStore::addToWallet(const std::string& namespaceName, const std::string& userId, int slot, Wallet more) {
  db_.run(
      "INSERT INTO wallets VALUES (?, ?, ?, ?, ?) "
      "ON CONFLICT DO UPDATE SET paid = paid + excluded.paid, free = free + excluded.free",
      namespaceName, userId, slot, more.paid, more.free);
}

void BackendStore::requireVersion(const std::string& namespaceName, const NamedVersion& lowest) {
  const auto& [major, minor, micro] = lowest.version;
  db_.run("INSERT OR REPLACE INTO versions VALUES (?, ?, ?, ?, ?)", namespaceName, lowest.name, major, minor, micro);
  keepCopy();
}

void BackendStore::setOffline(bool isOffline) {
  db_.run("INSERT OR REPLACE INTO switches VALUES (?, ?)", std::string(offline), int{isOffline});
}

// The value is the whole lead over the device's clock in milliseconds, not an addition to the lead
// set before.
void BackendStore::setClockAhead(Moment ms) {
  db_.run("INSERT OR REPLACE INTO switches VALUES (?, ?)", std::string(clockAhead), ms);
}

void BackendStore::failNext(const std::string& operation, Trouble trouble) {
  needOperation(operation);
  db_.run("INSERT OR REPLACE INTO failures VALUES (?, ?)", operation, static_cast<int>(trouble));
}

// --- the way in ------------------------------------------------------------------------------------------------------

Moment BackendStore::admit(const std::string& operation, Moment deviceNow) {
  // The name is checked before anything else, so a misspelt operation shows up even while the back
  // end is switched offline.
  needOperation(operation);
  Moment now = deviceNow;
  for (auto switches = db_.run("SELECT name, value FROM switches"); switches.next();) {
    // With a lead of 500, a device time of 1000 becomes 1500. Sessions and mail expire by this
    // later time if the caller passes it on.
    if (switches.text(0) == clockAhead) now += switches.number(1);
    if (switches.text(0) == offline && switches.number(1)) {
      throw BackendRefusal(Trouble::Offline, "there is no connection to the back end");
    }
  }
  // The planned failure is deleted by the statement that reads it, so it strikes once. While the
  // back end is offline this line is not reached, and the failure waits for the next call that
  // gets through.
  if (auto failure = db_.run("DELETE FROM failures WHERE operation = ? RETURNING trouble", operation); failure.next()) {
    throw BackendRefusal(static_cast<Trouble>(failure.number(0)), operation + " was told to fail");
  }
  return now;
}

Account BackendStore::createAccount(const std::string& namespaceName, const std::vector<Letter>& welcome) {
  // This is where the password exists as plain text. The database receives its hash alone, so the
  // caller has to keep the returned account.
  Account account{.userId = randomId(), .password = randomSecret()};
  addAccount(namespaceName, account, welcome);
  return account;
}

void BackendStore::addAccount(const std::string& namespaceName, const Account& account,
                              const std::vector<Letter>& welcome) {
  // Hashing is slow on purpose, so it is done before the transaction begins.
  const std::string hash = hashPassword(account.password);
  Database::Transaction transaction(db_);
  db_.run("INSERT OR IGNORE INTO accounts VALUES (?, ?, ?)", account.userId, namespaceName, hash);
  // An id already in use makes the insert do nothing, which shows as zero changed rows. This has
  // to be asked before the welcome mail is added, since those inserts change rows too. The throw
  // comes before the commit, so nothing is kept.
  if (db_.changedRows() == 0) throw BackendRefusal(Trouble::Refused, "the account exists already");
  for (const Letter& letter : welcome) addMail(account.userId, letter);
  transaction.commit();
  keepCopy();
}

// An account never changes, so where the file and its copy differ about it, one is damaged, and only the right password
// can tell which. Nothing else is taken from the copy.
void BackendStore::checkPassword(const std::string& namespaceName, const Account& account) {
  const auto stored = findAccount(db_, account.userId), copied = file_.accountInCopy(account.userId);
  if (stored && opens(*stored, namespaceName, account.password)) {
    // The password fits the file, so a copy that differs or lacks the account is the one to renew.
    if (copied != stored) file_.keepCopy(db_, account.userId);
  } else if (stored && copied && copied != stored && opens(*copied, namespaceName, account.password)) {
    // The copy wins only if both hold the account, they differ and the password fits the copied
    // one. An account that the file lacks altogether is not brought back from the copy.
    mendAccount(db_, account.userId, *copied);
  } else if (stored && stored->namespaceName == namespaceName) {
    throw BackendRefusal(Trouble::WrongPassword, "account.account.account.error.notAuthorized");
  } else {
    // Reached when the file has no such account in this namespace, so one that belongs to another
    // namespace is also answered as unknown.
    throw BackendRefusal(Trouble::UnknownUser, "account.account.account.error.notFound");
  }
}

GameSession BackendStore::signIn(const std::string& namespaceName, const Account& account, Moment now) {
  // Throws when the password does not fit, so no session is written then.
  checkPassword(namespaceName, account);
  const GameSession session{.userId = account.userId, .accessToken = randomSecret(), .expiry = now + sessionLength};
  // Clears out the expired sessions of all players. The limit matches the one in player: a session
  // with expiry 5000 still works at 4999 and is gone at 5000.
  db_.run("DELETE FROM sessions WHERE expiry <= ?", now);
  // Only a hash of the token is stored, so player has to hash the token it is given before it can
  // look it up.
  db_.run("INSERT INTO sessions VALUES (?, ?, ?)", hashOf(session.accessToken), session.userId, session.expiry);
  return session;
}

// The user id comes from the stored row and not from the session handed in, so session.userId has
// no influence on whose data is used.
std::string BackendStore::player(const GameSession& session, Moment now) {
  auto found =
      db_.run("SELECT userId FROM sessions WHERE tokenHash = ? AND expiry > ?", hashOf(session.accessToken), now);
  if (!found.next()) throw BackendRefusal(Trouble::Expired, "the session has expired");
  return found.text(0);
}

// --- wallets ---------------------------------------------------------------------------------------------------------

Wallet BackendStore::readWallet(const std::string& namespaceName, const std::string& userId, int slot) {
  auto found = db_.run("SELECT paid, free FROM wallets WHERE namespace = ? AND userId = ? AND slot = ?", namespaceName,
                       userId, slot);
  // A wallet that was never filled has no row and reads as a default one instead of being refused.
  if (!found.next()) return {};
  return {.paid = static_cast<int>(found.number(0)), .free = static_cast<int>(found.number(1))};
}

Withdrawal BackendStore::withdraw(const std::string& userId, int slot, const std::vector<Draft>& drafts,
                                  const Deliveries& deliveries, Moment now) {
  // All drafts succeed or none does. If a later one is refused, the earlier ones and the refund
  // are not committed either.
  Database::Transaction transaction(db_);
  // The refund comes first, so what it returns can be spent by this withdrawal. It also frees the
  // number used next: with last at 4, an open withdrawal 5 is paid back and the new one becomes
  // number 5.
  refund(userId, deliveries, now);
  Withdrawal withdrawal{.number = deliveries.last + 1};
  for (const auto& [space, count, label] : drafts) {
    // A negative count would put money into the wallet.
    if (count < 0) throw BackendRefusal(Trouble::Refused, "a withdrawal cannot be negative");
    // Read anew for each draft, because an earlier one may have taken from the same wallet.
    const Wallet wallet = readWallet(space, userId, slot);
    // Paid money goes first and free money covers the rest. A count of 50 from 30 paid and 40 free
    // takes 30 and 20, which leaves 0 and 20.
    const int paid = std::min(count, wallet.paid), free = count - paid;
    if (free > wallet.free) throw BackendRefusal(Trouble::Short, "the wallet holds less than " + std::to_string(count));
    // Holds what is left after the draft, in the order of the drafts.
    withdrawal.wallets.push_back({.paid = wallet.paid - paid, .free = wallet.free - free});
    db_.run("UPDATE wallets SET paid = paid - ?, free = free - ? WHERE namespace = ? AND userId = ? AND slot = ?", paid,
            free, space, userId, slot);
    // The purchase stays as a lasting record, while the withdrawal below can be deleted again by
    // refund. Both keep the paid and free parts apart, so that each can be returned as it was
    // taken.
    db_.run("INSERT INTO purchases VALUES (?, ?, ?, ?, ?, ?, ?)", now, space, userId, slot, label, paid, free);
    db_.run("INSERT INTO withdrawals VALUES (?, ?, ?, ?, ?, ?, ?)", userId, deliveries.installation, withdrawal.number,
            space, slot, paid, free);
  }
  transaction.commit();
  keepCopy();
  return withdrawal;
}

void BackendStore::returnUndelivered(const std::string& userId, const Deliveries& deliveries, Moment now) {
  Database::Transaction transaction(db_);
  const bool returned = refund(userId, deliveries, now);
  transaction.commit();
  // The copy is renewed only if something was paid back, so a call without effect costs little.
  if (returned) keepCopy();
}

// Undoes the withdrawals of this installation whose number is above the last one it reports, and
// leaves those of other installations alone. It tells whether there were any. The callers wrap it
// in a transaction, since deleting a withdrawal and paying it back must not come apart.
bool BackendStore::refund(const std::string& userId, const Deliveries& deliveries, Moment now) {
  // SQLite carries out the whole DELETE before it returns the first row, so the loop may write to
  // other tables while it reads.
  auto lost = db_.run(
      "DELETE FROM withdrawals WHERE userId = ? AND installation = ? AND number > ? "
      "RETURNING namespace, slot, paid, free",
      userId, deliveries.installation, deliveries.last);
  bool any = false;
  for (; lost.next(); any = true) {
    const auto whole = [&](int column) { return static_cast<int>(lost.number(column)); };
    addToWallet(lost.text(0), userId, whole(1), {.paid = whole(2), .free = whole(3)});
    // Negative amounts cancel the first entry: a purchase of 30 paid and 20 free is followed by
    // -30 and -20, and the sums come out right without changing old rows.
    db_.run("INSERT INTO purchases VALUES (?, ?, ?, ?, 'Undelivered', ?, ?)", now, lost.text(0), userId, whole(1),
            -whole(2), -whole(3));
  }
  return any;
}

// --- stored objects and counters -------------------------------------------------------------------------------------

void BackendStore::upload(const std::string& namespaceName, const std::string& userId, const std::string& objectName,
                          const std::string& bytes) {
  Database::Transaction transaction(db_);
  // Replacing removes the old row and inserts a new one with a new rowid, so an object uploaded
  // again counts as the newest.
  db_.run("INSERT OR REPLACE INTO objects VALUES (?, ?, ?, ?)", namespaceName, userId, objectName, bytes);
  // Written in the same transaction as the bytes, for a hash that lags behind would make download
  // take a good object for a damaged one.
  db_.run("INSERT OR REPLACE INTO checksums VALUES (?, ?, ?, ?)", namespaceName, userId, objectName, hashOf(bytes));
  // Keeps the newest rows by rowid, in the namespace of damaged games only; after a third one the
  // first is deleted. It runs at every upload, whatever the namespace, and finds nothing to do
  // when there are no more than two.
  db_.run(
      "DELETE FROM objects WHERE namespace = ?1 AND userId = ?2 AND rowid NOT IN "
      "(SELECT rowid FROM objects WHERE namespace = ?1 AND userId = ?2 ORDER BY rowid DESC LIMIT ?3)",
      std::string(damagedGames), userId, damagedGamesKept);
  // Removes the hashes whose objects were deleted just above.
  db_.run("DELETE FROM checksums WHERE (namespace, userId, name) NOT IN (SELECT namespace, userId, name FROM objects)");
  transaction.commit();
  keepCopy();
}

std::string BackendStore::download(const std::string& namespaceName, const std::string& userId,
                                   const std::string& objectName) {
  // The left join also finds objects that have no hash; theirs reads as an empty text, which
  // isSpoilt lets pass.
  const auto find = [&] {
    return db_.run(
        "SELECT bytes, hash FROM objects LEFT JOIN checksums USING (namespace, userId, name) "
        "WHERE namespace = ? AND userId = ? AND name = ?",
        namespaceName, userId, objectName);
  };
  const auto isSpoilt = [](const Database::Rows& object) {
    return !object.text(1).empty() && hashOf(object.text(0)) != object.text(1);  // earlier versions kept no hash
  };
  auto found = find();
  need(found.next(), "the object");
  if (!isSpoilt(found)) return found.text(0);
  file_.mendObjects(db_);
  found = find();
  if (isSpoilt(found)) logError(objectName + " is damaged, and so is its copy");
  return found.text(0);  // most of a game is better than none
}

std::vector<std::string> BackendStore::listObjects(const std::string& namespaceName, const std::string& userId) {
  std::vector<std::string> names;
  // Ordered from the oldest upload to the latest; an object that is uploaded again moves to the
  // end.
  auto found =
      db_.run("SELECT name FROM objects WHERE namespace = ? AND userId = ? ORDER BY rowid", namespaceName, userId);
  while (found.next()) names.push_back(found.text(0));
  return names;
}

int BackendStore::readCounter(const LimitCounter& counter, const std::string& userId) {
  auto found = db_.run("SELECT count FROM counters WHERE namespace = ? AND limitName = ? AND name = ? AND userId = ?",
                       counter.namespaceName, counter.limitName, counter.counterName, userId);
  // A counter that was never raised has no row and stands at 0, from where countUp goes on.
  return found.next() ? static_cast<int>(found.number(0)) : 0;
}

int BackendStore::countUp(const LimitCounter& counter, const std::string& userId, int amount, int maximum) {
  Database::Transaction transaction(db_);
  const int count = readCounter(counter, userId);
  // Compared by subtraction, so that count + amount cannot overflow before the check. With a
  // maximum of 10 and an amount of 3, a count of 7 still reaches 10 and a count of 8 is refused
  // and left as it is.
  if (count > maximum - amount) throw BackendRefusal(Trouble::Full, "the counter is at its limit");
  db_.run("INSERT OR REPLACE INTO counters VALUES (?, ?, ?, ?, ?)", counter.namespaceName, counter.limitName,
          counter.counterName, userId, count + amount);
  transaction.commit();
  keepCopy();
  return count + amount;
}

// --- mail ------------------------------------------------------------------------------------------------------------

void BackendStore::receiveGlobalMessages(const std::string& namespaceName, const std::string& userId, Moment now) {
  Database::Transaction transaction(db_);
  // Copies the mail for everyone that has not expired and that this player has not received yet.
  // It has to run before the next statement, which marks the same mail as received; the other way
  // round, nothing would ever be copied.
  db_.run(
      "INSERT INTO mail SELECT namespace, ?1, name, metadata, 0, expiry FROM mail "
      "WHERE namespace = ?2 AND userId = ?3 AND expiry > ?4 AND name NOT IN "
      "(SELECT name FROM receivedMail WHERE namespace = ?2 AND userId = ?1) ORDER BY rowid",
      userId, namespaceName, std::string(everyone), now);
  // The names stay here even when the player deletes the mail, so it does not arrive a second
  // time. Those already noted are ignored.
  db_.run(
      "INSERT OR IGNORE INTO receivedMail SELECT namespace, ?1, name FROM mail "
      "WHERE namespace = ?2 AND userId = ?3 AND expiry > ?4",
      userId, namespaceName, std::string(everyone), now);
  // Counts the rows of the last insert alone, which are the newly noted names, so it is false when
  // there was no new mail.
  const bool received = db_.changedRows() > 0;
  transaction.commit();
  if (received) keepCopy();
}

std::vector<MailMessage> BackendStore::listMessages(const std::string& namespaceName, const std::string& userId,
                                                    Moment now) {
  std::vector<MailMessage> all;
  // Expired mail is left out but not deleted; at the very moment of its expiry it is already
  // missing.
  auto mail = db_.run(
      "SELECT name, metadata, isRead, expiry FROM mail WHERE namespace = ? AND userId = ? AND expiry > ? "
      "ORDER BY rowid",
      namespaceName, userId, now);
  while (mail.next()) {
    all.push_back(
        {.name = mail.text(0), .metadata = mail.text(1), .isRead = mail.number(2) != 0, .expiry = mail.number(3)});
  }
  return all;
}

void BackendStore::readMessage(const std::string& namespaceName, const std::string& userId,
                               const std::string& messageName) {
  // Only unread mail matches, so reading the same mail a second time is refused as missing, just
  // like an unknown name.
  db_.run("UPDATE mail SET isRead = 1 WHERE namespace = ? AND userId = ? AND name = ? AND isRead = 0", namespaceName,
          userId, messageName);
  need(db_.changedRows() > 0, "the mail");
  keepCopy();
}

void BackendStore::deleteMessage(const std::string& namespaceName, const std::string& userId,
                                 const std::string& messageName) {
  db_.run("DELETE FROM mail WHERE namespace = ? AND userId = ? AND name = ?", namespaceName, userId, messageName);
  // Deleting twice is refused too, because the second time no row is left to delete.
  need(db_.changedRows() > 0, "the mail");
  keepCopy();
}

// --- versions --------------------------------------------------------------------------------------------------------

std::vector<NamedVersion> BackendStore::checkVersions(const std::string& namespaceName,
                                                      const std::vector<NamedVersion>& versions) {
  std::vector<NamedVersion> tooOld;
  for (const auto& [name, version] : versions) {
    auto found =
        db_.run("SELECT major, minor, micro FROM versions WHERE namespace = ? AND name = ?", namespaceName, name);
    // A name without a stored lowest version has no demands to meet.
    if (!found.next()) continue;
    const auto part = [&](int column) { return static_cast<int>(found.number(column)); };
    const Version lowest{.major = part(0), .minor = part(1), .micro = part(2)};
    // The result carries the lowest version demanded, not the one handed in. A version equal to
    // the lowest passes, and an empty result means that nothing is too old.
    if (version < lowest) tooOld.push_back({name, lowest});
  }
  return tooOld;
}

}  // namespace mirewell
