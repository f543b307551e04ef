// The skin record: the level of each skin, 0 while it is not owned.
#pragma once

#include "records/save_record.h"

namespace mirewell {

struct SkinData {
  bool isIntegratedVavadSkinLevel = false;  // the first skin's level was kept by the shop once, and has moved here
  int christmasVavadSkinLv2023 = 0;
  int newYearSchneeAndTsubaki2023 = 0;
  int feeAndSitriAfternoonTea2024 = 0;
  int quennaSkinLv2024 = 0;
  int prauAndMerleAndMomoSkinLv = 0;
  int noelAndMashiroSkinLv = 0;
  int easterAiraSkinLv = 0;
};
void fields(Fields& f, SkinData& data);
SAVE_RECORD(SkinData, 17, "SkinKey", "SkinSavePath", "skinDataModel", "skinData");

}  // namespace mirewell
