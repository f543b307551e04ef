/*
 * Keeps the skin levels in the save, one pair of keys for each skin, and takes the first skin's
 * level over from the shop record once. The move is registered as a repair at the start and uses
 * both records, so both must be loaded by then.
 */
#include "records/skin_data.h"

#include "core/log_sink.h"
#include "engine/log.h"
#include "records/player_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

void ChristmasVavadSkin2023LevelIntegrate() {
  SkinData& skins = saved<SkinData>();
  const int level = saved<ShopData>().christmasVavadSkinLv2023;
  if (skins.isIntegratedVavadSkinLevel) return;
  // Set before the level is looked at, so a save without an old level counts as moved too, and a
  // later start cannot overwrite a level raised here since.
  skins.isIntegratedVavadSkinLevel = true;
  if (level == 0) return;
  skins.level(Skin::ChristmasVavad) = level;
  logError(fill("ユーザーID：{0}さんのユイナスキン2023のレベル{1}をSkinDataに移行しました。",
                {logIdentity().userId, std::to_string(level)}));
}
const bool takesOverOldLevel = repairAtStart(ChristmasVavadSkin2023LevelIntegrate);

}  // namespace

void fields(Fields& f, SkinData& m) {
  constexpr int highestKept = 100;  // a level above the last is shown as the last
  f("isIntegratedVavadSkinLevel", m.isIntegratedVavadSkinLevel, "isIVavadSL");
  // In the order of the Skin enum, since the loop pairs row i with levels[i]; a row out of place
  // would load its level into another skin.
  constexpr const char* names[skinCount][2] = {{"christmasVavadSkinLv2023", "cVavadSL2023"},
                                               {"newYearSchneeAndTsubaki2023", "nYSAT2023"},
                                               {"feeAndSitriAfternoonTea2024", "fASAT2024"},
                                               {"quennaSkinLv2024", "qSL2024"},
                                               {"prauAndMerleAndMomoSkinLv", "mAMAPSL"},
                                               {"noelAndMashiroSkinLv", "nAMSL"},
                                               {"easterAiraSkinLv", "eAiraSL"}};
  for (size_t i = 0; i < skinCount; ++i) {
    f(names[i][0], within(m.levels[i], 0, highestKept), names[i][1]);
  }
}

}  // namespace mirewell
