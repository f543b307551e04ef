/*
 * Adds camp materials to a question and offers ways to get those that are short. The question gets
 * two functions: one counts what is owned, the other opens the list of missing materials. In that
 * list each row can lead to a purchase or to the gathering area, and rows and missing_ must keep
 * the same order, since a tap is turned into a material by its index.
 */
#include "frame/missing_materials.h"

#include "core/number_text.h"
#include "engine/world.h"
#include "frame/balance_label.h"
#include "records/camp_data.h"

namespace mirewell {
namespace {

// Finishes as soon as the list is open; it does not wait for a purchase.
Task<> offerWaysOut(std::vector<MaterialCount> needed) {
  World::current().root().findComponent<LackMaterialScreenDirector>()->open(std::move(needed));
  co_return;
}

// To the minute, and beyond ten hours to the hour.
std::string gatheringText(const MaterialCount& needed) {
  // Rounded up to the unit: 3,661 seconds become 3,720, which is 62 minutes, and 40,000 become
  // 43,200, which is 12 hours. Below a minute the seconds stay exact.
  const int64_t seconds = secondsToGatherMissing(needed), unit = seconds < 60 ? 1 : seconds < 36'000 ? 60 : 3600;
  return "採集なら約" + durationText((seconds + unit - 1) / unit * unit);
}

std::string missingText(const MaterialCount& needed) { return numberText(needed.count - ownedMaterial(needed.name)); }

}  // namespace

Question withMaterials(Question question, std::vector<MaterialCount> materials) {
  // Both functions keep their own copy of the materials, and the owned amounts are read anew at
  // each call, so a purchase shows up in the question.
  question.needs = [materials] {
    std::vector<Need> needs;
    for (const auto& [name, count] : materials)
      needs.push_back({name, materialPicture(name), count, ownedMaterial(name)});
    return needs;
  };
  question.buyMissing = [materials] { return offerWaysOut(materials); };
  return question;
}

void LackMaterialScreenDirector::open(std::vector<MaterialCount> needed) {
  missing_ = std::move(needed);
  showMissing();
}

void LackMaterialScreenDirector::showMissing() {
  // Done before the rows are filled, so that row and entry share an index.
  std::erase_if(missing_, [](const MaterialCount& needed) { return ownsMaterials({needed}); });
  rows_->fill(missing_.size(), [&](Object& row, size_t i) {
    const MaterialCount& needed = missing_[i];
    row.standFor(needed.name);
    const CampAreaRow* area = areaOfMaterial(needed.name);
    const bool released = area && isReleased(*area);
    const auto price = priceOfMissing(needed);
    present(row, {{"lackPicture", materialPicture(needed.name)},
                  {"lackName", needed.name},
                  {"lackValue", "あと " + missingText(needed)},
                  {"lackTime", released ? gatheringText(needed) : ""},
                  {"lackTime", released},
                  {"button_GoToAcquisition", released ? area->name + "へ" : "地図が未解放"},
                  {"button_Open_PurchaseWithRC", price.has_value()}});
    part<Button>(row, "button_GoToAcquisition").setPressable(released);
    part<PriceLabel>(row, "lackPrice").set(price.value_or(0));
  });
  object().show(!missing_.empty());
}

Task<> LackMaterialScreenDirector::Button_Open_MaterialPurchaseConfirmationScreen() {
  // A copy, because missing_ can change while the question waits for its answer.
  const MaterialCount needed = missing_[rows_->tapped()];
  const auto price = priceOfMissing(needed);
  if (!price) co_return showMissing();  // gathered meanwhile
  object().hide();                      // it would lie above the question
  if (co_await ask(
          {.title = "素材の購入",
           .picture = materialPicture(needed.name),
           .text = needed.name + "を" + missingText(needed) + "個購入しますか？\n" + gatheringText(needed) + "です。",
           .price = {{Currency::RainbowCrystal, *price}},
           .yes = "購入する"})) {
    co_await buyMissing(needed);
  }
  if (question_->shown()) showMissing();
}

void LackMaterialScreenDirector::Button_GoToAcquisition() {
  // The button can be pressed only for a released area, so there is an area to point to.
  const CampAreaRow& area = *areaOfMaterial(missing_[rows_->tapped()].name);
  object().hide();
  question_->hide();
  object().act("Button_GoTo" + area.key);
}

}  // namespace mirewell
