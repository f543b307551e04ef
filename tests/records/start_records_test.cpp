// What a start makes of the save records.
#include "game_test.h"
#include "records/character_data.h"
#include "records/menu_data.h"
#include "records/stamina_data.h"

namespace mirewell {
namespace {

using Start = GameTest;

TEST_F(Start, GivesANewPlayerTheFirstValues) {
  start();
  EXPECT_EQ(saved<MenuData>().voiceVolume, 100);
  EXPECT_EQ(saved<OthersData>().trainingCharaNames[1], firstCompanions()[1]);
  EXPECT_EQ(saved<StaminaNewData>().staminaMaxValue, 50);
}

TEST_F(Start, LeavesCompleteRecordsAlone) {
  start();
  saved<MenuData>().voiceVolume = 30;
  saveSoon();
  advance(1);
  close();
  start();
  EXPECT_EQ(saved<MenuData>().voiceVolume, 30);
  for (const auto& record : SaveRecords::current()) EXPECT_FALSE(record->changed()) << record->name();
}

// Saves of the first versions lack characters and characteristics, and two characters have each other's number.
TEST_F(Start, BringsOldCharactersUpToDate) {
  SaveFiles(saveFolder()).store("CharacterSavePath", "CharacterKey", R"({"CharacterDatas":[
      {"characterName":"スー","number":588,"levelHp":7},{"characterName":"ニーナ","number":587}]})");
  start();
  const auto& characters = saved<CharacterData>().CharacterDatas;
  ASSERT_EQ(characters.size(), characterTable().size());
  EXPECT_EQ(characters[0].number, 587);
  EXPECT_EQ(characters[1].number, 588);
  EXPECT_EQ(characters[0].stats[0].level, 7);
  EXPECT_EQ(characters[0].typeOfCharacteristic, "回復力");
  EXPECT_FLOAT_EQ(characters[0].minimumEffectValue, 0.04f);
}

}  // namespace
}  // namespace mirewell
