// The currency record: the balances that the device keeps. Paid balances belong to the back end and are copied here.
#pragma once

#include <cstdint>

#include "records/save_record.h"

namespace mirewell {

struct CurrencyExpData {
  int64_t freeGold = 0, paid_gold = 0;
  int64_t totalStone = 0;
  int free_RainbowCrystal = 0, paid_RainbowCrystal = 0;
  int backendFree_RainbowCrystal = 0;  // free crystals that the back end keeps; never saved
  int64_t totalExp = 0, totalHeart = 0;
  int freeOblivionMushroom = 1, paidOblivionMushroom = 0;
  int freeDragonSand = 1, paidDragonSand = 0;
  int freeProtectionStone = 1, paidProtectionStone = 0;
  int64_t freeRokkahoju = 0;
  int64_t evilDragonScale = 0, evilDragonFang = 0, evilDragonSpiritStone = 0;
  int64_t blueSpriteStone = 0;
  int rarity5SelectTicket = 0;
  bool is_GetRarity5SelectTicket2024 = false;

  int64_t totalGold() const { return freeGold + paid_gold; }
  int64_t totalRainbowCrystal() const {
    return int64_t{free_RainbowCrystal} + paid_RainbowCrystal + backendFree_RainbowCrystal;
  }
  int64_t totalOblivionMushroom() const { return int64_t{freeOblivionMushroom} + paidOblivionMushroom; }
  int64_t totalDragonSand() const { return int64_t{freeDragonSand} + paidDragonSand; }
  int64_t totalProtectionStone() const { return int64_t{freeProtectionStone} + paidProtectionStone; }
};
void fields(Fields& f, CurrencyExpData& data);
SAVE_RECORD(CurrencyExpData, 3, "CurrencyExpKey", "CurrencyExpSavePath", "currencyExp", "currencyData");

}  // namespace mirewell
