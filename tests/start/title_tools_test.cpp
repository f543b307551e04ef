// The tools behind the title's small button.
#include "backend/service.h"
#include "characters/growth.h"
#include "game_test.h"
#include "records/camp_data.h"
#include "records/currency_data.h"
#include "records/food_production_data.h"
#include "records/menu_data.h"
#include "records/shop_data.h"
#include "start/debug.h"

namespace mirewell {
namespace {

class TitleTools : public GameTest {
 protected:
  static CurrencyExpData& currency() { return saved<CurrencyExpData>(); }
  void open(const char* tool) {
    tap("Open_SelectScreen");
    tap(tool);
  }
  // Goes through the deletion to its outcome, good or bad, which the caller then checks. The first
  // two steps have a button of the same name, hence the repeated tap. Once the last button is
  // pressed, it can't be tapped again and Back no longer closes the screen; the 2 seconds give the
  // deletion time to finish.
  void confirmDeletion() {
    open("Open_ConfirmALLDataDeleteCanvas");
    tap("button_OK_Confirm");
    tap("button_OK_Confirm");
    tap("button_OK_Last");
    EXPECT_THROW(tap("button_OK_Last"), NotPossible);
    world().key(World::Key::Back);
    EXPECT_TRUE(shown("confirmALLDataDeleteCanvas")) << "it is too late to go back";
    advance(2);
  }
};

TEST_F(TitleTools, RepairTheCharacters) {
  start();
  // The reference points into the loaded records, so the checks below see the repair only because
  // it mends the stat in place.
  Stat& hp = saved<CharacterData>().GetCharacterDataWithName("ロロ")->stat(StatKind::MaxHp);
  hp.value = 1;
  hp.level = 2;
  open("OpenCharaStatusFixScreen");
  tap("CloseCharaStatusFixScreen");
  // Opening and closing the screen alone must not repair anything.
  EXPECT_EQ(hp.value, 1);
  open("OpenCharaStatusFixScreen");
  tap("CharacterDataSorting");
  EXPECT_EQ(hp.value, 84);
  tap("CloseCompleteCharaStatusFixScreen");
  EXPECT_FALSE(shown("selectScreen"));
}

TEST_F(TitleTools, DeleteEverythingAfterThreeConfirmations) {
  startAndEnter();
  currency().freeGold = 5;
  // The 5 gold has to reach the save and come back after the restart; otherwise the zero checked
  // later would prove nothing.
  saveSoon();
  close();
  start();

  // Two ways out are tried, the cancel button of the last step and Back in the first, and the gold
  // must survive both.
  open("Open_ConfirmALLDataDeleteCanvas");
  tap("button_OK_Confirm");
  tap("button_OK_Confirm");
  tap("button_Cancel_GreenLast");
  open("Open_ConfirmALLDataDeleteCanvas");
  world().key(World::Key::Back);
  EXPECT_FALSE(shown("confirmALLDataDeleteCanvas"));
  EXPECT_EQ(currency().freeGold, 5);

  confirmDeletion();
  EXPECT_TRUE(shown("dataDeleteResult"));
  EXPECT_FALSE(std::filesystem::exists(saveFolder() + "/diagnostics.log"));
  EXPECT_EQ(currency().freeGold, 0);
  tap("button_OKGreen");
  // The restart shows that the zero was not just in memory: had the old files been left, the 5
  // gold would load again.
  close();
  start();
  EXPECT_EQ(currency().freeGold, 0);
  tap("tapToStart");
  EXPECT_TRUE(shown("TermsConfirmWindow")) << "a new player is asked again";
}

// Whoever goes on tapping where a step before had its button has not decided anything.
TEST_F(TitleTools, NoHabitDeletes) {
  start();
  open("Open_ConfirmALLDataDeleteCanvas");
  const auto placeOf = [&](const char* button) { return Player(world()).place(button); };
  // Both places are taken while the first step is on the screen, to be compared with the button of
  // the last step later.
  const Vec goingOn = placeOf("button_OK_Confirm"), goingBack = placeOf("button_CloseConfirm");
  tap("button_OK_Confirm");
  tap("button_OK_Confirm");
  placeOf("button_OK_Last");
  const Box& deletes = part(world().root(), "button_OK_Last").box;
  EXPECT_FALSE(deletes.contains(goingOn) || deletes.contains(goingBack));
}

TEST_F(TitleTools, SayWhenTheDeletionFailed) {
  start();
  advance(1);
  currency().freeGold = 5;
  // A folder with something in it stands in the save folder under this name. It can't be replaced
  // by a file or removed by a plain remove, and that makes the deletion fail.
  std::filesystem::create_directories(saveFolder() + "/MenuSavePathTemp/obstacle");
  confirmDeletion();
  EXPECT_TRUE(shown("dataDeleteFailure"));
  EXPECT_FALSE(shown("dataDeleteResult"));
  close();
  start();
  // No save is asked for after the gold was set, yet 5 must load again: the failed deletion may
  // neither empty the records nor keep them from being saved.
  EXPECT_EQ(currency().freeGold, 5) << "the game stays as it was";
}

TEST_F(TitleTools, LeadOutOfADamagedSave) {
  const std::string file = "CurrencyExpSavePath";
  std::filesystem::create_directories(saveFolder());
  // The damaged file must exist before start(), since loading is what brings up the error window
  // that the next tap closes. Repairing is then refused, but deleting has to work without readable
  // records, as it is the way out.
  replaceFile(saveFolder() + "/" + file, "damaged");
  start();
  tap("Button_CloseWindow");
  open("OpenCharaStatusFixScreen");
  EXPECT_TRUE(shown("TitleSomeError")) << "there is nothing to repair";
  tap("Button_CloseWindow");
  confirmDeletion();
  tap("button_OKGreen");
  tap("tapToStart");
  EXPECT_TRUE(shown("TermsConfirmWindow"));
}

TEST_F(TitleTools, KnowTheAccountOfADamagedSave) {
  startAndEnter();
  // The account is read before the save is damaged, to be compared with what the take-over screen
  // fills in later.
  const Account account{saved<ShopData>().gs2AccountUserID, saved<ShopData>().gs2AccountPass};
  close();
  // The file and its ".bac" twin are both damaged, so neither can stand in for the other. The rest
  // of the save is left alone, and the account has to be found from there.
  for (const char* ending : {"", ".bac"}) replaceFile(saveFolder() + "/CharacterSavePath" + ending, "damaged");
  start();
  ASSERT_TRUE(shown("TitleSomeError"));
  tap("Open_TakeOverInfoScreen");
  EXPECT_FALSE(shown("TitleSomeError"));
  EXPECT_EQ(text("inputField_ID"), account.userId);
  EXPECT_EQ(text("inputField_PASS"), account.password);
}

TEST_F(TitleTools, OfTestersAreHidden) {
  start();
  tap("Open_SelectScreen");
  EXPECT_FALSE(shown("debugButton"));
}

class DebugPanel : public TitleTools {
  // The flag must be set before the title appears; without it the tester's button stays hidden, as
  // the test above shows.
  void beforeTitle() override { DebugTest::offered = true; }
};
TEST_F(DebugPanel, ChangesTheLoadedRecords) {
  start();
  advance(0.1);
  open("OpenDebugScreen");
  CampData& camp = saved<CampData>();
  // These fields start with values other than the expected ones, so that a button without effect
  // is noticed: the bank has to go from 3 to 0 and the days from 9 to 0.
  camp.buildingLevel_Bank = 3;
  camp.campMaterialModelDatas.back().is_AutomaticAcquisition = camp.is_UsedFreeHighSpeedAcquisition = true;
  saved<MenuData>().daysLeftForUpload = 9;
  // The first button is tapped twice, and the building level must still be 0 after the second
  // time.
  for (const char* button : {"Button_AllBuildingLevelTo0", "Button_AllBuildingLevelTo0", "Button_AddCampMaterial",
                             "AddRokkahoju", "Button_Debug", "OneFreeHighSpeedAcquisition"}) {
    tap(button);
  }
  EXPECT_EQ(camp.buildingLevel_Bank, 0);
  EXPECT_FALSE(camp.campMaterialModelDatas.back().is_AutomaticAcquisition || camp.is_UsedFreeHighSpeedAcquisition);
  EXPECT_EQ(camp.campMaterialModelDatas.back().value, 1'000'000);
  EXPECT_EQ(currency().freeGold, 20'000'000);
  EXPECT_EQ(currency().totalExp, 20'000'000);
  EXPECT_EQ(currency().freeRokkahoju, 1'000'000);
  EXPECT_EQ(saved<MenuData>().daysLeftForUpload, 0);
  EXPECT_EQ(saved<FoodProductionData>().foodDataModels.front().foodValue, 20);
  // This button sets the gold instead of adding to it: from 20,000,000 it goes to exactly
  // 10,000,000,000, not 10,020,000,000. The amount is also too large for 32 bits.
  tap("AddGoldToDebug");
  EXPECT_EQ(currency().freeGold, 10'000'000'000);
}

}  // namespace
}  // namespace mirewell
