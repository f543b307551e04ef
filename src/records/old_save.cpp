/*
 * Turns the text of the old single file into a DraftGame. `readOldSave` hands `fromJson` a walk
 * over the file: the character list comes first and decides whether there is a game at all, then
 * the other records are filled. Some go through their own `fields` under the old list's key,
 * others key by key because they lay loose in the file. Character ids are translated through a
 * table in a start file. `complete` runs last, when all records are filled.
 */
#include "records/old_save.h"

#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"
#include "records/limitation_data.h"
#include "records/main_mission_data.h"
#include "records/menu_data.h"
#include "records/others_data.h"
#include "records/party_member.h"
#include "records/scarecrow_data.h"
#include "records/shop_data.h"
#include "records/stamina_data.h"

namespace mirewell {

void fields(Fields& f, ArtifactModel& artifact);  // the old file has the same ten

namespace {

// Shared by `readShop` and `withoutPassword`, so that what is read as the password is also what
// gets blanked.
constexpr const char* passwordKey = "GS2AccountPass";

// The old file does not name its characters. It knows them by ids, which differed from build to build.
struct CharacterIds {
  std::string name;
  std::vector<std::string> ids;
};
void fields(Fields& f, CharacterIds& row) {
  f("name", row.name);
  f("ids", row.ids);
}

// Each name is checked against the master table here, which is what lets `characterWithId`
// dereference its row without a test.
std::vector<CharacterIds> readCharacterIds() {
  constexpr const char* file = "start/old_saves.json";
  auto rows = readTable<CharacterIds>(file, "characters");
  for (const CharacterIds& row : rows) needKnown(characterRow(row.name), file, row.name, row.name, "the characters");
  return rows;
}

// Searches row by row, so an id listed under two names goes to the earlier one. An unknown id
// throws and ends the whole reading, rather than dropping a character without a word.
const CharacterRow& characterWithId(const std::string& id) {
  for (const auto& [name, ids] : masterTable([] { return readCharacterIds(); })) {
    if (std::ranges::count(ids, id) > 0) return *characterRow(name);
  }
  throw JsonError("no character has the id \"" + id + "\"");
}

// What the file does not hold of a character is as the master table says.
struct OldCharacter {
  CharacterModel model;
};
// The order matters. The id picks the master row, `newCharacter` replaces the whole model with
// that row's starting state, and only then are the stored values laid over it. Reading the values
// earlier would lose them.
void fields(Fields& f, OldCharacter& old) {
  std::string id;
  f("id", id);
  const CharacterRow& row = characterWithId(id);
  old.model = newCharacter(row);
  fields(f, old.model);
  // Set last, so that the name is the master table's whatever the walk over the model left there.
  old.model.characterName = row.name;
}

// False when the file has no such list.
bool readCharacters(Fields& f, CharacterData& data) {
  // Tells a missing list from an empty one. If the key is absent, the nameless entry is still in
  // front and the result is false; an empty list leaves `all` empty and counts as a game. Entries
  // that were read have their master row's name.
  std::vector<OldCharacter> all(1);  // without a name, unless the list takes its place
  f("Get_Character_List_Save", all);
  if (!all.empty() && all.front().model.characterName.empty()) return false;
  // Overwrites only the characters in the list; the rest stay as the draft had them. `data` must
  // already hold an entry for each listed name.
  for (const auto& [model] : all) *data.GetCharacterDataWithName(model.characterName) = model;
  return true;
}

// Most records lay in a list of their own, as its first entry.
void readFirst(Fields& f, const char* key, std::function<void(Fields&)> walk) {
  // A one-element array stands in for the list, so `walk` is applied to the entry inside it and
  // not to the file's top level.
  std::array first{LooseFields{std::move(walk)}};
  f(key, first);
}

template <class Data>
void readWhole(Fields& f, const char* key, Data& data) {
  readFirst(f, key, [&](Fields& entry) { fields(entry, data); });
}

// The times are spread out: one lies in the list's entry, the other three loose in the file. They
// are gathered as texts first, because the record's own field list expects them under other names.
void readStamina(Fields& f, StaminaNewData& stamina) {
  std::string updated, login, loginBefore, paidUntil;
  readFirst(f, "StaminaData_List_Save", [&](Fields& entry) {
    fields(entry, stamina);
    entry("lastStaminaUpdateTime", updated);
  });
  f("gs2LoginTime_Save", login);
  f("lastGS2LoginTime_Save", loginBefore);
  f("LastGetExpTime_Save", paidUntil);
  const LooseFields underTodaysNames{[&](Fields& times) {
    times("lastStaminaUpdateTime_String", updated);
    times("gs2LoginTime_String", login);
    times("lastGS2LoginTime_String", loginBefore);
    times("lastGetExpTime_String", paidUntil);
  }};
  // Writes the four texts as a small JSON object and reads it back through the record's own field
  // list, so the times are parsed by the same rules as in a current save. The values taken from
  // the entry before are not named in it and stay.
  fromJson(toJson(underTodaysNames), stamina);
}

// The volumes in the list were never kept up to date.
void readMenu(Fields& f, MenuData& menu) {
  int music = menu.BGMVolume, effects = menu.SEVolume;
  f("BGMVolumeSetting_Save", music);
  f("SEVolumeSetting_Save", effects);
  readFirst(f, "MenuData_List_Save", [&](Fields& entry) {
    fields(entry, menu);
    // Must follow `fields`, which has just put the list's volumes in: with 60 in the list and 30
    // under the loose key, 30 stays. The voice volume is still the list's.
    menu.BGMVolume = music;
    menu.SEVolume = effects;
  });
}

void readShop(Fields& f, ShopData& shop) {
  f("GS2AccountUserID", shop.gs2AccountUserID);
  f(passwordKey, shop.gs2AccountPass);
  f("is_Received_Daily_Bonus_SaveData", shop.is_Received_Daily_Bonus);
  f("LastLoginDate_Save", shop.lastLoginDate);
}

void readDungeon(Fields& f, DungeonAttackData& dungeon) {
  f("highest_Reached_Floor_Save", dungeon.highest_Reached_Floor);
  f("the_Goal_Floor_Save", dungeon.the_Goal_Floor);
  f("consume_Stamina_Value_Save", dungeon.consume_Stamina_Value);
  f("is_Limitation_Enable_Save", dungeon.is_Limitation_Enable);
  f("AutoModeFlag_Save", dungeon.is_AutoModeActive);
  f("is_FloorSkipFlag_Save", dungeon.is_DungeonSkipActive);
  f("is_ChangedSkipFloor_Save", dungeon.is_ChangedSkipFloor);
}

void readOthers(Fields& f, OthersData& others) {
  // Not read from the file: no key below fills it, so each game read from an old save starts with
  // this version.
  others.dataVersion = "1.0.41";
  f("RestoreCount_Save", others.restoreCount);
  f("Artifact_is_ConsumeDS_Save", others.is_ConsumeDS);
  f("is_ConsumeOM1_Save", others.is_ConsumeOM);
  f("R5LimitCount_Save", others.r5LimitCount);
  f("Gacha_Stone_Amount_SaveData", others.gachaStoneAmount);
  f("Home_Standing_CharacterName", others.standingCharaName);
  f("DungeonGameSpeed_Save", others.gameSpeed);
  f("LevelUpBurstData_Save", others.levelUpBurst);
  f("AgreementTermsAndPrivacyPolicy_Save", others.is_AgreedTerms);
  f("OpeningComicReadFlag_SaveData", others.is_OpeningComicRead);
  f("is_ReadTutorial_BeginningPart_Save", others.is_ReadTutorial_BeginningPart);
  f("is_ReadTutorial_DungeonAttackPart_Save", others.is_ReadTutorial_DungeonAttackPart);
  f("is_ReadTutorial_HomePart_Save", others.is_ReadTutorial_HomePart);
  f("is_ReadTutorial_PartyPart_Save", others.is_ReadTutorial_PartyPart);
  f("is_ReadTutorial_MirewellPart_Save", others.is_ReadTutorial_MirewellPart);
  for (size_t i = 0; i < bookMissionCount; ++i) {
    // The middle part is shared with the current save and only the ending differs: "ReceiveRC"
    // gives "is_Clear_ReceiveRC_Save" and "is_Received_ReceiveRC_Save".
    const std::string name = storedName(static_cast<BookMission>(i)) + "_Save";
    f(("is_Clear_" + name).c_str(), others.bookMissions[i].cleared);
    f(("is_Received_" + name).c_str(), others.bookMissions[i].received);
  }
}

void readTheRest(Fields& f, DraftGame& game) {
  std::vector<ArtifactModel> artifacts;
  f("Get_Artifact_List_Save", artifacts);
  game.addArtifacts(artifacts);
  readWhole(f, "ItemExpData_List_Save", game.of<CurrencyExpData>());
  readWhole(f, "CharaNameInFrame_List_Save", game.of<PartyMember>());
  readWhole(f, "MainMissionCountData_List_Save", game.of<MainMissionData>());
  readWhole(f, "LimitationCounter_List_Save", game.of<LimitationData>());
  readWhole(f, "ScarecrowData_Save", game.of<ScarecrowNewData>());
  readStamina(f, game.of<StaminaNewData>());
  readDungeon(f, game.of<DungeonAttackData>());
  readShop(f, game.of<ShopData>());
  readOthers(f, game.of<OthersData>());
  readMenu(f, game.of<MenuData>());
}

}  // namespace

std::optional<DraftGame> readOldSave(const std::string& text) {
  DraftGame game;
  bool holdsGame = false;
  // The walk runs inside `fromJson`, so holdsGame means nothing before that call returns. Without
  // the character list no other record is read.
  LooseFields file{[&](Fields& f) {
    holdsGame = readCharacters(f, game.of<CharacterData>());
    if (holdsGame) readTheRest(f, game);
  }};
  fromJson(text, file);
  if (!holdsGame) return std::nullopt;
  game.complete();
  return game;
}

std::string withoutPassword(const std::string& text) {
  std::string password;
  LooseFields file{[&](Fields& f) { f(passwordKey, password); }};
  fromJson(text, file);
  // A text with no password, or an empty one, is returned unchanged, character for character.
  return password.empty() ? text : withJsonAt(text, passwordKey, "");
}

}  // namespace mirewell
