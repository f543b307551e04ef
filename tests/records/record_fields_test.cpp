// Every record survives its way to the disk, and to the cloud copy and back.
#include "record_test.h"
#include "records/character_data.h"
#include "records/christmas_mission_data.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"
#include "records/limitation_data.h"
#include "records/main_mission_data.h"
#include "records/menu_data.h"
#include "records/others_data.h"
#include "records/party_member.h"
#include "records/phantom_defense_data.h"
#include "records/shop_data.h"
#include "records/stamina_data.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

template <class Record>
struct EveryRecord : testing::Test {};
using Records = testing::Types<CharacterData, CurrencyExpData, PartyMember, MainMissionData, LimitationData,
                               StaminaNewData, DungeonAttackData, ShopData, OthersData, MenuData, TotalWarData,
                               ChristmasMissionData, PhantomDefenseData>;
// Runs the test below once for each type in the list. A record that isn't listed is not tested
// here.
TYPED_TEST_SUITE(EveryRecord, Records);

TYPED_TEST(EveryRecord, KeepsEveryField) { expectEveryFieldSurvives<TypeParam>(); }

// Reads the stored text into a new record and looks for a piece of what that record writes. A
// piece with two members therefore also relies on the order in which they are written.
template <class Record>
void expectRead(const std::string& stored, const std::string& expected) {
  Record record{};
  fromJson(stored, record);
  EXPECT_NE(toJson(record).find(expected), std::string::npos) << stored << " became " << toJson(record);
}

TEST(StoredNumbers, AreBroughtIntoTheirRange) {
  // The comma at the end belongs to the check: without it, a 1 would also be found in 10 or 100.
  expectRead<DungeonAttackData>(R"({"the_Goal_Floor":0,"consume_Stamina_Value":-3})",
                                R"("the_Goal_Floor":1,"consume_Stamina_Value":1,)");
  // The upper end: both 5000s come down to 600.
  expectRead<DungeonAttackData>(R"({"rearTheGoalFloor":5000,"rearConsumeStaminaValue":5000})",
                                R"("rearTheGoalFloor":600,"rearConsumeStaminaValue":600,)");
  expectRead<MainMissionData>(R"({"rank_RearDungeonReachNewFloorMission":0})",
                              R"("rank_RearDungeonReachNewFloorMission":1)");
  expectRead<PartyMember>(R"({"rearDungeonPartyFrameUnlockedCount":7})", R"("rearDungeonPartyFrameUnlockedCount":6)");
  expectRead<OthersData>(R"({"gemForgeLevel":0})", R"("gemForgeLevel":1,)");
  // With the line above, both ends of the range: 0 rises to 1 and 9 falls to 7.
  expectRead<OthersData>(R"({"gemForgeLevel":9})", R"("gemForgeLevel":7,)");
  expectRead<TotalWarData>(R"({"gameSpeed_TW":0})", R"("gameSpeed_TW":1,)");
}

TEST(StoredNumbers, AreHeldAtTheLargest) {
  CharacterModel giant;
  // 3,000,000,000 is more than a 32-bit integer holds, and C++ leaves the plain conversion of such
  // a float undefined. The largest value has to be written instead.
  giant.stat(StatKind::Attack).value = 3e9f;
  EXPECT_EQ(jsonAt(toJson(giant), "attack"), "2147483647");
}

TEST(StoredTexts, MayNotBeNestedWithoutEnd) {
  // A reader that calls itself for each bracket would run out of stack long before the millionth.
  // The depth has to end in an error that can be caught.
  MenuData menu;
  EXPECT_THROW(fromJson("{\"a\":" + std::string(1'000'000, '['), menu), JsonError);
}

TEST(Tables, NameTheRowAndFieldOfAFault) {
  // Gives the message of the error, or an empty text if the rows were read without one.
  const auto fault = [](const char* text) -> std::string {
    std::vector<MenuData> rows;
    try {
      readStrictly("menus.json", text, [&](Fields& f) { f.visitMember("rows", rows); });
    } catch (const JsonError& error) {
      return error.what();
    }
    return "";
  };
  // An unknown name beside the rows is accepted; the next case shows that one inside a row is not.
  // Rows are counted from 1, so the fault after the empty row is in row 2.
  EXPECT_EQ(fault(R"({"others":1,"rows":[{"SEVolume":1}]})"), "");
  EXPECT_EQ(fault(R"({"rows":[{},{"SEVolum":1}]})"), R"(menus.json: "rows" row 2 "SEVolum" is not known)");
  EXPECT_EQ(fault(R"({"rows":[{"SEVolume":"loud"}]})"), R"(menus.json: "rows" row 1 "SEVolume" is not a number)");
}

}  // namespace
}  // namespace mirewell
