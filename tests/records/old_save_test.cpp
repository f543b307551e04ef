// The single file of the first version.
#include "records/old_save.h"

#include <map>

#include "engine/files.h"
#include "game_test.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"
#include "records/menu_data.h"
#include "records/party_member.h"
#include "records/player_data.h"
#include "records/shop_data.h"
#include "records/stamina_data.h"

namespace mirewell {
namespace {

// Each part has its trap. One character is known by a number and one by a name, the gold doesn't
// fit into 32 bits, a second gold entry must not count, one artifact was never acquired, and the
// music volume is stored twice with different values.
constexpr const char* oldGame = R"({
  "Get_Character_List_Save": [
    {"id": "1939047252129528646", "is_Character_Get": true, "maxHp": 2400, "levelHp": 40},
    {"id": "Tsubaki", "is_Character_Get": true, "main_Skill_Level": 7}],
  "Get_Artifact_List_Save": [
    {"artifact_Name": "トールハンマー", "artifact_Rank": "B", "is_artifact_Get": true, "artifact_Level": 7},
    {"artifact_Name": "ドラウプニル", "artifact_Rank": "C"}],
  "ItemExpData_List_Save": [{"freeGold": 5000000000}, {"freeGold": 1}],
  "CharaNameInFrame_List_Save": [{"is_No1_Party_Formation": false, "is_No2_Party_Formation": true,
                                  "charaName_1stFrame_No2_Formation": "オリエル"}],
  "StaminaData_List_Save": [{"staminaMaxValue": 180}], "lastGS2LoginTime_Save": "1970-01-01 00:01:00",
  "MenuData_List_Save": [{"BGMVolume": 5}], "BGMVolumeSetting_Save": 73.9,
  "highest_Reached_Floor_Save": 250, "AgreementTermsAndPrivacyPolicy_Save": true})";

class OldSave : public GameTest {
 protected:
  std::string path() { return saveFolder() + "/SaveFile.es3"; }
  // Maps each file under the save folder to its content, so that comparing two of these maps shows
  // a file that was added, removed or changed.
  std::map<std::string, std::string> files() {
    std::map<std::string, std::string> all;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(saveFolder())) {
      if (entry.is_regular_file()) all[entry.path()] = readFile(entry.path());
    }
    all.erase(saveFolder() + "/diagnostics.log");  // stands in for the crash reports, which do hear of it
    return all;
  }
};

TEST_F(OldSave, OpensAsTodaysGameOnce) {
  // The old file has to lie there before the start, as that is when it is looked for.
  replaceFile(path(), oldGame);
  start();
  const CharacterModel& oriel = *saved<CharacterData>().GetCharacterDataWithName("オリエル");
  EXPECT_TRUE(oriel.is_Character_Get);
  EXPECT_EQ(oriel.stat(StatKind::MaxHp).level, 40);
  // Only the level is taken over. The base has to be that of the table row, whatever maxHp the old
  // file gives.
  EXPECT_EQ(oriel.stat(StatKind::MaxHp).base, oriel.row().hp);
  EXPECT_EQ(saved<CharacterData>().GetCharacterDataWithName("ツバキ")->main_Skill_Level, 7);
  // The second artifact has no is_artifact_Get and must not be counted as acquired.
  EXPECT_EQ(saved<ArtifactData>().ArtifactDatas_Acquired.size(), 1u);
  EXPECT_EQ(saved<ArtifactData>().GetArtifactData(19)->artifact_Level, 7);
  EXPECT_EQ(saved<CurrencyExpData>().freeGold, 5'000'000'000);
  // The second formation was the active one, so the front party has to come from its frames and
  // not from those of the first.
  EXPECT_EQ(saved<PartyMember>().frontParty()[0], "オリエル");
  EXPECT_EQ(saved<StaminaNewData>().staminaMaxValue, 180);
  // One minute after the start of 1970. The result is exact only if the stored time is read as
  // UTC, whatever the time zone of the machine.
  EXPECT_EQ(saved<StaminaNewData>().lastGS2LoginTime, 60 * msPerSecond);
  // The volume with a key of its own wins over the 5 in the menu list, and its fraction is cut
  // off: 73.9 becomes 73.
  EXPECT_EQ(saved<MenuData>().BGMVolume, 73);
  EXPECT_EQ(saved<DungeonAttackData>().highest_Reached_Floor, 250);

  // Today's records now hold 7. If the next start took the old file again, the gold would be back
  // at 5,000,000,000, far above the limit below. The old file itself has to stay as it was, byte
  // for byte.
  saved<CurrencyExpData>().freeGold = 7;
  saveSoon();
  close();
  startAndEnter();
  EXPECT_LT(saved<CurrencyExpData>().freeGold, 1'000'000);
  EXPECT_EQ(readFile(path()), oldGame);
}

// Without any one of them the game comes out otherwise.
TEST_F(OldSave, EachOfItsKeysIsRead) {
  // The values are pieces of JSON that are pasted in as they stand, so texts bring their own
  // quotes. Each has to differ from what the game has without it, or leaving it out would change
  // nothing and the test would fail.
  std::map<std::string, std::string> keys{
      {"Get_Artifact_List_Save", R"([{"artifact_Name": "トールハンマー", "is_artifact_Get": true}])"},
      {"ItemExpData_List_Save", R"([{"freeGold": 7}])"},
      {"CharaNameInFrame_List_Save", R"([{"charaName_6thFrame_No1_Formation": "ツバキ"}])"},
      {"MainMissionCountData_List_Save", R"([{"kill_Boss_Count_Mission": 7}])"},
      {"LimitationCounter_List_Save", R"([{"clear_Difficulty_Limitation": 7}])"},
      {"ScarecrowData_Save", R"([{"scarecrow_Rank": 7}])"},
      {"StaminaData_List_Save", R"([{"lastStaminaUpdateTime": "2023-01-31 14:59:59"}])"},
      {"MenuData_List_Save", R"([{"is_Clicked_OfficialTwitterLink": true}])"}};
  for (const char* time : {"gs2LoginTime_Save", "lastGS2LoginTime_Save", "LastGetExpTime_Save"}) {
    keys[time] = R"("2023-01-31 14:59:59")";
  }
  for (const char* text : {"GS2AccountUserID", "GS2AccountPass", "Home_Standing_CharacterName"}) keys[text] = R"("x")";
  for (const char* number :
       {"LastLoginDate_Save", "BGMVolumeSetting_Save", "SEVolumeSetting_Save", "highest_Reached_Floor_Save",
        "the_Goal_Floor_Save", "consume_Stamina_Value_Save", "RestoreCount_Save", "R5LimitCount_Save",
        "Gacha_Stone_Amount_SaveData", "DungeonGameSpeed_Save", "LevelUpBurstData_Save"}) {
    keys[number] = "7";
  }
  for (const char* flag :
       {"is_Received_Daily_Bonus_SaveData", "is_Limitation_Enable_Save", "AutoModeFlag_Save", "is_FloorSkipFlag_Save",
        "is_ChangedSkipFloor_Save", "Artifact_is_ConsumeDS_Save", "is_ConsumeOM1_Save",
        "AgreementTermsAndPrivacyPolicy_Save", "OpeningComicReadFlag_SaveData", "is_ReadTutorial_BeginningPart_Save",
        "is_ReadTutorial_DungeonAttackPart_Save", "is_ReadTutorial_HomePart_Save", "is_ReadTutorial_PartyPart_Save",
        "is_ReadTutorial_MirewellPart_Save", "is_Clear_ReceiveRC_Save", "is_Received_ReceiveRC_Save"}) {
    keys[flag] = "true";
  }

  start();
  // Puts together an old save without one key, reads it and strings the resulting records into one
  // text. The character list is always there, so each further key can follow a comma. An empty
  // name matches no key and leaves nothing out.
  const auto readWithout = [&](const std::string& left) {
    std::string text = R"({"Get_Character_List_Save": [{"id": "Tsubaki"}])", game;
    for (const auto& [key, value] : keys) {
      if (key != left) text += ", \"" + key + "\": " + value;
    }
    DraftGame old = *readOldSave(text + "}");
    // If it stayed, no two readings would be equal, and a key that is no longer read would go
    // unnoticed.
    old.of<ShopData>().installation.clear();  // made up at each reading
    // The running game only lends its list of records, which gives the same order each time. A
    // record that the draft doesn't hold is passed over.
    for (const auto& record : SaveRecords::current()) {
      if (const PlayerDataBase* found = old.find(*record)) game += found->ExportJson();
    }
    return game;
  };
  const std::string whole = readWithout("");
  // An expectation and not an assertion, so one run names all the keys that are lost.
  for (const auto& [key, value] : keys) EXPECT_FALSE(readWithout(key) == whole) << key << " is no longer read";
}

TEST_F(OldSave, OneThatCannotBeReadWhollyIsLeftAlone) {
  // An id of 42, a number and then an object where a list belongs, a text cut off after 400 bytes,
  // bytes that are no JSON, and an empty file.
  for (const std::string& text :
       {withJsonAt(oldGame, "Get_Character_List_Save.1.id", "42"), withJsonAt(oldGame, "ItemExpData_List_Save", "3"),
        withJsonAt(oldGame, "Get_Character_List_Save", R"({"value":[]})"), std::string(oldGame).substr(0, 400),
        std::string("\x01\x02 masked"), std::string()}) {
    replaceFile(path(), text);
    const auto before = files();
    start();
    advance(1);
    EXPECT_TRUE(shown("TitleSomeError")) << text;
    close();
    // Compared after closing, so a save on the way out would show too. Neither the old file may
    // change nor a new record appear beside it, since a fresh game saved here could hide the old
    // one at the next start.
    EXPECT_EQ(files(), before);
  }
}

TEST_F(OldSave, IsCopiedForSupportWithoutItsPassword) {
  // The key stays and only its value is emptied; the other members come through unchanged.
  EXPECT_EQ(withoutPassword(R"({"GS2AccountPass":"secret","a":1})"), R"({"GS2AccountPass":"","a":1})");
  // A text that can't be parsed is refused. Handing it back as it is would let the password
  // through.
  EXPECT_THROW(withoutPassword("GS2AccountPass secret"), JsonError);
}

}  // namespace
}  // namespace mirewell
