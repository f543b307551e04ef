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
#include "records/stamina_data.h"

namespace mirewell {
namespace {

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
  std::string path() { return saveFolder() + "/" + oldSaveFile; }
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
  replaceFile(path(), oldGame);
  start();
  const CharacterModel& oriel = *saved<CharacterData>().GetCharacterDataWithName("オリエル");
  EXPECT_TRUE(oriel.is_Character_Get);
  EXPECT_EQ(oriel.stat(StatKind::MaxHp).level, 40);
  EXPECT_EQ(oriel.stat(StatKind::MaxHp).base, oriel.row().hp);
  EXPECT_EQ(saved<CharacterData>().GetCharacterDataWithName("ツバキ")->main_Skill_Level, 7);
  EXPECT_EQ(saved<ArtifactData>().ArtifactDatas_Acquired.size(), 1u);
  EXPECT_EQ(saved<ArtifactData>().GetArtifactData(19)->artifact_Level, 7);
  EXPECT_EQ(saved<CurrencyExpData>().freeGold, 5'000'000'000);
  EXPECT_EQ(saved<PartyMember>().frontParty()[0], "オリエル");
  EXPECT_EQ(saved<StaminaNewData>().staminaMaxValue, 180);
  EXPECT_EQ(saved<StaminaNewData>().lastGS2LoginTime, 60 * msPerSecond);
  EXPECT_EQ(saved<MenuData>().BGMVolume, 73);
  EXPECT_EQ(saved<DungeonAttackData>().highest_Reached_Floor, 250);

  saved<CurrencyExpData>().freeGold = 7;
  saveSoon();
  close();
  startAndEnter();
  EXPECT_LT(saved<CurrencyExpData>().freeGold, 1'000'000);
  EXPECT_EQ(readFile(path()), oldGame);
}

TEST_F(OldSave, OneThatCannotBeReadWhollyIsLeftAlone) {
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
    EXPECT_EQ(files(), before);
  }
}

TEST_F(OldSave, IsCopiedForSupportWithoutItsPassword) {
  EXPECT_EQ(withoutPassword(R"({"GS2AccountPass":"secret","a":1})"), R"({"GS2AccountPass":"","a":1})");
  EXPECT_THROW(withoutPassword("GS2AccountPass secret"), JsonError);
}

}  // namespace
}  // namespace mirewell
