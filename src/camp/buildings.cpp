/*
 * Holds the rules of the camp's buildings: what a level costs, what it needs, what it brings and
 * how it is bought. The rows come from JSON and are checked against the save record, the materials
 * and the skins before they are handed out. Levels live in CampData and are reached through
 * `places`, so one piece of code serves every building. A purchase pays first, then raises the
 * level, gives the jewels and refreshes the effects stored in the record, in that order.
 */
#include "camp/buildings.h"

#include <cmath>
#include <limits>
#include <ranges>

#include "characters/skins.h"

namespace mirewell {

void fields(Fields& f, BuildingBadge& badge) {
  f("picture", badge.picture);
  f("text", badge.text);
}

// These names are the keys in the JSON file, and several differ from the members. The price's
// `floorTo` is not among them; readBuildings sets it.
void fields(Fields& f, BuildingRow& row) {
  f("key", row.key);
  f("name", row.name);
  f("initialGoldValue", row.price.start);
  f("addRatio_Gold", row.price.add);
  f("multipleRatio_Gold", row.price.ratio);
  f("initialEffectValue", row.growth.start);
  f("addRatio_Effect", row.growth.add);
  f("multipleRatio_Effect", row.growth.ratio);
  f("jewelFactor", row.jewelFactor);
  f("looksFrom", row.looksFrom);
  f("effectLabel", row.effectLabel);
  f("details", row.details);
  f("note", row.note);
  f("result", row.result);
  f("summary", row.summary);
  f("badges", row.badges);
  f("needs", row.needs);
}

namespace {

constexpr float bankBonus = 0.05f, trainingBonus = 0.1f, fortuneStep = 0.3f;  // of one level

// A building's row in the table and its level in the record, in the order of `Building`.
struct BuildingPlace {
  std::string_view key;
  // A pointer to the member, so that levelOf can hand out the level of any building for reading
  // and writing.
  int CampData::*level;
};
// Indexed by the value of `Building`, so the order matters. The assertion below compares the sizes
// alone: two swapped rows would compile and exchange the levels of their buildings.
constexpr BuildingPlace places[] = {
    {"Bank", &CampData::buildingLevel_Bank},         {"Goddess", &CampData::buildingLevel_Goddess},
    {"Training", &CampData::buildingLevel_Training}, {"Fortune", &CampData::buildingLevel_Fortune},
    {"Inn", &CampData::buildingLevel_Inn},           {"Labo", &CampData::buildingLevel_Labo}};
static_assert(std::size(places) == allBuildings.size(), "each building needs its place here and in allBuildings");

// The highest level that comes back from the save, and from the cloud copy.
int highestStoredLevel(Building building) {
  CampData camp, fromDevice, fromCloud;
  // Stores the largest int in a fresh record and sends it through both formats; what is left of it
  // is the limit that reading sets. The player's own record is not touched.
  levelOf(camp, building) = std::numeric_limits<int>::max();
  fromJson(toJson(camp), fromDevice);
  // Starts from what the device gave back, so a lower limit on either side shows in the result.
  fromJson(toJson(fromDevice, Names::Cloud), fromCloud, Names::Cloud);
  return levelOf(fromCloud, building);
}

std::vector<BuildingRow> readBuildings() {
  constexpr const char* file = "camp/buildings.json";
  auto rows = inOrderOf(places | std::views::transform(&BuildingPlace::key), readTable<BuildingRow>(file, "buildings"),
                        &BuildingRow::key, file);
  for (const Building building : allBuildings) {
    BuildingRow& row = rows[static_cast<size_t>(building)];
    row.price.floorTo = 10'000;
    const int stored = highestStoredLevel(building);
    // Were more levels for sale than the record keeps, a player could pay for one and lose it on
    // loading. With 42 steps and a limit of 40, the last two would not last.
    needThat(row.highestLevel() == stored, file, row.key,
             "\"needs\" has " + std::to_string(row.highestLevel()) + " levels, but src/records/camp_data.cpp stores " +
                 std::to_string(stored));
    needThat(!row.looksFrom.empty() && std::ranges::is_sorted(row.looksFrom), file, row.key,
             "\"looksFrom\" must be rising levels");
    for (const MaterialCount& need : row.needs | std::views::join) {
      needKnown(areaOfMaterial(need.name), file, row.key, need.name, "the materials");
    }
  }
  const BuildingRow& labo = rows[static_cast<size_t>(Building::Labo)];
  // Starts at 1, as level 0 gathers nothing. The screen's texts look up these materials without a
  // test and rely on this check.
  for (int level = 1; level <= labo.highestLevel(); ++level) {
    needThat(lookUp(campMaterialTable(), &CampMaterialRow::number, level), file, labo.key,
             "each level gathers the material of its number, and none has the number " + std::to_string(level));
  }
  for (const SkinRow& skin : skinTable()) {
    // Searches the local rows and not buildingRow(), whose table is the very one being made here.
    needKnown(lookUp(rows, &BuildingRow::key, skin.building), "skins/skins.json", skin.key, skin.building,
              "the buildings");
  }
  return rows;
}

// Adds up the levels of all owned skins that belong to the building: two skins at levels 3 and 5
// give 8.
int skinLevelsFor(Building building, const SkinData& skins) {
  int sum = 0;
  for (const Skin skin : ownedSkins(skins)) {
    if (skinRow(skin).building == buildingRow(building).key) sum += skins.level(skin);
  }
  return sum;
}

// Counts these two skins by name, whatever building their rows mention. Levels 2 and 3 give 1 +
// 0.2 + 0.3, a factor of 1.5.
float trainingFactor(const SkinData& skins) {
  return 1 + trainingBonus * static_cast<float>(skins.level(Skin::AfternoonTea)) +
         trainingBonus * static_cast<float>(skins.level(Skin::EasterAira));
}

void build(Building building, CampData& camp) {
  // Raised first, so that the jewels, the material and the effects below all go by the new level.
  const int level = ++levelOf(camp, building);
  purse().earn(Currency::Rokkahoju, jewelsForLevel(building, level));
  // The laboratory's level is also the number of the material that it opens.
  if (building == Building::Labo) camp.GetCampMaterialData(level)->is_AutomaticAcquisition = true;
  publishEffects(camp, saved<SkinData>());
}

}  // namespace

const BuildingRow& buildingRow(Building building) {
  return masterTable([] { return readBuildings(); }).at(static_cast<size_t>(building));
}

int& levelOf(CampData& camp, Building building) { return camp.*places[static_cast<size_t>(building)].level; }

float effectAt(Building building, int level, const SkinData& skins) {
  const auto skinLevels = static_cast<float>(skinLevelsFor(building, skins));
  // Growth is counted from 0, so level 1 takes its first value; an unbuilt place has none and
  // counts as 0.
  const auto grown = static_cast<float>(level > 0 ? buildingRow(building).growth.at(level - 1) : 0);
  switch (building) {
    case Building::Bank:
      // Skins raise the doubled value by 5 % a level, and the fraction is dropped: a growth of 101
      // with 5 skin levels gives 252.5, shown and used as 252.
      return std::trunc((1 + bankBonus * skinLevels) * 2 * grown);
    case Building::Goddess:
      // Without the building the skins bring nothing here, unlike at Fortune, where their levels
      // count even at level 0.
      return level > 0 ? grown + skinLevels : 0;
    case Building::Training:
      return std::trunc(trainingFactor(skins) * grown);
    case Building::Fortune:
      // A factor kept to one decimal. A growth of 4 and one skin level make 5 steps of 0.3, so
      // 2.5; with neither it is 1.
      return std::round(10 * (1 + fortuneStep * (grown + skinLevels))) / 10;
    case Building::Inn:
      return 2 * grown;
    case Building::Labo:
      break;
  }
  return grown;
}

// The record keeps the results of these two effects, so this has to run again whenever a level or
// a skin that they depend on changes.
void publishEffects(CampData& camp, const SkinData& skins) {
  const auto effect = [&](Building building) { return effectAt(building, levelOf(camp, building), skins); };
  camp.rareDropMultipleRatio_Fortune = effect(Building::Fortune);
  camp.addMaterialDropValue_InnEffect = static_cast<int>(effect(Building::Inn));
}

int64_t GoldValueToNextLevel(Building building, int level) {
  constexpr int64_t million = 1'000'000;
  const int64_t price = buildingRow(building).price.at(level);
  // Above 100 million the price is rounded down to whole millions: 123,456,789 becomes
  // 123,000,000, while exactly 100 million stays.
  return price > 100 * million ? price / million * million : price;
}

// Takes the level reached, not the one left: with a factor of 5, reaching level 3 gives 15.
int jewelsForLevel(Building building, int level) { return buildingRow(building).jewelFactor * level; }

bool canUpgrade(Building building) {
  const BuildingRow& row = buildingRow(building);
  const int level = levelOf(saved<CampData>(), building);
  // The comparison must stay first, since at the highest level there is no entry in `needs` to
  // read.
  return level < row.highestLevel() && ownsMaterials(row.needs[static_cast<size_t>(level)]) &&
         purse().covers(Currency::Gold, GoldValueToNextLevel(building, level), Funds::Earned);
}

Task<Payment> BuildingUpgrade(Building building, int from) {
  const BuildingRow& row = buildingRow(building);
  // Guards the index into `needs` below, and lets callers pass a finished building without harm.
  if (from >= row.highestLevel()) co_return Lapsed;
  // The offer holds while the record still has the level that the price was made for. If it has
  // risen from 3 to 4 in the meantime, the old price no longer stands.
  const Payment payment =
      co_await spendWithMaterials({.price = {{Currency::Gold, GoldValueToNextLevel(building, from)}},
                                   .label = "BuildingUpgrade_" + row.key,
                                   .funds = Funds::Earned,
                                   .stillOffered = [=] { return levelOf(saved<CampData>(), building) == from; }},
                                  row.needs[static_cast<size_t>(from)]);
  if (payment == Paid) build(building, saved<CampData>());
  co_return payment;
}

}  // namespace mirewell
