// The one way to pay. Every price in the game goes through `spend`, and the caller goes on only after success:
//
//   if (co_await purse().spend(Currency::RainbowCrystal, 100, "ArtifactRestoration") != Paid) co_return;
//   restore(artifact);
//   co_await save();
//
// Give the goods before the next wait: then they and their price are saved as one. The purse itself tells the player
// why a payment failed, and nothing was taken then. Labels on the screen follow the balances by themselves.
#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "economy/currency.h"
#include "engine/task.h"

namespace mirewell {

enum class Payment {
  Paid,
  Short,    // the player owns less than the price
  Refused,  // the back end did not agree
  Offline,  // there is no connection; closing the communication-error screen ends the game
  Lapsed,   // what was to be bought was no longer on offer when the payment's turn came
};
using enum Payment;

enum class Funds {
  All,
  Earned,      // what was bought is neither counted nor taken
  EarnedGold,  // the same for gold alone
};

struct Bill {
  std::vector<Amount> price;  // all of them, or nothing
  std::string label;          // names what is bought, in the back end's books and in the log
  Funds funds = Funds::All;
  // Asked when the payment's turn has come: a second tap must not buy what the first one has bought already.
  std::function<bool()> stillOffered = {};
};

class Purse {
 public:
  // Takes the whole price or nothing. One payment runs at a time, a second one waits for its turn. What needs no wallet
  // is paid at once, without a wait.
  //
  // Give the work that pays to `launch`, as buttons do with their operations: it must outlive the screen.
  Task<Payment> spend(Bill bill);
  Task<Payment> spend(Currency currency, int64_t price, std::string label, Funds funds = Funds::All);

  // Adds to what was earned. The caller saves.
  void earn(Currency currency, int64_t amount);

  int64_t balance(Currency currency, Funds funds = Funds::All) const;
  // For screens that mark a price in red, or that have more to say about a short balance than the purse does.
  bool covers(Currency currency, int64_t price, Funds funds = Funds::All) const;
  bool covers(const Bill& bill) const;

  // At every login: has the back end return what was paid and never delivered, and reads the wallets that are not
  // known.
  Task<> openWallets(bool anew);

 private:
  Task<> readUnknownWallets();
  Task<Payment> withdraw(const Bill& bill);

  AsyncLock turns_;
  std::set<Currency> unknown_;  // wallets that could not be read
};
Purse& purse();

}  // namespace mirewell
