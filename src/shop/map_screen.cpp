/*
 * Fills the list of areas with the released ones and the next for sale, and carries a purchase
 * through. A row only sends an operation name made from its area's key. The director offers one
 * release action for each area, asks the player, pays through Run_MapRelease, fills the list anew
 * and goes to the new area.
 */
#include "shop/map_screen.h"

#include <algorithm>
#include <deque>

#include "engine/world.h"
#include "frame/missing_materials.h"
#include "records/dungeon_attack_data.h"
#include "shop/map_release.h"
#include "shop/shop_table.h"

namespace mirewell {

void MapRow::set(const CampAreaRow& area, bool released) {
  operation_ = (released ? "Button_GoTo" : "Button_Release") + area.key;
  object().standFor(operation_);
  mapName->set(area.name);
  mapIcon->set("map_" + area.key);
  mapIcon->style.tint.a = released ? 255 : 110;
  buttonText->set(released ? "採集に行く" : "解放する");
  button->object().get<Plate>()->setLook(released ? "fresh" : "go");
  button->setPressable(object().offers(operation_));
}

const Actions& UnderMapScreenDirector::actions() const {
  // A deque leaves its strings in place as it grows; a vector could move them and break the names
  // the actions point to.
  static std::deque<std::string> names;  // an action does not keep its own
  static const Actions all = [] {
    Actions list;
    for (size_t area = 0; area < campAreaTable().size(); ++area) {
      list.push_back({names.emplace_back("Button_Release" + campAreaTable()[area].key), [area](Component& self) {
                        launch(static_cast<UnderMapScreenDirector&>(self).offerRelease(area));
                      }});
    }
    return list;
  }();
  return all;
}

void UnderMapScreenDirector::awake() {
  // The screen closes the question on going to the background only while that question is its own.
  world().listen(*this, {.background = [this](bool background) {
    if (background && asking_) present(object(), {{"questionWindow", false}});
  }});
}

Task<> UnderMapScreenDirector::offerRelease(size_t area) {
  const MapPrice& price = shopTable().maps[area];
  asking_ = true;
  const bool agreed = co_await ask(withMaterials({.title = campAreaTable()[area].name,
                                                  .picture = "map_" + price.area,
                                                  .text = price.text,
                                                  .price = {{Currency::Gold, price.goldValue}},
                                                  .funds = Funds::Earned,
                                                  .yes = "解放する"},
                                                 price.materials));
  asking_ = false;
  if (!agreed || !co_await Run_MapRelease(area)) co_return;
  world().sounds->play("SE_MapRelease");
  InitializeMapScreen();
  object().act("Button_GoTo" + price.area);
}

void UnderMapScreenDirector::InitializeMapScreen() {
  const auto& areas = campAreaTable();
  const size_t released = saved<CampData>().releasedAreas();
  // One row more than is released, as long as there is one: 2 of 6 released gives 3 rows, the last
  // of them for sale.
  maps->fill(std::min(released + 1, areas.size()),
             [&](Object& row, size_t i) { row.get<MapRow>()->set(areas[i], i < released); });
  // With 6 areas and 3 rows, 3 are ahead and the text shows; with 4 rows, 2 are ahead and it is
  // hidden.
  const size_t ahead = areas.size() - maps->count();
  present(object(), {{"mapsAhead", ahead >= maps->count()},  // while the list leaves room for it
                     {"mapsAheadText", "この先には、あと" + std::to_string(ahead) + "枚の地図が眠っています。"}});
  const bool foodProduction = foodProductionIsOpen();
  button_OpenFoodProduction->show(foodProduction);
  releaseFPAfter500FloorImage->show(!foodProduction);
}

}  // namespace mirewell
