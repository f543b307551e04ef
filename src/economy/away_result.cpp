/*
 * Shows what was produced while the player was away. The button is visible while there is produce,
 * and the screen writes its figures once, each time it is enabled.
 */
#include "economy/away_result.h"

#include <algorithm>
#include <iterator>

#include "core/number_text.h"
#include "engine/world.h"

namespace mirewell {
void TimeLeftAcquisitionButton::update() { button->show(!time->producedAway().empty()); }

void TimeLeftAcquisitionResultScreenDirector::awake() {
  world().listen(*this, {.background = [this](bool background) {
    // The figures do not follow later produce, so the screen closes here and has to be opened
    // again, which fills it afresh.
    if (background) object().hide();
  }});
}

void TimeLeftAcquisitionResultScreenDirector::onEnable() {
  const Produce& all = time->producedAway();
  bankGoldValue->set(MatchValueNotation::LongToString(all.gold));
  goddessStaminaValue->set(MatchValueNotation::IntToString(all.goddessStamina));
  timeLeftExpValue->set(MatchValueNotation::LongToString(all.exp));

  // Materials with nothing gained get no row.
  std::vector<TimeLeftAcquisitionMaterialModel> found;
  std::ranges::copy_if(all.materials, std::back_inserter(found),
                       [](const auto& material) { return material.dropValue > 0; });
  timeLeftResultData->fill(found.size(), [&](Object& row, size_t i) {
    row.find("materialName")->get<Text>()->set(found[i].materialName);
    row.find("dropValue")->get<Text>()->set(MatchValueNotation::LongToString(found[i].dropValue));
  });
}

}  // namespace mirewell
