// What the local back end knows, in one SQLite file. Two installations may open the same folder, and so may tests and
// `tools/backend.cpp`, which play the people behind a back end: they send mail, sell currency and pull the plug.
#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "backend/database.h"
#include "backend/service.h"
#include "backend/store_file.h"

namespace mirewell {

// Thrown where the back end says no.
struct BackendRefusal : std::runtime_error {
  BackendRefusal(Trouble why, const std::string& message) : std::runtime_error(message), trouble(why) {}
  Trouble trouble;
};

// A mail before it is sent.
struct Letter {
  std::string namespaceName, metadata;
  Moment expiry = 0;
};

class BackendStore {
 public:
  // The folder is made when it is missing; a lost or damaged file is taken from its copy.
  explicit BackendStore(const std::string& folder);
  bool wasReplaced() const { return db_.wasReplaced(); }  // then it is to be opened anew

  // --- for the people behind it ---
  std::vector<std::string> userIds();
  // To one player, or to everyone: also to who comes later, until it expires. Gives the message's name.
  std::string sendMail(const std::string& namespaceName, const std::optional<std::string>& userId,
                       const std::string& metadata, Moment expiry);
  void fillWallet(const std::string& namespaceName, const std::string& userId, int slot, Wallet more);
  void requireVersion(const std::string& namespaceName, const NamedVersion& lowest);
  void setOffline(bool offline);
  // The next call of this operation, as "withdraw", fails so. Throws when there is no such operation.
  void failNext(const std::string& operation, Trouble trouble);
  // How far the back end's clock is ahead of the device's.
  void setClockAhead(Moment ms);

  // --- for the game; `now` is the back end's time ---
  // Every call begins here: throws when it is to fail, else gives the back end's time.
  Moment admit(const std::string& operation, Moment deviceNow);
  Account createAccount(const std::string& namespaceName, const std::vector<Letter>& welcome = {});
  void addAccount(const std::string& namespaceName, const Account& account, const std::vector<Letter>& welcome = {});
  GameSession signIn(const std::string& namespaceName, const Account& account, Moment now);
  // The id of the player whose session this is.
  std::string player(const GameSession& session, Moment now);

  Wallet readWallet(const std::string& namespaceName, const std::string& userId, int slot);
  Withdrawal withdraw(const std::string& userId, int slot, const std::vector<Draft>& drafts,
                      const Deliveries& deliveries, Moment now);
  void returnUndelivered(const std::string& userId, const Deliveries& deliveries, Moment now);

  void upload(const std::string& namespaceName, const std::string& userId, const std::string& objectName,
              const std::string& bytes);
  std::string download(const std::string& namespaceName, const std::string& userId, const std::string& objectName);
  std::vector<std::string> listObjects(const std::string& namespaceName, const std::string& userId);

  int readCounter(const LimitCounter& counter, const std::string& userId);
  int countUp(const LimitCounter& counter, const std::string& userId, int amount, int maximum);

  void receiveGlobalMessages(const std::string& namespaceName, const std::string& userId, Moment now);
  std::vector<MailMessage> listMessages(const std::string& namespaceName, const std::string& userId, Moment now);
  // Refused as missing for whoever comes second.
  void readMessage(const std::string& namespaceName, const std::string& userId, const std::string& messageName);
  void deleteMessage(const std::string& namespaceName, const std::string& userId, const std::string& messageName);

  std::vector<NamedVersion> checkVersions(const std::string& namespaceName, const std::vector<NamedVersion>& versions);

 private:
  void checkPassword(const std::string& namespaceName, const Account& account);
  std::string addMail(const std::string& userId, const Letter& letter);
  void addToWallet(const std::string& namespaceName, const std::string& userId, int slot, Wallet more);
  bool refund(const std::string& userId, const Deliveries& deliveries, Moment now);
  // After every change that a player would miss. Sessions and the testers' switches are none.
  void keepCopy() { file_.keepCopy(db_); }

  StoreFile file_;
  Database db_;
};

}  // namespace mirewell
