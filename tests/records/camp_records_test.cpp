// The records of the camp, the skins and the scarecrows.
#include "game_test.h"
#include "record_test.h"
#include "records/camp_data.h"
#include "records/player_data.h"
#include "records/scarecrow_data.h"
#include "records/shop_data.h"
#include "records/skin_data.h"

namespace mirewell {
namespace {

template <class Record>
struct CampRecord : testing::Test {};
using Records = testing::Types<CampData, SkinData, ScarecrowNewData>;
// Runs the test below once for each record type; the fixture is empty because the field check
// needs no running game.
TYPED_TEST_SUITE(CampRecord, Records);

TYPED_TEST(CampRecord, KeepsEveryField) { expectEveryFieldSurvives<TypeParam>(); }

using Camp = GameTest;

TEST_F(Camp, HasEveryMaterialInANewGame) {
  start();
  CampData& camp = saved<CampData>();
  EXPECT_EQ(camp.campMaterialModelDatas.size(), 42u);
  EXPECT_EQ(camp.GetCampMaterialData(43), nullptr);
  for (const CampMaterialModel& material : camp.campMaterialModelDatas) EXPECT_GT(material.standardRepopSeconds, 0);
}

// Loading replaces the stored time of a material that the table knows, here 1 by 27000, and leaves
// the unknown number 43 with its 12. The changes are made to a copy, so the game's own record
// stays whole.
TEST_F(Camp, TakesRefillTimesFromTheTable) {
  start();
  CampData camp = saved<CampData>();
  camp.GetCampMaterialDataWithName("睡蓮バロバイト")->standardRepopSeconds = 1;
  CampMaterialModel unknown;
  unknown.serialNo = 43;
  unknown.materialName = "星の砂";
  unknown.standardRepopSeconds = 12;
  camp.campMaterialModelDatas.push_back(unknown);
  afterLoad(camp);
  EXPECT_EQ(camp.GetCampMaterialDataWithName("睡蓮バロバイト")->standardRepopSeconds, 27000);
  EXPECT_EQ(camp.GetCampMaterialData(43)->standardRepopSeconds, 12);
}

// The cleared flag makes the first restart take over level 3 from the shop's record. The second
// must find the flag set and keep the 6 won since, so the message is logged once over both. Each
// second of waiting lets the save finish before close().
TEST_F(Camp, TakesOverTheSkinLevelThatTheShopKept) {
  start();
  saved<ShopData>().christmasVavadSkinLv2023 = 3;
  saved<SkinData>().isIntegratedVavadSkinLevel = false;
  saveSoon();
  advance(1);
  for (const int level : {3, 6}) {
    close();
    start();
    EXPECT_EQ(saved<SkinData>().level(Skin::ChristmasVavad), level);
    saved<SkinData>().level(Skin::ChristmasVavad) = 6;  // won since; must not fall back to the old level
    saveSoon();
    advance(1);
  }
  EXPECT_EQ(logged("ユイナスキン2023のレベル3をSkinDataに移行しました。"), 1u);
}

}  // namespace
}  // namespace mirewell
