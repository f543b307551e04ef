#include "frame/away_result.h"

#include <algorithm>
#include <iterator>

#include "core/number_text.h"
#include "engine/world.h"

namespace mirewell {
void TimeLeftAcquisitionButton::update() { button->show(!time->producedAway().empty()); }

void TimeLeftAcquisitionResultScreenDirector::onEnable() {
  const Produce& all = time->producedAway();
  present(object(), {{"bankGoldValueTimeLeftResultScreen_TMP", numberText(all.gold)},
                     {"goddessStaminaValueTimeLeftResultScreen_TMP", numberText(all.goddessStamina)},
                     {"timeLeftExpValue_TMP", numberText(all.exp)}});

  std::vector<TimeLeftAcquisitionMaterialModel> found;
  std::ranges::copy_if(all.materials, std::back_inserter(found),
                       [](const auto& material) { return material.dropValue > 0; });
  timeLeftResultData->fill(found.size(), [&](Object& row, size_t i) {
    present(row, {{"materialName", found[i].materialName}, {"dropValue", numberText(found[i].dropValue)}});
  });
}

}  // namespace mirewell
