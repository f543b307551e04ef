// What the shop asks and offers, beside the materials' own table: data/shop/shop.json.
#pragma once

#include <string>
#include <vector>

#include "economy/materials.h"

namespace mirewell {

struct MapPrice {
  std::string area;  // its key
  std::string text;
  int64_t goldValue = 0;
  std::vector<MaterialCount> materials;
};

struct DragonItemRow {
  std::string name;
  int sellMinimumValue = 0;  // gold for one
  std::string use;
};

struct ShopTable {
  std::vector<MapPrice> maps;  // in the order of the areas
  std::vector<DragonItemRow> dragonItems;
  int goldForOneHeart = 0;
  std::vector<std::string> selectTicketCharacters;
};
const ShopTable& shopTable();

}  // namespace mirewell
