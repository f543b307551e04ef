/*
 * Lists the gathering areas that are released, plus the next one to release. releasedAreas() gives
 * the count, InitializeMapScreen() makes the rows, and each MapRow sets its texts and its action
 * by whether its area is released.
 */
#include "economy/map_screen.h"

#include <algorithm>
#include <array>

#include "dungeon/run/dungeon_attack_data.h"

namespace mirewell {
namespace {

constexpr int floorThatOpensFoodProduction = 500;

// In the order of the areas.
constexpr std::array releaseFlags{
    &CampData::is_ReleasedMap_Plains, &CampData::is_ReleasedMap_Cave,    &CampData::is_ReleasedMap_Waterfall,
    &CampData::is_ReleasedMap_Forest, &CampData::is_ReleasedMap_Remains, &CampData::is_ReleasedMap_Volcano,
    &CampData::is_ReleasedMap_Lake,
};

}  // namespace

size_t releasedAreas(const CampData& camp) {
  // Counts up to the first flag that is not set, so areas count as released strictly in order:
  // set, set, unset, set gives 2.
  const auto first = std::ranges::find_if(releaseFlags, [&](auto flag) { return !(camp.*flag); });
  return static_cast<size_t>(first - releaseFlags.begin());
}

void MapRow::set(const CampAreaRow& area, bool released) {
  // The action's name is built from the area's key, and the button can be pressed only if the
  // object offers that action.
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
  const size_t released = releasedAreas(saved<CampData>());
  // With 2 areas released there are 3 rows, the last one offering the release. min() stops at the
  // table's end once all are released.
  maps->fill(std::min(released + 1, areas.size()),
             [&](Object& row, size_t i) { row.get<MapRow>()->set(areas[i], i < released); });
  const bool foodProduction =
      saved<DungeonAttackData>().dungeonAttackModel.highest_Reached_Floor >= floorThatOpensFoodProduction;
  button_OpenFoodProduction->show(foodProduction);
  releaseFPAfter500FloorImage->show(!foodProduction);
}

}  // namespace mirewell
