#include "records/currency_data.h"

#include <algorithm>

namespace mirewell {
namespace {

// Totals are computed, but stand in the file for whoever reads it.
template <class T>
void total(Fields& f, const char* name, T value) {
  f(name, value);
}

}  // namespace

void fields(Fields& f, CurrencyExpData& c) {
  total(f, "totalGold", c.totalGold());
  f("freeGold", c.freeGold, "fG");
  f("paid_gold", c.paid_gold);
  f("totalStone", c.totalStone, "tS");
  total(f, "totalRainbowCrystal", c.totalRainbowCrystal());
  f("paid_RainbowCrystal", c.paid_RainbowCrystal);
  f("free_RainbowCrystal", c.free_RainbowCrystal, "fRC");
  f("totalExp", c.totalExp, "tE");
  f("totalHeart", c.totalHeart, "tH");
  total(f, "totalOblivionMushroom", c.totalOblivionMushroom());
  f("freeOblivionMushroom", c.freeOblivionMushroom, "fOM");
  f("paidOblivionMushroom", c.paidOblivionMushroom);
  total(f, "totalDragonSand", c.totalDragonSand());
  f("freeDragonSand", c.freeDragonSand, "fDS");
  f("paidDragonSand", c.paidDragonSand);
  total(f, "totalProtectionStone", c.totalProtectionStone());
  f("freeProtectionStone", c.freeProtectionStone, "fPS");
  f("paidProtectionStone", c.paidProtectionStone);
  f("freeRokkahoju", c.freeRokkahoju, "fRokkahoju");
  f("evilDragonScale", c.evilDragonScale, "eDS");
  f("evilDragonFang", c.evilDragonFang, "eDF");
  f("evilDragonSpiritStone", c.evilDragonSpiritStone, "eDSS");
  f("blueSpriteStone", c.blueSpriteStone, "bSS");
  f("rarity5SelectTicket", c.rarity5SelectTicket, "r5ST");
  f("is_GetRarity5SelectTicket2024", c.is_GetRarity5SelectTicket2024, "isGR5ST2024");
}

// An old version could leave a debt of hearts behind.
void afterLoad(CurrencyExpData& data) {
  auto& hearts = data.totalHeart;
  hearts = std::max<int64_t>(hearts, 0);
}

}  // namespace mirewell
