// The skin record: the level of each skin, 0 while it is not owned.
#pragma once

#include "records/save_record.h"

namespace mirewell {

enum class Skin { ChristmasVavad, NewYear, AfternoonTea, Quenna, PrauAndMerleAndMomo, NoelAndMashiro, EasterAira };
constexpr size_t skinCount = 7;
constexpr int highestSkinLevel = 6;

struct SkinData {
  bool isIntegratedVavadSkinLevel = false;  // the first skin's level was kept by the shop once, and has moved here
  std::array<int, skinCount> levels{};

  int& level(Skin skin) { return levels[static_cast<size_t>(skin)]; }
  int level(Skin skin) const { return levels[static_cast<size_t>(skin)]; }
};
void fields(Fields& f, SkinData& data);
SAVE_RECORD(SkinData, 17, "SkinKey", "SkinSavePath", "skinDataModel", "skinData");

}  // namespace mirewell
