// The one way to pay. Every price in the game goes through `spend`, and the caller goes on only after success:
//
//   if (co_await purse().spend(Currency::RainbowCrystal, 100, "ArtifactRestoration") != Paid) co_return;
//   restore(artifact);
//   co_await save<ArtifactData>();
//
// The purse itself tells the player why a payment failed, and nothing was taken then. Labels on the screen follow the
// balances by themselves.
#pragma once

#include <cstdint>
#include <string>

#include "engine/task.h"

namespace mirewell {

enum class Currency {
  // Can be bought. What was bought lies in a wallet of the back end and is spent first.
  RainbowCrystal,
  Gold,
  OblivionMushroom,
  DragonSand,
  ProtectionStone,
  // Can only be earned.
  Stone,
  Exp,
  Heart,
  Rokkahoju,
  BlueSpriteStone,
  EvilDragonScale,
  EvilDragonFang,
  EvilDragonSpiritStone,
  Rarity5SelectTicket,
};
const char* nameOf(Currency currency);  // as the player reads it: 虹結晶

enum class Payment {
  Paid,
  Short,    // the player owns less than the price
  Refused,  // the back end did not agree
  Offline,  // there is no connection; closing the communication-error screen ends the game
};
using enum Payment;

class Purse {
 public:
  // Takes the whole price or nothing. `label` names what is bought, in the back end's books and in the log. The balance
  // is saved; what the caller does with it afterwards is the caller's to save. One payment runs at a time, a second one
  // waits for its turn. What needs no wallet is paid at once, without a wait.
  //
  // Give the work that pays to `launch`, as buttons do with their operations: it must outlive the screen.
  Task<Payment> spend(Currency currency, int64_t price, std::string label);

  // Adds to what was earned. The caller saves the balances: `save<CurrencyExpData>()`.
  void earn(Currency currency, int64_t amount);

  // All that the player owns of it.
  int64_t balance(Currency currency) const;
  // For screens that mark a price in red, or that have more to say about a short balance than the purse does.
  bool covers(Currency currency, int64_t price) const;

 private:
  AsyncLock turns_;
};
Purse& purse();

}  // namespace mirewell
