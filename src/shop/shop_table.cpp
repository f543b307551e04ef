/*
 * Reads the shop's prices from JSON and checks the names in them against the tables of areas,
 * materials, currencies and characters, so that later lookups by name find their row.
 */
#include "shop/shop_table.h"

#include <ranges>

#include "economy/currency.h"
#include "records/camp_data.h"

namespace mirewell {

void fields(Fields& f, MapPrice& row) {
  f("area", row.area);
  f("text", row.text);
  f("goldValue", row.goldValue);
  f("materials", row.materials);
}

void fields(Fields& f, DragonItemRow& row) {
  f("name", row.name);
  f("sellMinimumValue", row.sellMinimumValue);
  f("use", row.use);
}

void fields(Fields& f, ShopTable& table) {
  f("maps", table.maps);
  f("dragonItems", table.dragonItems);
  f("goldForOneHeart", table.goldForOneHeart);
  f("selectTicketCharacters", table.selectTicketCharacters);
}

const ShopTable& shopTable() {
  return masterTable([] {
    constexpr const char* file = "shop/shop.json";
    auto read = readMaster<ShopTable>(file);
    // Prices come to stand at the index of their area, since the release code uses one number for
    // both tables.
    read.maps = inOrderOf(campAreaTable() | std::views::transform(&CampAreaRow::key), read.maps, &MapPrice::area, file);
    for (const MapPrice& map : read.maps) {
      for (const auto& [name, count] : map.materials)
        needKnown(areaOfMaterial(name), file, map.area, name, "the materials");
    }
    // Dragon items are counted and paid as currencies, so each needs a currency row of the same
    // name.
    for (const DragonItemRow& item : read.dragonItems) {
      needKnown(std::ranges::count(currencyTable(), item.name, &CurrencyRow::name) > 0, file, "dragonItems", item.name,
                "the currencies");
    }
    for (const std::string& name : read.selectTicketCharacters) {
      needKnown(characterRow(name), file, "selectTicketCharacters", name, "the characters");
    }
    return read;
  });
}

}  // namespace mirewell
