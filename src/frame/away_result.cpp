/*
 * Lists what was produced in the player's absence, and keeps the button to that list visible only
 * while PassingTime has something to show. Opening the screen reports the produce as shown and
 * then fills in the sums and the rows.
 */
#include "frame/away_result.h"

#include <algorithm>

#include "core/number_text.h"
#include "economy/materials.h"
#include "engine/world.h"
#include "records/camp_data.h"
#include "records/food_production_data.h"

namespace mirewell {
namespace {

// Tries the jewels first, then food; an empty food picture means that the name is a material's.
std::string producePicture(const std::string& name) {
  if (name == rokkahoju) return pictureOf(Currency::Rokkahoju);
  const std::string food = foodPicture(name);
  return food.empty() ? materialPicture(name) : food;
}

}  // namespace

void listMaterials(Rows& rows, std::vector<TimeLeftAcquisitionMaterialModel> materials) {
  std::erase_if(materials, [](const auto& material) { return material.dropValue < 1; });
  // Stable, so the other materials keep their order behind the jewels. The list is a copy, and the
  // caller's own stays as it was.
  std::ranges::stable_partition(materials, [](const auto& material) { return material.materialName == rokkahoju; });
  rows.fill(materials.size(), [&](Object& row, size_t i) {
    const auto& [name, count] = materials[i];
    present(row, {{"materialPicture", producePicture(name)}, {"materialName", name}, {"dropValue", numberText(count)}});
  });
  rows.object().get<Scroll>()->toTop();
}

void TimeLeftAcquisitionButton::update() { button->show(!time->producedAway().empty()); }

void TimeLeftAcquisitionResultScreenDirector::onEnable() {
  const Produce& all = time->producedAway();
  time->showedProduce();
  present(object(), {{"bankGoldValueTimeLeftResultScreen_TMP", numberText(all.gold)},
                     {"goddessStaminaValueTimeLeftResultScreen_TMP", numberText(all.goddessStamina)},
                     {"timeLeftExpValue_TMP", numberText(all.exp)}});
  listMaterials(*timeLeftResultData, all.materials);
  // Counts the filled rows, so a list of nothing but zero amounts also brings the note.
  present(object(), {{"timeLeftNoMaterials", timeLeftResultData->count() == 0}});
}

}  // namespace mirewell
