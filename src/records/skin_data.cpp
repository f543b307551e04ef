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
  if (skins.isIntegratedVavadSkinLevel || level < 0) return;
  skins.isIntegratedVavadSkinLevel = true;
  if (level == 0) return;
  skins.christmasVavadSkinLv2023 = level;
  logError(fill("ユーザーID：{0}さんのユイナスキン2023のレベル{1}をSkinDataに移行しました。",
                {logIdentity().userId, std::to_string(level)}));
}
const bool takesOverOldLevel = repairAtStart(80, ChristmasVavadSkin2023LevelIntegrate);

}  // namespace

void fields(Fields& f, SkinData& m) {
  f("isIntegratedVavadSkinLevel", m.isIntegratedVavadSkinLevel, "isIVavadSL");
  f("christmasVavadSkinLv2023", m.christmasVavadSkinLv2023, "cVavadSL2023");
  f("newYearSchneeAndTsubaki2023", m.newYearSchneeAndTsubaki2023, "nYSAT2023");
  f("feeAndSitriAfternoonTea2024", m.feeAndSitriAfternoonTea2024, "fASAT2024");
  f("quennaSkinLv2024", m.quennaSkinLv2024, "qSL2024");
  f("prauAndMerleAndMomoSkinLv", m.prauAndMerleAndMomoSkinLv, "mAMAPSL");
  f("noelAndMashiroSkinLv", m.noelAndMashiroSkinLv, "nAMSL");
  f("easterAiraSkinLv", m.easterAiraSkinLv, "eAiraSL");
}

}  // namespace mirewell
