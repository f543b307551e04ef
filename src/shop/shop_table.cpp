#include "shop/shop_table.h"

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
}

void fields(Fields& f, ShopTable& table) {
  f("maps", table.maps);
  f("dragonItems", table.dragonItems);
  f("goldForOneHeart", table.goldForOneHeart);
  f("selectTicketCharacters", table.selectTicketCharacters);
}

const ShopTable& shopTable() {
  static const auto table = [] {
    constexpr const char* file = "shop/shop.json";
    auto read = readMaster<ShopTable>(file);
    needKnown(std::ranges::equal(read.maps, campAreaTable(), {}, &MapPrice::area, &CampAreaRow::key), file, "maps",
              "area");
    for (const MapPrice& map : read.maps) {
      for (const auto& [name, count] : map.materials) needKnown(areaOfMaterial(name), file, map.area, "materials");
    }
    for (const std::string& name : read.selectTicketCharacters) {
      needKnown(characterRow(name), file, name, "selectTicketCharacters");
    }
    return read;
  }();
  return table;
}

}  // namespace mirewell
