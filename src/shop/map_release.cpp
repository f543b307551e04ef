/*
 * Takes the price of one gathering map and, once it is paid, marks that map released.
 */
#include "shop/map_release.h"

#include "records/camp_data.h"
#include "shop/shop_table.h"

namespace mirewell {

Task<bool> Run_MapRelease(size_t area) {
  const MapPrice& price = shopTable().maps.at(area);
  // With 2 areas released only area 2 is offered, so none is skipped or paid for twice.
  const Bill bill{.price = {{Currency::Gold, price.goldValue}},
                  .label = "MapRelease",
                  .funds = Funds::Earned,
                  .stillOffered = [area] { return saved<CampData>().releasedAreas() == area; }};
  if (co_await spendWithMaterials(bill, price.materials) != Paid) co_return false;
  saved<CampData>().is_ReleasedMap[area] = true;
  saveSoon();
  co_return true;
}

}  // namespace mirewell
