#include "shop/map_screen.h"

#include <algorithm>
#include <array>

#include "records/dungeon_attack_data.h"

namespace mirewell {
namespace {

constexpr int floorThatOpensFoodProduction = 500;

}  // namespace

void MapRow::set(const CampAreaRow& area, bool released) {
  operation_ = (released ? "Button_GoTo" : "Button_Release") + area.key;
  mapName->set(area.name);
  mapIcon->set("map_" + area.key);
  mapIcon->style.tint.a = released ? 255 : 110;
  buttonText->set(released ? "採集に行く" : "解放する");
  button->object().get<Plate>()->setLook(released ? "fresh" : "go");
  button->setPressable(object().offers(operation_));
}

void UnderMapScreenDirector::InitializeMapScreen() {
  const auto& areas = campAreaTable();
  const size_t released = saved<CampData>().releasedAreas();
  maps->fill(std::min(released + 1, areas.size()),
             [&](Object& row, size_t i) { row.get<MapRow>()->set(areas[i], i < released); });
  const bool foodProduction = saved<DungeonAttackData>().highest_Reached_Floor >= floorThatOpensFoodProduction;
  button_OpenFoodProduction->show(foodProduction);
  releaseFPAfter500FloorImage->show(!foodProduction);
}

}  // namespace mirewell
