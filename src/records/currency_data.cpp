/*
 * Names each saved balance of the currency record and the range it is held to, in one list that
 * serves both reading and writing. Totals go out with them but are worked out afresh from the
 * balances.
 */
#include "records/currency_data.h"

#include <limits>

#include "records/mending.h"

namespace mirewell {
namespace {

// Totals are computed, but stand in the file for whoever reads it.
template <class T>
void total(Fields& f, const char* name, T value) {
  // `value` is a copy, so a total read from a file ends here and never reaches the balances.
  f(name, value);
}

// The purse fills these to the brim, and never beyond.
Within<int> owned(int& value) { return within(value, 0, std::numeric_limits<int>::max()); }

}  // namespace

void fields(Fields& f, CurrencyExpData& c) {
  total(f, "totalGold", c.totalGold());
  f("freeGold", counted(c.freeGold), "fG");
  f("paid_gold", counted(c.paid_gold));
  // A stored balance in spite of its name: no other fields add up to it.
  f("totalStone", counted(c.totalStone), "tS");
  // Takes in the free crystals of the back end, which have no line of their own: 100 free, 50 paid
  // and 30 there give 180, though the two lines below add up to 150.
  total(f, "totalRainbowCrystal", c.totalRainbowCrystal());
  f("paid_RainbowCrystal", owned(c.paid_RainbowCrystal));
  f("free_RainbowCrystal", owned(c.free_RainbowCrystal), "fRC");
  f("totalExp", counted(c.totalExp), "tE");
  f("totalHeart", counted(c.totalHeart), "tH");
  total(f, "totalOblivionMushroom", c.totalOblivionMushroom());
  f("freeOblivionMushroom", owned(c.freeOblivionMushroom), "fOM");
  f("paidOblivionMushroom", owned(c.paidOblivionMushroom));
  total(f, "totalDragonSand", c.totalDragonSand());
  f("freeDragonSand", owned(c.freeDragonSand), "fDS");
  f("paidDragonSand", owned(c.paidDragonSand));
  total(f, "totalProtectionStone", c.totalProtectionStone());
  f("freeProtectionStone", owned(c.freeProtectionStone), "fPS");
  f("paidProtectionStone", owned(c.paidProtectionStone));
  f("freeRokkahoju", counted(c.freeRokkahoju), "fRokkahoju");
  f("evilDragonScale", counted(c.evilDragonScale), "eDS");
  f("evilDragonFang", counted(c.evilDragonFang), "eDF");
  f("evilDragonSpiritStone", counted(c.evilDragonSpiritStone), "eDSS");
  f("blueSpriteStone", counted(c.blueSpriteStone), "bSS");
  f("rarity5SelectTicket", owned(c.rarity5SelectTicket), "r5ST");
  f("is_GetRarity5SelectTicket2024", c.is_GetRarity5SelectTicket2024, "isGR5ST2024");
}

}  // namespace mirewell
