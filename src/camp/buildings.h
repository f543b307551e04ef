// The six buildings: what a level does, what the next one costs, and building it.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "economy/cost_curve.h"
#include "economy/materials.h"
#include "records/camp_data.h"
#include "records/skin_data.h"

namespace mirewell {

enum class Building { Bank, Goddess, Training, Fortune, Inn, Labo };
constexpr std::array allBuildings{Building::Bank,    Building::Goddess, Building::Training,
                                  Building::Fortune, Building::Inn,     Building::Labo};

struct BuildingBadge {  // a bonus that is in force
  std::string picture, text;
};

struct BuildingRow {
  std::string key, name;
  CostCurve price, growth;
  int jewelFactor = 1;         // a new level gives this many 六花宝珠 for each of its number
  std::vector<int> looksFrom;  // the levels at which its picture changes
  std::string effectLabel, details, note, result, summary;  // {0} stands for the effect
  std::vector<BuildingBadge> badges;
  std::vector<std::vector<MaterialCount>> needs;  // for the first level, the second, and so on to the highest

  int highestLevel() const { return static_cast<int>(needs.size()); }
};
const BuildingRow& buildingRow(Building building);

int& levelOf(CampData& camp, Building building);
// Gold or experience a second, stamina an hour, the jewels' ratio, further units a gathering, automatic materials.
float effectAt(Building building, int level, const SkinData& skins);
// Writes the effects that the record keeps for others.
void publishEffects(CampData& camp, const SkinData& skins);

int64_t GoldValueToNextLevel(Building building, int level);
int jewelsForLevel(Building building, int level);
bool canUpgrade(Building building);  // the player owns all that the next level needs
// Pays for the level after `from` with earned gold and materials, and builds it. Lapsed when the building is not at
// `from` any more, or at its highest. The caller saves.
Task<Payment> BuildingUpgrade(Building building, int from);

}  // namespace mirewell
