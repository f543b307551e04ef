// Whatever a record held, it comes out of loading with numbers in range and names from the tables.
#include <regex>
#include <set>

#include "game_test.h"
#include "records/save_record.h"

namespace mirewell {
namespace {

using Mending = GameTest;

// A new field fails here until it has a range, or a reason to need none.
TEST_F(Mending, LeavesNoNumberAtTheEndOfItsType) {
  // Let through with either sign. A field belongs here only when its number is no amount, so that
  // no range could be given for it.
  const std::set<std::string> noAmounts{"lastFreeSkipDateBinary",
                                        "lastPaidSkipDateBinary",
                                        "serialNo",
                                        "serialNumber",
                                        "serial_Number",
                                        "sectionNo",
                                        "facilityNo",
                                        "breakObjectID"};
  // The first pattern takes a quote, a colon and the number after them, so texts and the numbers
  // inside lists stay as they are. The second finds the last values of the 32-bit and 64-bit
  // types, and the stored 1e+30 itself as a float keeps it. Its raw string needs the mark x,
  // because the pattern holds a bracket followed by a quote.
  const std::regex number(R"(":-?[0-9][-+.e0-9]*)"),
      atTheEnd(R"x("(\w+)":-?(214748364[78]|922337203685477580[78]|1e\+30))x"),
      heldByThePurse(
          "(total|free|paid)_?(RainbowCrystal|OblivionMushroom|DragonSand|ProtectionStone)|"
          "rarity5SelectTicket|staminaCurrentValue");
  start();
  for (const auto& record : SaveRecords::current()) {
    const std::string sound = record->ExportJson();
    for (const std::string spoilt : {"-1e30", "1e30"}) {
      // Both rounds spoil the same sound text, taken before the loop, so the second doesn't start
      // from what the first one mended. The replacement puts back the quote and colon that the
      // pattern took.
      record->take(std::regex_replace(sound, number, "\":" + spoilt));
      const std::string text = record->ExportJson();
      for (std::sregex_iterator found(text.begin(), text.end(), atTheEnd), end; found != end; ++found) {
        const std::string field = (*found)[1];
        // The purse may be full but not in debt: its fields may stay at the upper end after 1e30,
        // while after -1e30 they have to be mended like the others.
        const bool mayBe = noAmounts.contains(field) || (spoilt == "1e30" && std::regex_match(field, heldByThePurse));
        EXPECT_TRUE(mayBe) << record->name() << " keeps " << found->str();
      }
    }
  }
}

TEST_F(Mending, PutsRightWhatTheTablesAndRulesKnow) {
  // A null in the last column means that the value from before the damage has to come back. A text
  // there is the limit: a foodLevel of 101 becomes 100.
  const struct {
    const char *record, *path, *stored, *mended;
  } cases[] = {
      {"CharacterData", "CharacterDatas.ユイナ.charaRole", "x", nullptr},
      {"CharacterData", "CharacterDatas.ユイナ.mainSkill_Current1stValue", "0", nullptr},
      {"CharacterData", "CharacterDatas.ユイナ.levelCapReleaseCount", "2000000000", "2"},
      {"CharacterData", "CharacterDatas.ユイナ.foodLevel", "101", "100"},
      {"ArtifactData", "ArtifactDatas_S.0.artifact_Rank", "C", nullptr},
      {"EquipmentData", "equipmentDatas.0.equipmentType", "x", nullptr},
      {"EquipmentData", "equipmentDatas.0.equippedCharaName", "x", nullptr},
      {"CampData", "campMaterialModelDatas.4.materialName", "x", nullptr},
      {"CampData", "campMaterialModelDatas.4.serialNo", "999", nullptr},
      {"FoodProductionData", "facilityDataModels.1.facilityName", "x", nullptr},
      {"FoodProductionData", "facilityDataModels.1.boughtMarketCount", "2000000000", "18"},
      {"FoodProductionData", "facilityDataModels.1.constructedCount", "5", nullptr},
      {"FoodProductionData", "foodProductionSectionDataModels.0.facilityName", "x", nullptr},
      {"PartyMember", "partyMember.charaName_6thFrame_No1_Formation", "x", nullptr},
      {"PartyMember", "partyMember.charaName_6thFrame_No1_Formation", "ユイナ", nullptr},
  };
  start();
  for (const auto& [name, path, stored, mended] : cases) {
    // Names and sound text come from the running game, before it is closed. Each case therefore
    // starts from the record that the case before it left mended.
    const RecordNames names = SaveRecords::current().named(name).names();
    const std::string sound = SaveRecords::current().named(name).ExportJson();
    close();
    SaveFiles(saveFolder()).store(names.file, names.key, withJsonAt(sound, path, stored));
    start();
    EXPECT_EQ(jsonAt(SaveRecords::current().named(name).ExportJson(), path), mended ? mended : jsonAt(sound, path))
        << path;
  }
}

}  // namespace
}  // namespace mirewell
