/*
 * Writes all records into one cloud copy, turns a fetched copy back into a game, and judges
 * whether the present saves look damaged. The same walk, sections(), writes from the live records
 * through PlayedGame and reads into a separate DraftGame. A fetched copy passes through checks for
 * its sections and lists, is then laid over a new game's lists, and is completed before the caller
 * gets it. The health check is independent of this and looks only at the live records.
 */
#include "records/cloud_copy.h"

#include "engine/log.h"
#include "records/camp_data.h"
#include "records/character_data.h"
#include "records/christmas_mission_data.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"
#include "records/equipment_data.h"
#include "records/expedition_data.h"
#include "records/food_production_data.h"
#include "records/limitation_data.h"
#include "records/main_mission_data.h"
#include "records/menu_data.h"
#include "records/others_data.h"
#include "records/party_member.h"
#include "records/scarecrow_data.h"
#include "records/shop_data.h"
#include "records/skin_data.h"
#include "records/stamina_data.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

// In the order in which they are fetched.
constexpr OlderObject objects[] = {
    {"PartyMember", "partyMemberData"},
    {"MainMission", "mainMissionData"},
    {"Limitation", "limitationData"},
    {"Currency", "currencyData"},
    {"Scarecrow", "scarecrowData"},
    {"Stamina", "staminaData"},
    {"DungeonAttack", "dungeonAttackData"},
    {"Shop", "shopData"},
    {"Menu", "menuData"},
    {"ChristmasMission2023", "christmasMission2023Data", true},
    {"Others", "othersData"},
    {"TotalWar", "totalWarData", true},
    {"Skin", "skinData", true},
    {"Expedition", "expeditionData", true},
    {"Equipment", "equipmentData", true},
    {"Food", "foodProductionData", true},
    {"CampMaterial", "campMaterialData", true},
    {"Camp", "campData", true},
    {"Artifact", "artifactData"},
    {"Character", "characterData"},
};

// Offers the same of<Data>() as DraftGame, which lets sections() work on either.
struct PlayedGame {
  template <class Data>
  Data& of() {
    return saved<Data>();
  }
};

// Wraps a walk as an object with a cloud name only. When reading, the walk runs only if the
// section is there, and needSections depends on that.
void section(Fields& f, const char* key, std::function<void(Fields&)> walk) {
  LooseFields loose{std::move(walk)};
  f(nullptr, loose, key);
}

template <class Game>
void sections(Fields& f, Game& game) {
  // Every copy says true. When reading, the value ends in this local and is not used.
  bool certified = true;
  section(f, "passwordData", [&](Fields& inner) { inner(nullptr, certified, "pw_Certification"); });
  f(nullptr, game.template of<PartyMember>(), "partyMemberData");
  f(nullptr, game.template of<MainMissionData>(), "mainMissionData");
  f(nullptr, game.template of<LimitationData>(), "limitationData");
  f(nullptr, game.template of<CurrencyExpData>(), "currencyData");
  f(nullptr, game.template of<ScarecrowNewData>(), "scarecrowData");
  f(nullptr, game.template of<StaminaNewData>(), "staminaData");
  f(nullptr, game.template of<DungeonAttackData>(), "dungeonAttackData");
  f(nullptr, game.template of<ShopData>(), "shopData");
  f(nullptr, game.template of<MenuData>(), "menuData");
  fields(f, game.template of<ChristmasMissionData>());  // names its section itself
  f(nullptr, game.template of<OthersData>(), "othersData");
  f(nullptr, game.template of<TotalWarData>(), "totalWarData");
  f(nullptr, game.template of<SkinData>(), "skinData");
  f(nullptr, game.template of<ExpeditionModelData>(), "expeditionData");
  // CampData is split over two sections, its materials here and its buildings below; both walks
  // work on the same record.
  section(f, "campMaterialData", [&](Fields& inner) { materialFields(inner, game.template of<CampData>()); });
  f(nullptr, game.template of<EquipmentData>(), "equipmentData");
  f(nullptr, game.template of<FoodProductionData>(), "foodProductionData");
  section(f, "campData", [&](Fields& inner) { buildingFields(inner, game.template of<CampData>()); });
  f(nullptr, game.template of<ArtifactData>(), "artifactData");
  f(nullptr, game.template of<CharacterData>(), "characterData");
}

// --- reading ---------------------------------------------------------------------------------------------------------

void needSections(Fields& f) {
  for (const OlderObject& object : objects) {
    // Starts as true for a section that may be missing, so that only a required one can fail. The
    // walk reads nothing and just notes that it was called.
    bool there = object.mayBeMissing;
    section(f, object.section, [&](Fields&) { there = true; });
    if (!there) throw JsonError(std::string("the copy has no ") + object.section);
  }
}

// Throws when one of the two lists that every copy has is not there.
void needLists(const std::string& text) {
  // The artifact list may be empty but must exist. Of the characters, the ".0" demands at least a
  // first entry, as no game is without any.
  for (const char* list : {"artifactData.artifactSerialData_List", "characterData.characterSerialData_List.0"}) {
    if (jsonAt(text, list) == "null") throw JsonError(std::string("the copy has no ") + list);
  }
}

// What becomes of a fetched entry whose key a new game does not have.
enum class Unknown { Dropped, Added };

template <class Entry>
void takeEntry(Entry& local, const Entry& fetched) {
  local = fetched;
}
// The copy does not carry all of a character; the rest is as in a new game.
void takeEntry(CharacterModel& local, const CharacterModel& fetched) {
  // Writing and reading back under cloud names touches just the fields that have one. The buffed
  // stats, for example, have none and keep the new game's value; a plain assignment would replace
  // them with the fetched character's defaults.
  fromJson(toJson(fetched, Names::Cloud), local, Names::Cloud);
}

// Lays the fetched entries over a new game's, in the player's order. Of two with one key the later one holds.
template <class Entry, class Key>
void layOver(std::vector<Entry>& fetched, std::vector<Entry> fresh, Key Entry::*key, Unknown unknown) {
  std::vector<Entry> merged;
  for (const Entry& entry : fetched) {
    // The first appearance of a key decides the place, the last one the content. Fetched keys 3,
    // 1, 3 over a new game's 1, 2, 3 give 3, 1, 2, with the later 3's values.
    if (!lookUp(merged, key, entry.*key)) {
      const Entry* known = lookUp(fresh, key, entry.*key);
      if (!known && unknown == Unknown::Dropped) continue;
      // Starting from the new game's entry gives takeEntry something to keep where the copy
      // carries nothing.
      merged.push_back(known ? *known : entry);
    }
    // Looked up anew, since push_back may have moved the entries.
    takeEntry(*lookUp(merged, key, entry.*key), entry);
  }
  // What is left are the entries the copy lacks; they follow at the end in the new game's order.
  std::erase_if(fresh, [&](const Entry& entry) { return lookUp(merged, key, entry.*key) != nullptr; });
  merged.insert(merged.end(), fresh.begin(), fresh.end());
  fetched = std::move(merged);
}

void matchLists(DraftGame& game) {
  DraftGame fresh;
  const auto match = [&]<class Data, class List>(List Data::*list, auto key, Unknown unknown) {
    layOver(game.of<Data>().*list, fresh.of<Data>().*list, key, unknown);
  };
  using enum Unknown;
  using Food = FoodProductionData;
  // Goes by name, which identifies a character even where the number is wrong. Unknown names must
  // go, since followTable throws on them.
  match(&CharacterData::CharacterDatas, &CharacterModel::characterName, Dropped);
  match(&ExpeditionModelData::expeditionModelDatas, &ExpeditionModel::diffName, Dropped);
  match(&CampData::campMaterialModelDatas, &CampMaterialModel::materialName, Dropped);
  // Gear is gained in play, so a serial number that a new game lacks is normal and the entry
  // stays.
  match(&EquipmentData::equipmentDatas, &EquipmentDataModel::serialNumber, Added);
  match(&EquipmentData::gemDatas, &GemDataModel::serialNumber, Added);
  match(&Food::foodProductionSectionDataModels, &FP_SectionDataModel::sectionNo, Added);
  match(&Food::foodDataModels, &FP_FoodDataModel::foodName, Added);
  match(&Food::breakObjectDataModels, &BreakObjectDataModel::breakObjectID, Added);
  match(&Food::facilityDataModels, &FP_FacilityDataModel::facilityNo, Added);
  match(&Food::seatedCharacterNameModels, &FP_SeatedCharacterNameModel::orderNumber, Added);
  // The list is emptied as it is taken out, so that addArtifacts does not meet the same artifacts
  // already in place.
  game.addArtifacts(std::exchange(game.of<ArtifactData>().ArtifactDatas_Acquired, {}));
}

// --- health ----------------------------------------------------------------------------------------------------------

constexpr int daysOfNewUser = 2;
// The number is also written out in the messages of firstSignOfDamage, as the 2 above is in
// CheckSaveDataHealth; change them together.
constexpr int daysToHaveBegunEverything = 15;

// One negative amount is enough, however large the others are.
bool anyDebt(const CurrencyExpData& c) {
  return std::min<int64_t>({c.freeGold, c.free_RainbowCrystal, c.totalStone, c.freeDragonSand, c.freeOblivionMushroom,
                            c.freeProtectionStone, c.freeRokkahoju, c.evilDragonScale, c.evilDragonFang,
                            c.evilDragonSpiritStone, c.blueSpriteStone}) < 0;
}

// The first thing that speaks for a damaged game; empty when nothing does. What a player has never begun is no damage,
// so some signs count only when another place still knows of the beginning. No artifacts are no sign: all can be given
// back.
std::string firstSignOfDamage(int days) {
  // Before this day, empty food data and the signs that rest on missions or ranks are not counted.
  const bool settled = days >= daysToHaveBegunEverything;
  const std::string since = " (PlayDays(" + std::to_string(days) + ") >= 15)";
  const EquipmentData& gear = saved<EquipmentData>();
  const FoodProductionData& food = saved<FoodProductionData>();
  const int mostStamina = saved<StaminaNewData>().staminaMaxValue;
  const int floor = saved<DungeonAttackData>().highest_Reached_Floor;
  const int64_t damage = saved<TotalWarData>().highestTotalDamage;
  const MainMissionData& missions = saved<MainMissionData>();
  const bool raisedStamina = missions.rank_ReachNewFloorMission > 1 || missions.rank_Get_CharacterMission > 1;
  const bool hurtTheDragon = saved<TotalWarData>().highestPurificationRank > 1;  // the first rank is anybody's
  const bool enteredDungeon = missions.reach_New_Floor_Count_Mission > 0;
  // All conditions and messages are worked out first, and the order then decides which is
  // reported: with no characters and a negative currency, only the characters are named.
  const std::pair<bool, std::string> signs[] = {
      {saved<CharacterData>().CharacterDatas.empty(), "CharacterData is Empty or Null"},
      {saved<ExpeditionModelData>().expeditionModelDatas.empty(), "ExpeditionData is Empty"},
      {saved<CampData>().campMaterialModelDatas.empty(), "CampMaterialData is Empty"},
      {gear.equipmentDatas.empty() || gear.gemDatas.empty(), "EquipmentData or GemData is Empty"},
      {settled &&
           (food.foodDataModels.empty() || food.breakObjectDataModels.empty() || food.facilityDataModels.empty()),
       "FoodProductionData is Empty" + since},
      {anyDebt(saved<CurrencyExpData>()), "CurrencyData is Negative or Null"},
      {saved<ScarecrowNewData>().scarecrow_Left_Rank <= 0, "Left Scarecrow Level is 0 or Null"},
      {settled && raisedStamina && mostStamina <= 50,
       fill("StaminaMax({0}) <= 50", {std::to_string(mostStamina)}) + since},
      {settled && hurtTheDragon && damage <= 0,
       fill("TotalWarData.htD_TW({0}) <= 0", {std::to_string(damage)}) + since},
      {settled && enteredDungeon && floor < 1, fill("DungeonAttackData.hRF({0}) < 1", {std::to_string(floor)}) + since},
  };
  // The pointer leads into the local array, so the message is copied out before returning.
  const auto* sign = lookUp(signs, &std::pair<bool, std::string>::first, true);
  return sign ? sign->second : "";
}

}  // namespace

std::string CreateAllSaveDataInstance() {
  PlayedGame game;
  return toJson(LooseFields{[&](Fields& f) { sections(f, game); }}, Names::Cloud);
}

DraftGame Deserialize_AllSaveData(const std::string& text) {
  DraftGame game;
  LooseFields copy{[&](Fields& f) {
    // Goes before the reading, so that a copy without a required section is refused before any
    // record is filled.
    needSections(f);
    sections(f, game);
  }};
  fromJson(text, copy, Names::Cloud);
  // Without this check, matchLists would fill a missing character list from a new game, and the
  // loss would go unnoticed.
  needLists(text);
  matchLists(game);
  // Comes after the lists are matched, so that it works on merged entries and not on the partial
  // ones of the copy.
  game.complete();
  return game;
}

std::span<const OlderObject> olderObjects() { return objects; }

DataHealth CheckSaveDataHealth() {
  const int days = saved<OthersData>().totalLoginDays;
  // Damage is looked for before the days are, so even a player on day 1 can be reported as
  // corrupted. Without a sign, day 2 still gives NewUser and day 3 gives Healthy.
  if (const std::string sign = firstSignOfDamage(days); !sign.empty()) return {DataHealthState::Corrupted, sign};
  if (days > daysOfNewUser) return {DataHealthState::Healthy, "OK"};
  return {DataHealthState::NewUser, fill("PlayDays({0}) <= 2", {std::to_string(days)})};
}

}  // namespace mirewell
