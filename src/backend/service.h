// The game's back end as the game sees it: accounts and sessions, wallets, mail, stored objects, counters and the
// version check. Every call takes a while, and says what came of it:
//
//   const auto wallet = co_await service.readWallet("RainbowCrystal", session, slot);
//   if (!wallet) co_return show(wallet.trouble());
//   balance = wallet->paid;
//
// A call that failed has changed nothing.
#pragma once

#include <string>
#include <variant>
#include <vector>

#include "engine/clock.h"
#include "engine/task.h"

namespace mirewell {

enum class Trouble {
  None,
  Offline,        // there is no connection
  Expired,        // the session is over: sign in again
  WrongPassword,  // of an account that exists
  UnknownUser,
  Short,    // the wallet holds less than that
  Missing,  // there is no such object, mail or name
  Full,     // the counter would pass its limit
  Refused,  // anything else the back end does not do
};

struct BackendError {
  Trouble trouble = Trouble::Refused;
  std::string message;  // for the log
};

template <class T = std::monostate>
class [[nodiscard]] Result {
 public:
  Result() = default;
  Result(T value) : answer_(std::move(value)) {}
  Result(BackendError error) : answer_(std::move(error)) {}

  explicit operator bool() const { return answer_.index() == 0; }
  T& operator*() { return std::get<0>(answer_); }
  const T& operator*() const { return std::get<0>(answer_); }
  T* operator->() { return &**this; }
  const T* operator->() const { return &**this; }

  Trouble trouble() const { return *this ? Trouble::None : std::get<1>(answer_).trouble; }
  std::string message() const { return *this ? std::string() : std::get<1>(answer_).message; }
  const BackendError& error() const { return std::get<1>(answer_); }  // of a call that failed

 private:
  std::variant<T, BackendError> answer_;
};

// The application that the game signs in as.
struct ClientCredential {
  std::string applicationClientId, applicationClientSecret;
};

struct Account {
  std::string userId, password;
};

// Whoever signed in, for an hour.
struct GameSession {
  std::string userId;
  std::string accessToken;  // a secret: never in a log
  Moment expiry = 0;
};
constexpr Moment sessionLength = 3600 * msPerSecond;

struct Wallet {
  int paid = 0, free = 0;
};

// So much out of one wallet: its paid money first, then its free one. The label names the purchase in the books.
struct Draft {
  std::string namespaceName;
  int count = 0;
  std::string label;
};
// How far one installation has received what it paid for. Its withdrawals are numbered from 1.
struct Deliveries {
  std::string installation;
  int64_t last = 0;
};
struct Withdrawal {
  int64_t number = 0;
  std::vector<Wallet> wallets;  // what is left, for each draft
};

struct MailMessage {
  std::string name;  // by which it is read and deleted
  std::string metadata;
  bool isRead = false;
  Moment expiry = 0;
};

struct Version {
  int major = 0, minor = 0, micro = 0;
  auto operator<=>(const Version&) const = default;
};
struct NamedVersion {
  std::string name;
  Version version;
};

struct LimitCounter {
  std::string namespaceName, limitName, counterName;
};

// The namespace for games that look damaged, set aside for support. Only a player's newest are kept.
constexpr const char* damagedGames = "CorruptedData_AutoBackUp";

class BackendService {
 public:
  virtual ~BackendService() = default;

  // --- the way in ---
  virtual Task<Result<>> connect(ClientCredential credential) = 0;
  virtual Task<Result<Account>> createAccount(std::string namespaceName) = 0;
  // For an account that the back end has lost. Refused when the id is taken.
  virtual Task<Result<>> restoreAccount(std::string namespaceName, Account account) = 0;
  virtual Task<Result<GameSession>> signIn(std::string namespaceName, std::string encryptionKeyId, Account account) = 0;

  // --- wallets: one for each namespace and slot ---
  virtual Task<Result<Wallet>> readWallet(std::string namespaceName, GameSession session, int slot) = 0;
  // All drafts or none. What was never delivered is returned first.
  virtual Task<Result<Withdrawal>> withdraw(GameSession session, int slot, std::vector<Draft> drafts,
                                            Deliveries deliveries) = 0;
  // Puts back into the wallets what was withdrawn after the last delivery.
  virtual Task<Result<>> returnUndelivered(GameSession session, Deliveries deliveries) = 0;

  // --- stored objects: only their owner can read them ---
  virtual Task<Result<>> upload(std::string namespaceName, GameSession session, std::string objectName,
                                std::string bytes) = 0;  // takes the place of an object with the same name
  virtual Task<Result<std::string>> download(std::string namespaceName, GameSession session,
                                             std::string objectName) = 0;
  virtual Task<Result<std::vector<std::string>>> listObjects(std::string namespaceName,
                                                             GameSession session) = 0;  // the names, oldest first

  // --- counters: one for each player ---
  virtual Task<Result<int>> readCounter(LimitCounter counter, GameSession session) = 0;
  virtual Task<Result<int>> countUp(LimitCounter counter, GameSession session, int amount, int maximum) = 0;

  // --- mail ---
  // Puts what was sent to all players into the player's own inbox, each message once.
  virtual Task<Result<>> receiveGlobalMessages(std::string namespaceName, GameSession session) = 0;
  virtual Task<Result<std::vector<MailMessage>>> listMessages(std::string namespaceName, GameSession session) = 0;
  virtual Task<Result<>> readMessage(std::string namespaceName, GameSession session, std::string messageName) = 0;
  virtual Task<Result<>> deleteMessage(std::string namespaceName, GameSession session, std::string messageName) = 0;

  // Gives the required version of each name whose version is too old.
  virtual Task<Result<std::vector<NamedVersion>>> checkVersions(std::string namespaceName, GameSession session,
                                                                std::vector<NamedVersion> versions) = 0;
};

}  // namespace mirewell
