/*
 * Draws the camp from the saved CampData and turns taps into gathering. showAreas picks the area
 * and rebuilds materials_ together with the point rows, and from then on a row number is also an
 * index into materials_: update, showFinds and a tap on a point all rely on that. Finds are
 * credited by the gathering functions before they get here, so this code shows them and decides
 * about saving. High-speed gathering runs from its own screen and ends in a result list instead of
 * the map.
 */
#include "camp/camp_map.h"

#include <deque>

#include "core/number_text.h"
#include "economy/materials.h"
#include "engine/animation.h"
#include "engine/world.h"
#include "frame/away_result.h"
#include "frame/balance_label.h"
#include "records/dungeon_attack_data.h"

namespace mirewell {
namespace {

constexpr Colour refilling{120, 112, 140, 150}, closed{70, 60, 90, 150};

// Searches from the last area down. The test comes before the decrement, so an empty list ends at
// once and the unsigned index cannot wrap. With flags {1, 1, 0} it looks at 2, then returns 1.
std::optional<size_t> farthestArea(const CampData& camp) {
  for (size_t area = camp.is_ReleasedMap.size(); area-- > 0;) {
    if (camp.is_ReleasedMap[area]) return area;
  }
  return std::nullopt;
}

}  // namespace

void CentreMapScreenDirector::onEnable() {
  showAreas(farthestArea(saved<CampData>()));
  const bool food = foodProductionIsOpen();
  present(object(), {{"campFoodLocked", !food}});
  part<Button>(object(), "campFoodButton").setPressable(food);
}

// A closed area leaves the view as it was. The index serves both is_ReleasedMap and the area
// table.
void CentreMapScreenDirector::showArea(size_t area) {
  if (saved<CampData>().is_ReleasedMap[area]) showAreas(area);
}

void CentreMapScreenDirector::showAreas(std::optional<size_t> chosen) {
  const auto& areas = campAreaTable();
  areas_->fill(areas.size(), [&](Object& row, size_t i) {
    const bool released = isReleased(areas[i]);
    row.standFor(areas[i].key);
    // An empty `chosen` equals no index, so no row is marked while the empty map is shown.
    present(row, {{"areaIcon", "map_" + areas[i].key}, {"areaLock", !released}, {"areaChosen", chosen == i}});
    part<Picture>(row, "areaIcon").style.tint = released ? Colour{} : closed;
    row.get<Button>()->setPressable(released);
  });
  present(object(), {{"initialMapCanvas", !chosen}, {"areaCanvas", chosen.has_value()}});
  // Cleared before the early return, so that update and showFinds find no rows to touch when no
  // area is chosen.
  materials_.clear();
  if (!chosen) return;

  const CampAreaRow& area = areas[*chosen];
  present(object(), {{"areaPicture", "area_" + area.key}, {"areaName", area.name}});
  for (const CampMaterialRow& material : campMaterialTable()) {
    if (material.area == area.key) materials_.push_back(&material);
  }
  points_->fill(materials_.size(), [&](Object& row, size_t i) {
    row.standFor(materials_[i]->name);
    // Rows are used again for the next area, and a find shown for the last one must not stay on
    // them.
    present(row, {{"pointPicture", materialPicture(materials_[i]->name)},
                  {"pointName", materials_[i]->name},
                  {"acquisitionLog", false}});
  });
  // Fills in waits and stock at once, since the rows have just changed their materials.
  update();
}

void CentreMapScreenDirector::update() {
  CampData& camp = saved<CampData>();
  present(object(), {{"button_OpenHighSpeedAcquisitionScreen", highSpeedOpen(camp)}});
  for (size_t i = 0; i < materials_.size(); ++i) {
    const CampMaterialModel& point = *camp.GetCampMaterialData(materials_[i]->number);
    const bool ready = point.repopObjectWaitTime <= 0;
    Object& row = points_->row(i);
    present(row, {{"pointReady", ready},
                  {"pointWait", !ready},
                  {"repopTime_TMP", waitText(point)},
                  {"pointAutomatic", point.is_AutomaticAcquisition},
                  {"pointStock", numberText(point.value)}});
    // An automatic point keeps its full colour while it refills, though it still shows its wait
    // and cannot be pressed.
    part<Picture>(row, "pointPicture").style.tint = ready || point.is_AutomaticAcquisition ? Colour{} : refilling;
    part<Button>(row, "repopObject").setPressable(ready);
  }
}

void CentreMapScreenDirector::Run_MaterialAcquisition() {
  const int serialNo = materials_[points_->tapped()]->number;
  const auto find = gatherByHand(saved<CampData>(), serialNo, world().random);
  // Empty when the point is still refilling; then nothing was given and nothing is shown.
  if (!find) return;
  showFinds({*find});
  // Quick materials without a jewel wait for a later save.
  if (find->worthSaving) saveSoon();
}

// Finds may come from areas out of sight, because time passes for all points. They are matched by
// material name, and those without a row here are passed over.
void CentreMapScreenDirector::showFinds(const CampFinds& finds) {
  for (size_t i = 0; i < materials_.size(); ++i) {
    const CampFind* find = lookUp(finds, &CampFind::material, materials_[i]->name);
    if (!find) continue;
    Object& row = points_->row(i);
    present(row, {{"acquisitionLog", true},
                  {"acquiredUnits", "+" + numberText(find->units)},
                  {"acquisitionImage_Rokkahoju", find->jewels > 0}});
    row.get<Animator>()->restart("RepopObjectAnimation");
    if (find->jewels > 0) world().sounds->play("SE_RokkahojuDrop");
  }
}

const Actions& CampPaths::actions() const {
  // A deque leaves its strings in place as it grows, so references to earlier names stay good.
  // Both statics last as long as the program.
  static std::deque<std::string> names;
  static const Actions all = [] {
    Actions list;
    for (size_t area = 0; area < campAreaTable().size(); ++area) {
      // The list is shared by all instances, so the action captures the area alone and takes the
      // map from the component it is called on.
      list.push_back({names.emplace_back("Button_GoTo" + campAreaTable()[area].key), [area](Component& self) {
                        // The camp opens first: if that enables the map, onEnable chooses the
                        // farthest area, and showArea must come after it to have the last word.
                        self.object().act("Open_Camp");
                        static_cast<CampPaths&>(self).map_->showArea(area);
                      }});
    }
    return list;
  }();
  return all;
}

// --- high speed ------------------------------------------------------------------------------------------------------

void HighSpeedAcquisitionDirector::Button_OpenHighSpeedAcquisitionScreen() {
  present(*screen_, {{"button_FreeOnceAcquisition", freeHighSpeedLeft(saved<CampData>())}});
  part<PriceLabel>(*screen_, "highSpeedOncePrice").set(highSpeedOnce.crystals);
  part<PriceLabel>(*screen_, "highSpeedTenPrice").set(highSpeedTenTimes.crystals);
  screen_->show();
}

// The offers are hidden before the first wait, so they cannot be pressed again while a payment is
// under way. Without finds the run ends here, with no result and no save.
Task<> HighSpeedAcquisitionDirector::run(HighSpeedOffer offer) {
  screen_->hide();
  const auto finds = co_await gatherAtHighSpeed(offer, world().random);
  if (!finds) co_return;
  listMaterials(*found_, listOf(*finds));
  world().sounds->play("SE_RepopObjectAcquisition");
  result_->show();
  // gatherAtHighSpeed leaves saving to its caller; this stores the finds together with the payment
  // or the used free run.
  co_await save();
}

}  // namespace mirewell
