// Everything that the player counts, earns and pays with: one table of names, pictures and where each is kept.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/fields.h"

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
  ResearchPoint,
  Stamina,
  MaxStamina,
};

// So much of something: a price, or a reward. Tables write it as {"kind": "Gold", "amount": 500}.
struct Amount {
  Currency kind = Currency::Gold;
  int64_t amount = 0;
  bool operator==(const Amount&) const = default;
};
void fields(Fields& f, Amount& amount);

struct CurrencyRow {
  Currency currency;
  const char* key;   // in tables and scene files
  const char* name;  // as the player reads it: 虹結晶
  const char* picture;
  const char* mailCode;
  struct Store {
    int64_t (*read)();
    void (*add)(int64_t);  // holds the result between 0 and the most that its field can keep
  } earned;
  const char* wallet = nullptr;  // the back end's namespace of what was bought
  Store bought{};
  bool mixes = false;  // a price may be paid with both at once
};
std::span<const CurrencyRow> currencyTable();
const CurrencyRow& currencyRow(Currency currency);
const CurrencyRow* currencyRow(std::string_view key);

inline const char* nameOf(Currency currency) { return currencyRow(currency).name; }
inline const char* pictureOf(Currency currency) { return currencyRow(currency).picture; }

}  // namespace mirewell
