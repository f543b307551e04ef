// Food production as the player taps through it.
#include "backend/backend_store.h"
#include "backend/settings.h"
#include "food/cooking.h"
#include "food_test.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

// Drives the screens by the names of their buttons and reads back the texts a player would see,
// while the inherited helpers set up the land behind them.
class FoodScreens : public FoodTest {
 protected:
  // Replaces the inherited `SetUp` without calling it, so the floor that opens food production has
  // to be set here as well.
  void SetUp() override {
    startAndEnter();
    saved<DungeonAttackData>().highest_Reached_Floor = 500;  // the clock has been running without it
    saved<OthersData>().is_ReadTutorial_FoodProductionStartingPart = true;
    saved<OthersData>().is_ReadTutorial_FoodTabPart = true;
  }

  void open() { world().find("foodProduction_Parent")->act("Button_OpenFoodProductionScreen"); }
  // Taps in the order given. A name with #2 means the second widget of that name.
  void taps(std::initializer_list<const char*> targets) {
    for (const char* target : targets) tap(target);
  }
  void hold(const std::string& target, double seconds) { Player(world()).hold(target, seconds); }
};

TEST_F(FoodScreens, FromTheFirstTreeToAWorkbenchThatIsSaved) {
  purse().earn(Currency::Gold, 20'000);
  open();
  hold("obstacle#3", 1.1);
  advance(2);
  EXPECT_FALSE(shown("sectionButton")) << "four blows are not enough";
  hold("obstacle#3", 1.5);
  advance(1);
  taps({"takeOffer", "button_MarketTab", "takeOffer", "sectionButton"});
  // One kind has been researched and bought, so there is no second one to choose.
  EXPECT_THROW(tap("facilityKind#2"), NotPossible);
  taps({"facilityKind", "button_RunConstruction", "sectionButton"});
  EXPECT_EQ(text("facilityNameAndLevel_TMP"), "作業台Lv.1");
  // The tree and the workbench have together used 30 of 100.
  EXPECT_EQ(text("currentVitality_TMP"), "70");
  advance(26);
  // 26 seconds at 2 points.
  EXPECT_EQ(text("produceFoodValue_TMP"), "52");

  // Starts the game again from its save. The test never asked for saving, so the screens must have
  // seen to it.
  start();
  EXPECT_EQ(levelOf(FacilityNo::Workbench), 1);
  EXPECT_GT(stockOf(researchPointName), 0);
}

TEST_F(FoodScreens, ATiredPlayerIsToldInsteadOfChopping) {
  foodData().currentVitality = 9;
  open();
  hold("obstacle", 2.5);
  EXPECT_TRUE(text("noticeText").starts_with("体力が足りません"));
  // A blow that is refused costs nothing.
  EXPECT_EQ(foodData().currentVitality, 9);
}

TEST_F(FoodScreens, AFieldIsPlantedHarvestedUpgradedAndReset) {
  FP_SectionDataModel& field = build(FacilityNo::Farm);
  kindData(seedOf("トマット")).boughtMarketCount = 1;
  // Exactly the price of one upgrade.
  purse().earn(Currency::ResearchPoint, *upgradeCost(field));
  open();
  tap("sectionButton");
  // The crop shown first has no seed. The tomato, one step on, has one.
  EXPECT_THROW(tap("button_RunPlant"), NotPossible);
  taps({"button_NextSeed", "button_RunPlant"});
  // One second short of ripe, so the test need not wait out the whole growth.
  field.progressSecond1st = secondsOf("トマット") - 1;
  advance(1);
  tap("speechBubble");
  EXPECT_EQ(text("harvestLog"), "トマット 2");

  taps({"sectionButton", "button_RunUpgradeFacility"});
  EXPECT_EQ(text("questionText"), "作物を4個生産できるようになりました！");
  taps({"questionYes", "button_SectionReset", "questionYes"});
  advance(0.1);
  EXPECT_EQ(text("sectionButton"), "建設可能");
  // The reset gives the seed back.
  EXPECT_EQ(freeSeeds("トマット"), 1);
  taps({"sectionButton", "facilityKind#2", "button_RunConstruction", "sectionButton"});
  // The field still counts as bought and can be built again, but its upgrade is gone.
  EXPECT_EQ(text("facilityNameAndLevel_TMP"), "畑Lv.1");
}

TEST_F(FoodScreens, AKitchenCooksAndTellsTheWayToWhatItLacks) {
  build(FacilityNo::Barrel, 4);
  addToStock({{"ニニンジ", 25}});
  open();
  taps({"sectionButton", "button_NextDish"});
  // A juice takes two carrots, so 25 are enough for 12.
  EXPECT_EQ(text("cookCount_TMP"), "12");
  taps({"button_Minus10TimeCookCount", "button_PlusOnceCookCount", "button_RunCook"});
  // 12 less 10 plus 1.
  EXPECT_EQ(text("selectFoodValue_TMP"), "3");
  taps({"button_CloseFacilityScreen", "button_MarketTab", "sectionButton"});
  // The kitchen opens with the dish that was chosen last, not with its first.
  EXPECT_EQ(text("selectFoodName_TMP"), "ニニンジジュース");

  taps({"button_PreviousDish", "acquisitionMethodButton#2"});
  EXPECT_EQ(text("acquisitionTitle"), "フェリッキビの入手方法");
  tap("button_GotoResearch");
  // The way leads out of the facility: its screen must close as the other one opens.
  EXPECT_TRUE(shown("researchScreen"));
  EXPECT_FALSE(shown("facilityDetailsScreen"));
}

TEST_F(FoodScreens, BoughtProduceIsShownAndSavedAtOnce) {
  build(FacilityNo::Workbench, 6);
  purse().earn(Currency::RainbowCrystal, 100);
  // Read after earning, so crystals from the start of the game do not matter.
  const int64_t crystals = purse().balance(Currency::RainbowCrystal);
  open();
  taps({"button_OpenALLInstantProductionScreen", "button_FoodBoostOnce"});
  advance(0.5);
  // Six hours at level 6: 21,600 seconds at 12 points.
  EXPECT_EQ(text("instantProductionItems"), "研究ポイント 259200");
  start();
  // At least, because the workbench goes on working while the clock runs.
  EXPECT_GE(stockOf(researchPointName), 259'200);
  EXPECT_EQ(levelOf(FacilityNo::Workbench), 6);
  EXPECT_EQ(purse().balance(Currency::RainbowCrystal), crystals - 100);
}

TEST_F(FoodScreens, AGrownBarnsInstantHarvestGivesEggsAndMeat) {
  build(FacilityNo::Cocoppi_Barn, 4);
  // Brings the balance to exactly 100, whatever it was before.
  purse().earn(Currency::RainbowCrystal, 100 - purse().balance(Currency::RainbowCrystal));
  // A day's harvest, reckoned for each product by itself. The whole-number division drops a
  // harvest that would not be finished.
  const int eggs = 6 * (86'400 / secondsOf("ココッピの卵")), meat = 2 * (86'400 / secondsOf("ココッピの肉"));
  open();
  taps({"sectionButton", "button_OpenInstantHarvestScreen"});
  EXPECT_EQ(text("boostGoods"), "ココッピの卵 " + std::to_string(eggs) + " ココッピの肉 " + std::to_string(meat));
  advance(0.5);
  tap("button_FoodBoostOnce");
  advance(0.5);
  EXPECT_EQ(text("produceFoodValue_TMP#1"), std::to_string(eggs));
  EXPECT_EQ(text("produceFoodValue_TMP#2"), std::to_string(meat));
  EXPECT_EQ(purse().balance(Currency::RainbowCrystal), 0);
}

TEST_F(FoodScreens, WhoTapsBothBubblesOfABarnHarvestsAndNoMore) {
  build(FacilityNo::Cocoppi_Barn, 4);
  advanceFood(100'000);
  open();
  // Noted while the bubble is there, since the first harvest takes both away.
  const Vec second = Player(world()).place("speechBubble#2");
  // Presses the spot itself, as there is no longer a bubble to tap by name, and tells whether the
  // barn has opened.
  const auto tapsOnSecond = [&] {
    world().press(second);
    world().release(second);
    return shown("facilityDetailsScreen");
  };
  tap("speechBubble");
  advance(0.4);
  // The second tap was meant for a bubble that has just gone, so it must not open the barn beneath
  // it.
  EXPECT_FALSE(tapsOnSecond());
  // Leaving the map and coming back ends this protection.
  taps({"button_GotoPreviousMap", "button_GotoNextMap"});
  advance(0.4);
  EXPECT_TRUE(tapsOnSecond()) << "it is a part of the barn again";
}

TEST_F(FoodScreens, AHarvestedTreeCanBeOpenedAtOnce) {
  build(FacilityNo::DouvTree);
  advanceFood(100'000);
  open();
  const Vec bubble = Player(world()).place("speechBubble");
  tap("speechBubble");
  advance(0.4);
  world().press(bubble);
  world().release(bubble);
  // A tree has one bubble, so there is no second tap to guard against and the spot opens the tree
  // straight away.
  EXPECT_TRUE(shown("facilityDetailsScreen"));
}

TEST_F(FoodScreens, BoughtCrystalsPayOnceHoweverOftenTheButtonIsTapped) {
  // Works on the same folder as the game, so the test can fill the wallet and read it without the
  // purse.
  BackendStore store(backendFolder(saveFolder()));
  const std::string player = saved<ShopData>().gs2AccountUserID;
  store.fillWallet("RainbowCrystal", player, 0, {.paid = 300});
  launch(purse().openWallets(true));
  advance(1);
  open();
  // Refuses the first payment, after which the vitality must still be 100.
  store.failNext("withdraw", Trouble::Refused);
  taps({"button_OpenVitalityRecoveryScreen", "button_FoodBoostOnce"});
  advance(1);
  EXPECT_EQ(foodData().currentVitality, 100);

  tap("Close_Notice");
  launch(purse().openWallets(true));  // as at a login: the payment has to wait
  tap("button_FoodBoostOnce");
  // While the first payment is waiting, the button takes no second tap.
  EXPECT_THROW(tap("button_FoodBoostOnce"), NotPossible);
  advance(1);
  start();
  EXPECT_EQ(foodData().currentVitality, 200);
  // 300 less a single price of 100: neither the refused payment nor the extra tap was charged.
  EXPECT_EQ(store.readWallet("RainbowCrystal", player, 0).paid, 200);
}

TEST_F(FoodScreens, AnAbsenceReportsWhatWasDelivered) {
  build(FacilityNo::Farm, 1, "ニニンジ");
  kindData(FacilityNo::Farm).isAutomation = true;
  world().toBackground();
  // Time for three harvests and ten seconds over. Three harvests of 2 make 6.
  world().toFront(3 * secondsOf("ニニンジ") + 10);
  advance(0.5);
  tap("button_OpenTimeLeftAcquisitionResult");
  EXPECT_EQ(text("timeLeftResultData_List"), "ニニンジ 6");
  EXPECT_EQ(part<Picture>(*world().find("timeLeftResultData_List"), "materialPicture").name(), foodPicture("ニニンジ"));
}

TEST_F(FoodScreens, AMealIsChosenCheckedEatenAndWalkedOff) {
  addToStock({{"キャベレスープ", 20}, {"カルボナーラ", 1}});
  purse().earn(Currency::RainbowCrystal, 100);
  open();
  taps({"button_FoodTab", "button_CharaSelect", "button_CharaSelect#2", "button_OpenFoodMenuScreen"});
  // Without a chair there is one seat, so the second character was not seated.
  EXPECT_EQ(text("seatCount"), "1 / 1");
  // Long enough for one portion and too short for the next.
  hold("button_SelectFoodMenuContent#2", 0.35);
  EXPECT_EQ(text("selectedCount_TMP"), "1");
  const Vec dish = Player(world()).place("button_SelectFoodMenuContent#2");
  world().press(dish);
  // The finger stays down for a whole second, which would serve if it were still, but it moves 20
  // further at each step and so counts as scrolling.
  for (int i = 1; i <= 10; ++i) {
    advance(0.1);
    world().moveTo(dish - Vec{0, 20.0f * static_cast<float>(i)});
  }
  world().release(dish);
  EXPECT_EQ(text("selectedCount_TMP"), "1") << "scrolling serves nothing";
  world().press(dish);
  advance(0.6);
  world().moveTo(dish + Vec{160, 0});
  // Read after the finger has moved aside, so portions served while it was still do not count
  // against the test.
  const std::string served = text("selectedCount_TMP");
  advance(0.5);
  EXPECT_EQ(text("selectedCount_TMP"), served) << "nor does a finger that has wandered off within the tile";
  world().release(dish);
  hold("button_SelectFoodMenuContent#2", 2);
  EXPECT_EQ(text("menuReceipt"), "これ以上は食べきれません");
  taps({"button_DecideSelectFood", "button_OpenHealthCheckScreen"});
  const std::string promised = text("afterFoodLevel_TMP");
  // Twelve soups of 8 make 96. A thirteenth would pass 100.
  EXPECT_EQ(text("afterSatietyLevel_TMP"), "満腹度96%");
  taps({"button_CloseHealthCheckScreen", "button_RunEatFood"});
  // The health check before the meal must promise just what the meal then gives.
  EXPECT_EQ(text("afterFoodLevel_TMP"), promised);
  EXPECT_EQ(text("foodLevel_TMP"), promised);

  taps({"button_CloseEatResultScreen", "button_OpenSatietyResetScreen", "questionYes"});
  advance(0.5);
  EXPECT_EQ(text("satietyLevel_TMP"), "満腹度0%");
}

TEST_F(FoodScreens, TheConvenienceSettingsLayTheTable) {
  build(FacilityNo::Barrel, 2);
  addToStock({{"ニニンジジュース", 5}, {"シュムギビール", 5}, {"フェリッキビ糖", 1}});
  foodData().isFoodTabPreferenceActive = true;
  open();
  taps({"button_CharaSelect", "button_OpenConvenienceSettingScreen", "button_SaveSeatedCharacterName",
        "toggle_AutoFoodSelect", "button_OpenSelectCookScreen", "autoCookingFood#2", "autoCookingFood#2"});
  EXPECT_TRUE(shown("selectedCountBG"));
  EXPECT_FALSE(shown("autoCookingFood#3")) << "the barrel makes no sugar yet";
  // Everybody is sent away, so the meal below depends on the remembered seating.
  taps({"button_DecideAutoCookingList", "button_CloseConvenienceSettingScreen", "button_RunAllLeave"});
  EXPECT_TRUE(onAutoCookingList("ニニンジジュース"));
  // Leaving the tab and coming back lays the table from the settings, so the meal can start
  // without choosing anything.
  taps({"button_ResearchTab", "button_FoodTab", "button_RunEatFood"});
  EXPECT_EQ(text("afterSatietyLevel_TMP"), "満腹度53%");
}

TEST_F(FoodScreens, ADoubleClickTakesOnlyWhatLayUnderTheFirstHalf) {
  purse().earn(Currency::ResearchPoint, 100'000'000);
  purse().earn(Currency::Gold, 100'000'000);
  // Counts the kinds whose given field is above zero, which serves for a flag and for a number
  // alike.
  const auto count = [](auto member) {
    return std::ranges::count_if(foodData().facilityDataModels, [&](const auto& kind) { return kind.*member > 0; });
  };
  open();
  // Compared with the count before, since some kinds may be researched from the start.
  const auto researched = count(&FP_FacilityDataModel::isResearched);
  doubleTap("takeOffer");
  // Once the first offer is taken, another may lie under the finger. The second half of the double
  // click must not take it.
  EXPECT_EQ(count(&FP_FacilityDataModel::isResearched), researched + 1);
  tap("button_MarketTab");
  doubleTap("takeOffer#2");
  EXPECT_EQ(kindData(FacilityNo::chair).boughtMarketCount, 1);
  // Neither a second chair nor any other ware was bought.
  EXPECT_EQ(count(&FP_FacilityDataModel::boughtMarketCount), 1);
}

TEST_F(FoodScreens, TimeIsSoldOnlyWhenItBringsSomething) {
  build(FacilityNo::StyrinTree);
  advanceFood(100'000);
  open();
  tap("button_OpenALLInstantProductionScreen");
  // A ripe tree is the only facility, so more time would bring nothing, and a notice comes instead
  // of the shop.
  EXPECT_TRUE(text("noticeText").starts_with("どの施設も収穫を待っています"));
}

TEST_F(FoodScreens, MapsAndHelpGoRound) {
  open();
  tap("button_GotoPreviousMap");
  // Going back from the first map leads round to the last.
  EXPECT_TRUE(shown("objectGroupForest3rd_Canvas"));
  taps({"button_OpenHelpScreenCanvas", "Button_ArrowLeft", "CloseFoodHelp", "button_OpenHelpScreenCanvas"});
  // Left of the first page is the last, and the help opens again where it was closed.
  EXPECT_EQ(text("foodHelpPage"), "7 / 7");
  tap("Button_ArrowRight");
  EXPECT_EQ(sounds().played.back(), "SE_Tap");

  world().key(World::Key::Back);
  world().key(World::Key::Back);
  EXPECT_TRUE(shown("Camp_Parent")) << "out of the help, and out of the forest";
}

}  // namespace
}  // namespace mirewell
