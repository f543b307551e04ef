// Every record survives its way to the disk, and to the cloud copy and back.
#include "core/characters.h"
#include "core/currency.h"
#include "dungeon/run/dungeon_attack_data.h"
#include "economy/shop_data.h"
#include "economy/stamina_data.h"
#include "menu/menu_data.h"
#include "menu/others_data.h"
#include "missions/christmas_mission_data.h"
#include "missions/limitation_data.h"
#include "missions/main_mission_data.h"
#include "party/party_member.h"
#include "phantom_defense/phantom_defense_data.h"
#include "record_test.h"
#include "total_war/total_war_data.h"

namespace mirewell {
namespace {

// Holds nothing itself. It is there so that the same test can run once for each record type in the
// list, and a type left out of that list is not covered.
template <class Record>
struct EveryRecord : testing::Test {};
using Records = testing::Types<CharacterData, CurrencyExpData, PartyMember, MainMissionData, LimitationData,
                               StaminaNewData, DungeonAttackData, ShopData, OthersData, MenuData, TotalWarData,
                               ChristmasMissionData, PhantomDefenseData>;
TYPED_TEST_SUITE(EveryRecord, Records);

TYPED_TEST(EveryRecord, KeepsEveryField) { expectEveryFieldSurvives<TypeParam>(); }

// Reads the stored text into an empty record, writes that record again and looks for the expected
// piece in the result. This way the correction is seen in what the next save would hold. Where the
// piece ends in a comma, a longer number such as 10 cannot pass for 1.
template <class Record>
void expectRead(const std::string& stored, const std::string& expected) {
  Record record{};
  fromJson(stored, record);
  EXPECT_NE(toJson(record).find(expected), std::string::npos) << stored << " became " << toJson(record);
}

TEST(StoredNumbers, AreBroughtIntoTheirRange) {
  // Values that are too small are raised to the lowest allowed one, here from 0 and -3 to 1.
  expectRead<DungeonAttackData>(R"({"dungeonAttackModel":{"the_Goal_Floor":0,"consume_Stamina_Value":-3}})",
                                R"("the_Goal_Floor":1,"consume_Stamina_Value":1,)");
  // Values that are too large are lowered to the limit of their own field: the same 5000 becomes
  // 1000 floors but 600 stamina.
  expectRead<DungeonAttackData>(R"({"dungeonAttackModel":{"rearTheGoalFloor":5000,"rearConsumeStaminaValue":5000}})",
                                R"("rearTheGoalFloor":1000,"rearConsumeStaminaValue":600,)");
  expectRead<MainMissionData>(R"({"mainMission":{"rank_RearDungeonReachNewFloorMission":0}})",
                              R"("rank_RearDungeonReachNewFloorMission":1)");
  expectRead<PartyMember>(R"({"partyMember":{"rearDungeonPartyFrameUnlockedCount":7}})",
                          R"("rearDungeonPartyFrameUnlockedCount":6)");
  expectRead<OthersData>(R"({"othersData":{"gemForgeLevel":0}})", R"("gemForgeLevel":1,)");
  // With the line above this fixes both ends of the range, 1 and 7.
  expectRead<OthersData>(R"({"othersData":{"gemForgeLevel":9}})", R"("gemForgeLevel":7,)");
  expectRead<TotalWarData>(R"({"totalWarModel":{"gameSpeed_TW":0}})", R"("gameSpeed_TW":1,)");
}

}  // namespace
}  // namespace mirewell
