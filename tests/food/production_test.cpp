// The rules of the land: time, harvests, building, offers, cooking and what crystals buy.
#include <random>

#include "display/pictures.h"
#include "food/cooking.h"
#include "food/dining_table.h"
#include "food/food_boosts.h"
#include "food/food_offers.h"
#include "food/food_texts.h"
#include "food_test.h"
#include "start/folders.h"

namespace mirewell {
namespace {

using enum FacilityNo;
using FoodRules = FoodTest;

// Returns a copy, so the offer outlives the list it came from and keeps the terms of that moment.
// The name must be in the list, as the result is dereferenced unchecked.
FoodOffer named(const std::vector<FoodOffer>& offers, const std::string& name) {
  return *lookUp(offers, &FoodOffer::name, name);
}

TEST_F(FoodRules, TimePassesFromFloor500On) {
  build(Workbench, 2);
  saved<DungeonAttackData>().highest_Reached_Floor = 499;
  EXPECT_TRUE(advanceFood(100).empty());
  saved<DungeonAttackData>().highest_Reached_Floor = 500;
  advanceFood(1);
  // A level 1 workbench makes 2 points a second, so level 2 makes 4. The 100 seconds below floor
  // 500 are not made up for later.
  EXPECT_EQ(stockOf(researchPointName), 4);
}

// Fills the land with automated and manual work, a field without a crop and low vitality, then
// compares one long step with the same time taken second by second.
TEST_F(FoodRules, ManySecondsAtOnceAreAsManyTicks) {
  build(Workbench, 3);
  build(Farm, 2, "トマット");
  build(Farm);
  build(DouvTree, 4);
  build(Cocoppi_Barn, 5);
  build(Mogyu_Barn, 4);
  kindData(Farm).isAutomation = kindData(Cocoppi_Barn).isAutomation = true;
  foodData().currentVitality = 3;
  const FoodProductionData before = foodData();
  for (const int seconds : {59, 901, 2500, 7300}) {
    // Each run begins from the same copy, so neither builds on the other. The satiety belongs to
    // the character and not to the food data, so it is set back separately.
    const auto after = [&](int step) {
      foodData() = before;
      character(0).satietyLevel = 5;
      for (int passed = 0; passed < seconds; passed += step) advanceFood(step);
      return std::pair(toJson(foodData()), character(0).satietyLevel);
    };
    // `after(seconds)` goes through its loop once, `after(1)` as many times as there are seconds.
    EXPECT_EQ(after(seconds), after(1)) << seconds;
  }
}

TEST_F(FoodRules, AnAbsenceFeedsADayOfWorkAndEmptiesEveryStomach) {
  build(Workbench);
  character(0).satietyLevel = 100;
  foodData().currentVitality = 95;
  // Work stops after a day: 86,400 seconds at 2 points are 172,800, where the full absence would
  // give 200,000.
  EXPECT_EQ(advanceFood(100'000), (FoodAmounts{{researchPointName, 172'800}}));
  EXPECT_EQ(character(0).satietyLevel, 0);
  // Vitality refills by itself, but not past the maximum of 100.
  EXPECT_EQ(foodData().currentVitality, 100);
}

TEST_F(FoodRules, ABarnWaitsWithOneHarvestOfBothProductsUnlessItIsAutomated) {
  FP_SectionDataModel& barn = build(Cocoppi_Barn, 5);
  // One second short of the eggs there must be nothing to bring in.
  advanceFood(secondsOf("ココッピの卵") - 1);
  EXPECT_TRUE(harvest(barn).empty());
  advanceFood(1);
  EXPECT_TRUE(barn.isHarvestable2nd);
  advanceFood(50'000);
  // After 50,000 more seconds there is still one harvest of each product, because a ripe barn
  // without automation waits.
  EXPECT_EQ(harvest(barn), (FoodAmounts{{"ココッピの卵", 6}, {"ココッピの肉", 4}}));
  EXPECT_TRUE(harvest(barn).empty());

  kindData(Cocoppi_Barn).isAutomation = true;
  advanceFood(secondsOf("ココッピの肉"));
  // The 4 from the harvest by hand and 4 that automation delivered. Nothing is left waiting in the
  // barn.
  EXPECT_EQ(stockOf("ココッピの肉"), 8);
  EXPECT_FALSE(barn.isHarvestable);
}

TEST_F(FoodRules, AnotherCropOnARipeFieldStartsAnew) {
  FP_SectionDataModel& field = build(Farm, 1, "ニニンジ");
  advanceFood(secondsOf("ニニンジ"));
  // A refused planting must leave the ripe crop alone, as the 2 in stock further down show.
  EXPECT_FALSE(plant(field, "トマット")) << "no seed was bought";
  kindData(seedOf("トマット")).boughtMarketCount = 1;
  EXPECT_TRUE(plant(field, "トマット"));
  EXPECT_EQ(growthStage(field), 1);
  EXPECT_EQ(stockOf("ニニンジ"), 2) << "the harvest was brought in first";
  EXPECT_TRUE(harvest(field).empty());
  // Replacing a crop gives its seed back.
  EXPECT_EQ(freeSeeds("ニニンジ"), 1);
}

TEST_F(FoodRules, ASectionOpensWithItsLastObstacle) {
  const SectionRow& row = sectionTable().front();  // a tree and a rock
  // The two obstacles together cost 40, so 39 pays for the first but not quite for the second.
  foodData().currentVitality = 39;
  EXPECT_TRUE(clearObstacle(row.obstacles[0]));
  // A cleared obstacle cannot be cleared again, which would pay its reward twice.
  EXPECT_FALSE(clearObstacle(row.obstacles[0]));
  EXPECT_FALSE(clearObstacle(row.obstacles[1]));
  EXPECT_FALSE(sectionData(row.number).isSectionUnlocked);
  ++foodData().currentVitality;
  // One more point is enough, so the refused attempts have cost nothing.
  EXPECT_TRUE(clearObstacle(row.obstacles[1]));
  EXPECT_TRUE(sectionData(row.number).isSectionUnlocked);
  // The rewards of both obstacles together.
  EXPECT_EQ(stockOf(researchPointName), 400);
}

// Removes the hindrances one after another, so each refusal has a single cause left to name.
TEST_F(FoodRules, BuildingNeedsResearchAPurchaseRoomAndVitality) {
  FP_SectionDataModel& plot = sectionData(1);
  EXPECT_EQ(buildable(Barrel), Buildable::NotResearched);
  kindData(Barrel).isResearched = true;
  EXPECT_EQ(buildable(Barrel), Buildable::NotBought);
  kindData(Barrel).boughtMarketCount = 2;
  EXPECT_FALSE(construct(plot, Barrel)) << "the land is not cleared";
  plot.isSectionUnlocked = true;
  // One point under the price, so that the next increment makes exactly the difference.
  foodData().currentVitality = facilityMaster(Barrel).consumeVitalityValue - 1;
  EXPECT_FALSE(construct(plot, Barrel));
  ++foodData().currentVitality;
  EXPECT_TRUE(construct(plot, Barrel));
  // Two were bought and one stands, so it is the limit that refuses here and not a missing
  // purchase.
  EXPECT_EQ(buildable(Barrel), Buildable::AtLimit);
}

TEST_F(FoodRules, MarketPricesRiseInSinglePrecisionAndRoundSteps) {
  struct Case {
    const char* type;
    int first, bought;
    int64_t price;
  };
  // A chair grows dearer 1.32-fold: twice gives 1,742,400, which becomes 1,740,000. A workbench
  // grows 15.3-fold: three times gives 358,157,700, which becomes 358,000,000.
  for (const auto& [type, first, bought, price] : {Case{"椅子", 1'000'000, 1, 1'320'000},
                                                   {"椅子", 1'000'000, 2, 1'740'000},
                                                   {"作業台", 100'000, 1, 1'530'000},
                                                   {"作業台", 100'000, 3, 358'000'000}}) {
    // The row is blank except for the type and the first price, the two values these cases vary.
    EXPECT_EQ(marketPrice({{}, "", "", "", type, first}, bought), price);
  }
  for (const FoodMarketRow& item : foodMarketTable())
    EXPECT_GT(marketPrice(item, 1), item.initialGoldValue) << item.name;
}

TEST_F(FoodRules, AnOfferIsTestedAgainWhenItIsTaken) {
  EXPECT_FALSE(done(takeOffer(researchOffers().front())));
  purse().earn(Currency::Gold, 1'000'000);
  EXPECT_FALSE(done(takeOffer(named(marketOffers(), "ニニンジの種"))));
  // Kept from before the purchase, so the second attempt presents an offer that has gone stale.
  const FoodOffer seat = named(marketOffers(), "椅子");
  EXPECT_TRUE(done(takeOffer(seat)));
  EXPECT_FALSE(done(takeOffer(seat))) << "the next one is dearer";
  // One seat without a chair and one for the chair, so the second attempt bought nothing.
  EXPECT_EQ(DiningTable::seats(), 2u);
}

TEST_F(FoodRules, ResearchStartsWithTheWorkbenchAndEndsAt1400Vitality) {
  EXPECT_EQ(researchOffers().front().item, Workbench);
  purse().earn(Currency::ResearchPoint, 1'000'000'000);
  // The list is asked for once, before anything is researched, so all offers must be takeable in
  // its order. The second attempt shows that each is taken once.
  for (const FoodOffer& offer : researchOffers()) {
    EXPECT_TRUE(done(takeOffer(offer))) << offer.name;
    EXPECT_FALSE(done(takeOffer(offer))) << offer.name;
  }
  EXPECT_EQ(foodData().maxVitality, 1400);
  // Research that raises the maximum raises the current vitality with it.
  EXPECT_EQ(foodData().currentVitality, 1400);
  for (const FacilityNo kind : {Farm, StyrinTree, DouvTree, Cocoppi_Barn, Mogyu_Barn}) {
    EXPECT_TRUE(kindData(kind).isAutomation);
  }
}

TEST_F(FoodRules, CookingTakesAllItNeedsOrNothing) {
  const CookMasterDataModel& smoothie = recipeOf("虹色スムージー");
  // Ingredients for three portions against vitality for two, so that it is vitality that refuses
  // the third.
  for (const auto& [name, count] : smoothie.consumeFoods) addToStock({{name, count * 3}});
  EXPECT_FALSE(done(cook(smoothie, 1))) << "no pot stands";
  build(AlchemyPot, 2);
  // Set after the pot is built, so that building does not disturb the exact amount.
  foodData().currentVitality = smoothie.consumeVitalityValue * 2;
  // None, one too many, and a number so large that doubling it no longer fits into 64 bits. None
  // of them may take anything.
  for (const int64_t portions : {int64_t{0}, int64_t{3}, int64_t{1} << 62})
    EXPECT_FALSE(done(cook(smoothie, portions)));
  EXPECT_TRUE(done(cook(smoothie, 2)));
  EXPECT_EQ(stockOf("虹色スムージー"), 2);
  EXPECT_EQ(foodData().currentVitality, 0);
  // Two of the three sets of ingredients are gone. The refused attempts took none.
  for (const auto& [name, count] : smoothie.consumeFoods) EXPECT_EQ(stockOf(name), count) << name;
}

// Counts what comes and goes beside the rules, while a player does whatever comes to mind.
TEST_F(FoodRules, NothingIsLostOrMadeUpWhateverThePlayerDoes) {
  constexpr int64_t points = 100'000'000;
  std::map<std::string, int64_t> ledger{{researchPointName, points}};
  purse().earn(Currency::ResearchPoint, points);
  // Far above the maximum, so passing time adds nothing that would have to be booked.
  int64_t vitality = foodData().currentVitality = 1'000'000;
  for (FP_FacilityDataModel& kind : foodData().facilityDataModels) {
    kind.isResearched = true;
    kind.boughtMarketCount = 2;
  }
  kindData(Farm).isAutomation = true;
  auto& sections = foodData().foodProductionSectionDataModels;
  const auto crops = facilityMaster(Farm).productItems;
  std::mt19937 chance(1);
  // Picks among the first `most` entries. The list must not be empty, or the remainder would be by
  // zero.
  const auto any = [&](auto& list, size_t most = 14) -> auto& { return list[chance() % std::min(most, list.size())]; };
  const auto book = [&](const FoodAmounts& foods, int sign) {
    for (const auto& [name, amount] : foods) ledger[name] += sign * amount;
  };
  int cooked = 0, meals = 0;
  for (int turn = 0; turn < 3000; ++turn) {
    FP_SectionDataModel& section = any(sections);
    section.isSectionUnlocked = true;
    // Harvested before planting, because planting another crop on a ripe field brings the harvest
    // into the stock, where the ledger would miss it.
    book(harvest(section), 1);
    // Refusals are welcome here and below: whatever is refused must leave no trace in the books.
    construct(section, any(facilityMasters()).number);
    plant(section, any(crops));
    // What upgrades and buildings cost is not booked, since the resets at the end must give it
    // back.
    if (turn % 7 == 0) done(upgradeFacility(section));
    if (turn % 23 == 0) resetFacility(section);
    // Returns what was delivered without a harvest by hand, such as research points and the crops
    // of automated fields.
    book(advanceFood(chance() % 900), 1);
    book(harvest(section), 1);
    const FacilityMaster* facility = facilityOn(section);
    // Also keeps `any` from an empty recipe list.
    if (!facility || facility->recipes.empty()) continue;
    const CookMasterDataModel& recipe = any(facility->recipes, 3);
    if (!done(cook(recipe, 2))) continue;
    ++cooked;
    ledger[recipe.cookFoodName] += 2;
    for (const auto& [name, count] : recipe.consumeFoods) ledger[name] -= 2 * count;
    vitality -= 2 * recipe.consumeVitalityValue;
    DiningTable table;
    table.seat(character(0));
    table.AutoSelectFoods();
    // Booked before the meal, which clears the table. A full character is not seated.
    book(table.dishes(), -1);
    meals += !table.eat().empty();
  }
  // Guards against a run in which nearly everything was refused and the books balance for want of
  // entries.
  ASSERT_GT(std::min(cooked, meals), 20);
  for (const std::string& crop : crops) {
    // Two seeds of each crop were bought, and each is either free or in a field.
    EXPECT_EQ(freeSeeds(crop) + std::ranges::count(sections, crop, &FP_SectionDataModel::productionItemName), 2);
  }
  // Resetting returns the points and vitality put into the facilities, so the books can be
  // compared with the stock.
  std::ranges::for_each(sections, resetFacility);
  for (const auto& [name, amount] : ledger) {
    EXPECT_EQ(stockOf(name), amount) << name;
    EXPECT_GE(amount, 0) << name;
  }
  for (const FP_FacilityDataModel& kind : foodData().facilityDataModels) EXPECT_EQ(kind.constructedCount, 0);
  // After the resets, only the vitality spent on cooking may be missing.
  EXPECT_EQ(foodData().currentVitality, vitality);
}

TEST_F(FoodRules, BoughtTimeOnlyMakesTheFacilitiesWork) {
  purse().earn(Currency::RainbowCrystal, 1099);
  build(Farm);
  EXPECT_FALSE(buyInstantProduction(BoostSize::Once).take()) << "nothing is planted";
  build(Workbench);
  FP_SectionDataModel& tree = build(StyrinTree);
  foodData().currentVitality = character(0).satietyLevel = 50;
  // A single purchase is six hours of work, and ten give eleven: 66 hours at 2 points a second are
  // 475,200.
  EXPECT_EQ(buyInstantProduction(BoostSize::TenTimes).take(), (FoodAmounts{{researchPointName, 475'200}}));
  EXPECT_EQ(foodData().currentVitality, 50);
  EXPECT_EQ(character(0).satietyLevel, 50);
  // The tree bears once and then waits, however much time was bought.
  EXPECT_EQ(harvest(tree), (FoodAmounts{{"ステュリン", 2}}));
  // The ten cost 1,000 of the 1,099 crystals, so the refused purchase before them was free.
  EXPECT_FALSE(buyInstantProduction(BoostSize::Once).take()) << "99 crystals are left";

  purse().earn(Currency::RainbowCrystal, 1);
  // Section 2 holds the workbench, the second facility built. Without it there is an empty field
  // and a tree that soon waits with its fruit, so bought time would bring nothing.
  resetFacility(sectionData(2));
  advanceFood(100'000);
  EXPECT_FALSE(buyInstantProduction(BoostSize::Once).take()) << "the tree is ripe already";
}

TEST_F(FoodRules, TenAreElevenHarvestsButTenRefills) {
  purse().earn(Currency::RainbowCrystal, 2000);
  EXPECT_TRUE(done(buyInstantHarvest(oneHarvest(build(Workbench, 2), ""), BoostSize::TenTimes)));
  // Eleven days of 86,400 seconds at 4 points.
  EXPECT_EQ(stockOf(researchPointName), 3'801'600);
  foodData().currentVitality = 40;
  EXPECT_TRUE(done(buyVitality(BoostSize::TenTimes)));
  advanceFood(600);
  // Ten refills of 100 on top of 40. Vitality above the maximum is neither cut back nor raised by
  // passing time.
  EXPECT_EQ(foodData().currentVitality, 1040);
}

TEST_F(FoodRules, WritesTimesAmountsAndLevels) {
  // Amounts are cut and not rounded: 1,239,999 is 123万 and not 124万. A field leaves out zero
  // minutes where a barn writes them, and a time below zero reads as 0秒.
  const std::pair<std::string, const char*> cases[] = {
      {productionTimeText(7200, FacilityWork::Field), "2時間"},
      {productionTimeText(7200, FacilityWork::Barn), "2時間0分"},
      {productionTimeText(61, FacilityWork::Tree), "1分1秒"},
      {productionTimeText(-3, FacilityWork::Tree), "0秒"},
      {vitalityText(123'456), "12.3万"},
      {vitalityCostText(123'456), "12万"},
      {neededText(1'239'999), "123万"},
      {nutritionText(0.25f), "0.2"},
      {nutritionText(2'500'000), "250万"},
      {nextLevelText(facilityMaster(Mogyu_Barn), 3), "モーギューミルクを6個収穫できるようになります"},
      {reachedLevelText(facilityMaster(Cocoppi_Barn), 4), "ココッピの肉を2個生産できるようになりました！"},
      {nextLevelText(facilityMaster(Barrel), 2), "シュムギビールを調理できるようになります"}};
  for (const auto& [written, expected] : cases) EXPECT_EQ(written, expected);
}

TEST_F(FoodRules, TheWayToAFoodTicksWhatIsDone) {
  // Writes the steps as a string, x for done and a dot for open, so an expectation shows the whole
  // way at once.
  const auto ticks = [](const std::string& food) {
    std::string marks;
    for (const WayToFood::Step& step : wayTo(food).steps) marks += step.done ? 'x' : '.';
    return marks;
  };
  build(Cocoppi_Barn, 2);
  build(Farm, 1, "ニニンジ");
  // Meat needs a barn of level 4 and this one has level 2, so its way has a step for upgrading
  // that the eggs do without.
  EXPECT_EQ(ticks("ココッピの肉"), "xxx..");
  EXPECT_EQ(ticks("ココッピの卵"), "xxx.");
  EXPECT_EQ(ticks("ニニンジ"), "xxxx.");
  // The field stands, but with another crop, so most of the way to this one is still open.
  EXPECT_EQ(ticks("トマット"), "x....");
  EXPECT_EQ(ticks("ふわふわパン"), ".....");
  EXPECT_EQ(wayTo("ココッピの肉").steps[3].text, "ココッピの小屋をLv4までアップグレードします");
}

TEST_F(FoodRules, EveryFoodHasASourceAndEverythingAPicture) {
  std::vector<std::string> names;
  for (const CatalogueRow& food : foodTable()) {
    names.push_back(foodPicture(foodMaster(food.name)->foodName));
    // The rest is for crops, which need a seed and a picture for each stage of growth.
    if (sourceOf(food.name).facility.number != Farm) continue;
    EXPECT_EQ(kindData(seedOf(food.name)).facilityName, food.name + "の種");
    for (const char* stage : {"_1", "_2", "_3"}) names.push_back("crop_" + food.key + stage);
  }
  for (const FacilityMaster& facility : facilityMasters()) {
    for (int level = 1; level <= highestFacilityLevel; ++level) {
      names.push_back(facility.picture(level));
      // A tree shows its fruit, so each level needs a second picture.
      if (facility.work() == FacilityWork::Tree) names.push_back(facility.picture(level) + "_ripe");
    }
  }
  Pictures pictures(gameFolder() + "/art");
  // Expected one by one, so a single run names all the pictures that are lacking.
  for (const std::string& name : names) EXPECT_TRUE(pictures.draw(name, 16, 16)) << name;
}

}  // namespace
}  // namespace mirewell
