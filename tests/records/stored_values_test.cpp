// What a save holds beside the player's own doing: values that follow from the tables and the rules.
#include <map>
#include <regex>
#include <set>

#include "backend/backend_test.h"
#include "characters/artifact_buffs.h"
#include "characters/battle_status.h"
#include "characters/equipment_buffs.h"
#include "characters/growth.h"
#include "characters/growth_steps.h"
#include "characters/options.h"
#include "home/scarecrows.h"
#include "mirewell/well.h"
#include "records/camp_data.h"
#include "records/cloud_copy.h"
#include "records/dungeon_attack_data.h"
#include "records/main_mission_data.h"
#include "records/player_data.h"

namespace mirewell {
namespace {

// The records' fields in the order of the text, each with its value.
std::vector<std::pair<std::string, std::string>> fieldsOf(const std::string& json) {
  // A value is a quoted string or a run of plain characters, so a key that holds an object or a
  // list is passed over: {"a":{"b":1}} gives just b with 1. The values keep their quotes.
  static const std::regex field(R"x("(\w+)":("[^"]*"|[^",\[{}]+))x");
  std::vector<std::pair<std::string, std::string>> all;
  for (std::sregex_iterator found(json.begin(), json.end(), field), end; found != end; ++found) {
    all.emplace_back((*found)[1], (*found)[2]);
  }
  return all;
}

// Compares whole games as text. wholeGame() maps each record's name to its exported JSON, and
// playLong() makes a game in which the derived values have something to follow from.
class StoredValues : public BackendTest {
 protected:
  // Gives the model inside the live record, so what is assigned through it is what save() writes.
  static CharacterModel& character(const char* name) { return *saved<CharacterData>().GetCharacterDataWithName(name); }
  static std::map<std::string, std::string> wholeGame() {
    std::map<std::string, std::string> all;
    for (const auto& record : SaveRecords::current()) all[record->name()] = record->ExportJson();
    return all;
  }

  // Something of everything that grows.
  void playLong() {
    int64_t exp = 1'000'000'000'000;
    for (const char* name : {"ユイナ", "クェンナ", "ツバキ", "アイラ"}) {
      CharacterModel& c = character(name);
      c.is_Character_Get = true;
      c.reincarnationCount = 1;
      for (int press = 0; press < 4; ++press) pressLevelUp(c, StatKind::MaxHp, 10, exp);
      pressLevelUp(c, StatKind::Attack, 5, exp);
      pressLevelUp(c, StatKind::CriticalRatio, 10, exp);
      for (int slot = 0; slot < 4; ++slot) openOption(c, world().random);
      redrawOptions(c, OptionMode::Enhance, world().random);
      // The inner call runs first, and its result goes into the limit break. The outcome has to be
      // assigned back to reach the record.
      c = afterGrowth(GrowthWay::LimitBreak, afterGrowth(GrowthWay::EnhanceCharacteristic, c));
    }
    ArtifactData& artifacts = saved<ArtifactData>();
    for (const ArtifactRow& row : artifactTable()) {
      // Numbers divisible by three stay unowned, so both states occur in the save. Number 4 is
      // owned at level 5, number 6 is not owned and keeps its level.
      if (row.number % 3 > 0) setLevel(*artifacts.GetArtifactData(row.number), 1 + row.number % 20);
      artifacts.GetArtifactData(row.number)->is_artifact_Get = row.number % 3 > 0;
    }
    // The loop has set levels and ownership directly, so the step that follows a load is run here
    // by hand.
    afterLoad(artifacts);
    // Spreads the levels from 1 to 10: serial number 20 gets level 1, 29 gets level 10.
    for (EquipmentDataModel& piece : saved<EquipmentData>().equipmentDatas)
      setLevel(piece, piece.serialNumber % 10 + 1);
    purse().earn(Currency::Gold, 1'000'000'000);
    finish(upgradeScarecrow(Scarecrow::Left, saved<ScarecrowNewData>().scarecrow_Rank));
    // The save comes last, as the tests start the game again and read all of this back from the
    // files.
    finish(save());
  }
};

TEST_F(StoredValues, FollowATableThatIsTunedAndStayAsTheyAreOtherwise) {
  start();
  playLong();
  const auto sound = wholeGame();
  start();
  // A plain reload must give the same text first. Otherwise a difference further down could not be
  // blamed on the changed values.
  EXPECT_EQ(wholeGame(), sound);

  // As if each of these had another value when the game was saved.
  const std::regex fromTables(
      R"x("(number|rarity|charaAttribute|base_\w+|maxHp|hp|attack|defence|criticalRatio|levelUp\w+|initialExp|)x"
      R"x(expNext\w+|\w+Speed|longRangeChara_Ray|cost|summonDelayTime|\w+Skill_Current\w+|characteristicEffectValue|)x"
      R"x(minimumEffectValue|typeOfCharacteristic|optionValue_\w+|current_Buff_\w+|next_Buff_\w+|)x"
      R"x(increasedValuePerLevel|currentEffectValue|effectValue|recoveryValuePerSeconds|maxVitality)":[^,}]+)x");
  // The game is closed whenever a file is exchanged, so that the next start has to read it.
  close();
  for (const char* name :
       {"CharacterData", "ArtifactData", "EquipmentData", "ScarecrowNewData", "FoodProductionData"}) {
    SCOPED_TRACE(name);
    start();
    // The file's name and key are asked of the running game, which is then closed before the file
    // is overwritten.
    const RecordNames names = SaveRecords::current().named(name).names();
    close();
    // Each listed key gets the value 7, so "attack":123 becomes "attack":7, while keys outside the
    // list keep theirs. The text is made from the sound game each time, not from the previous
    // round.
    SaveFiles(saveFolder()).store(names.file, names.key, std::regex_replace(sound.at(name), fromTables, "\"$1\":7"));
    start();
    // Equality proves two things at once: the sevens were replaced by what the tables give, and
    // nothing else moved.
    EXPECT_EQ(SaveRecords::current().named(name).ExportJson(), sound.at(name));
    close();
  }
}

TEST_F(StoredValues, OfTheRulesAreToldToo) {
  start();
  playLong();
  saved<CampData>().buildingLevel_Training = 1;
  saved<DungeonAttackData>().is_Limitation_Enable = true;
  saved<LimitationData>().character_Attack_Down.value = 0.5f;
  // The rules are changed above and the stored results are read below, so the save has to lie
  // between them.
  finish(save());
  const CharacterModel& yuina = character("ユイナ");
  // Works the status out afresh from the same belongings and limitation; the attack stored with
  // the character must agree with it.
  const StatValues status = battleStatus(yuina, belongings(), {}, {limitation()});
  EXPECT_EQ(yuina.stat(StatKind::Attack).buffed, status.attack);
  // The limitation of 0.5 outweighs what the belongings add, so the stored value cannot be the
  // bare one by accident.
  EXPECT_LT(status.attack, battleStatus(yuina).attack);
  EXPECT_EQ(character("ロロ").stat(StatKind::Attack).buffed, 0) << "not owned";
  EXPECT_EQ(saved<OthersData>().gachaStoneAmount, artifactWell().drawPrice());
  EXPECT_EQ(saved<MainMissionData>().get_Character_Count_Mission, 7) << "without the heroine";
  // One limit break for each of the four characters in playLong().
  EXPECT_EQ(saved<MainMissionData>().limit_Break_Count_Mission, 4);
  EXPECT_GT(saved<CampData>().addExpValueEverySecond_TrainingEffect, 0);
  EXPECT_EQ(jsonAt(SaveRecords::current().named("ScarecrowNewData").ExportJson(), "scarecrow.expMaxValue"), "518400");
}

// Every flag is set and every amount is larger than in a new game, so that whatever gets lost is noticed.
TEST_F(StoredValues, MoveToAnotherDeviceButForWhatBelongsToThisOne) {
  // The second pattern catches the first digit of a number, and a 1 is put before it: 5 becomes
  // 15, 0 becomes 10. Keys called number or no, those ending in Number or No, and those beginning
  // with breakObjectID are left alone, as are negative values.
  const std::regex flag("false"), amount(R"x("(?!(?:n|\w*N)(?:umber|o)"|breakObjectID)(\w+)":(\d))x");
  start();
  for (const auto& record : SaveRecords::current()) {
    record->take(std::regex_replace(std::regex_replace(record->ExportJson(), flag, "true"), amount, "\"$1\":1$2"));
  }
  // Repairs run before the snapshot, so a value they correct is not taken for one that was lost on
  // the way.
  runRepairs();
  finish(save());
  const auto before = wholeGame();
  // The copy must be made before startAnew(), which puts a new game in the place of this one.
  const std::string copy = CreateAllSaveDataInstance();
  finish(PlayerDataManager::Instance().startAnew());
  ASSERT_TRUE(finish(PlayerDataManager::Instance().replaceWith(Deserialize_AllSaveData(copy))));

  std::set<std::string> lost;
  for (const auto& [name, json] : wholeGame()) {
    const auto now = fieldsOf(json), then = fieldsOf(before.at(name));
    // Fields are compared by position, so the lists must be equally long before they are indexed.
    ASSERT_EQ(now.size(), then.size()) << name;
    for (size_t i = 0; i < now.size(); ++i) {
      if (now[i] != then[i]) lost.insert(name + "." + now[i].first);
    }
  }
  // Bought money is the back end's, which tells every device.
  const std::regex mayBe(
      R"x(CurrencyExpData\.(paid_?|total)(RainbowCrystal|gold|Gold|DragonSand|OblivionMushroom|ProtectionStone)|)x"
      R"x(ShopData\.(installation|deliveredWithdrawal)|StaminaNewData\.ga2SessionCount|)x"
      R"x(CharacterData\.flyingRangeOfRay|PhantomDefenseData\..*)x");
  // These fields may differ but need not. Whatever remains in the set is named in the failure as
  // record.field.
  std::erase_if(lost, [&](const std::string& field) { return std::regex_match(field, mayBe); });
  EXPECT_EQ(lost, std::set<std::string>{});
}

}  // namespace
}  // namespace mirewell
