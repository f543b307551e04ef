// The camp's rules: effects, prices, refills, and a month of a player who builds whatever can be paid.
#include "camp/buildings.h"
#include "camp/gathering.h"
#include "camp/goddess.h"
#include "game_test.h"

namespace mirewell {
namespace {

using enum Building;

class CampRules : public GameTest {
 protected:
  void SetUp() override { start(); }
  static CampData& camp() { return saved<CampData>(); }
  // The fixed seed makes every run draw the same numbers.
  Random random{5};
};

TEST_F(CampRules, EffectsGrowWithLevelsAndSkins) {
  struct Case {
    Building building;
    int level;
    std::array<int, skinCount> skins;
    float effect;
  };
  // Skins raise what the level gives: the Bank's 600 become 690. At level 0 the Goddess gives
  // nothing whatever her skins, while Fortune starts from 1, so its skins work without any level.
  const Case cases[] = {{Bank, 0, {}, 0},
                        {Bank, 10, {}, 60},
                        {Bank, 30, {}, 600},
                        {Bank, 30, {0, 0, 0, 0, 2, 1, 0}, 690},
                        {Goddess, 0, {3, 0, 0, 2}, 0},
                        {Goddess, 30, {3, 0, 0, 2}, 65},
                        {Training, 20, {}, 197},
                        {Training, 30, {0, 0, 3, 0, 0, 0, 2}, 1140},
                        {Fortune, 0, {}, 1},
                        {Fortune, 0, {0, 2}, 1.6f},
                        {Fortune, 3, {}, 1.9f},
                        {Fortune, 30, {}, 10},
                        {Inn, 5, {}, 10},
                        {Labo, 42, {}, 42}};
  for (const auto& [building, level, skins, effect] : cases) {
    EXPECT_EQ(effectAt(building, level, {.levels = skins}), effect) << buildingRow(building).key << level;
  }
}

TEST_F(CampRules, PricesAreKnownToTheLastDigit) {
  const std::tuple<Building, int, int64_t> cases[] = {
      {Bank, 0, 200'000},          {Bank, 10, 5'430'000}, {Bank, 29, 198'000'000},    {Goddess, 29, 115'000'000},
      {Training, 29, 415'000'000}, {Fortune, 1, 870'000}, {Fortune, 29, 167'000'000}, {Inn, 2, 37'120'000},
      {Inn, 4, 406'000'000},       {Labo, 41, 61'380'000}};
  // The level is the one the building has now; the price is for the step to the next.
  for (const auto& [building, level, price] : cases) EXPECT_EQ(GoldValueToNextLevel(building, level), price);
}

TEST_F(CampRules, APointGivesEveryRefillAndKeepsTheRest) {
  CampMaterialModel& point = *camp().GetCampMaterialData(6);  // every 10 seconds
  point.is_AutomaticAcquisition = true;
  // A refill brings 1 and the Inn adds 6, hence the 7 for each refill below.
  camp().addMaterialDropValue_InnEffect = 6;
  // With 5 seconds to wait, 25 seconds refill at 5, 15 and 25 and leave a full wait of 10; 24
  // seconds refill twice and leave 1. A wait of 0 refills with the next second, but not when no
  // time passes.
  const std::array<int, 4> cases[] = {{5, 3, 0, 2},  {5, 5, 1, 10}, {5, 24, 2, 1}, {5, 25, 3, 10},
                                      {5, 20, 2, 5}, {0, 1, 1, 10}, {0, 0, 0, 0}};
  for (const auto& [wait, seconds, refills, waitAfter] : cases) {
    point.value = 0;
    point.repopObjectWaitTime = wait;
    advanceGathering(camp(), seconds, Gathered::Automatic, random);
    EXPECT_EQ(point.value, 7 * refills) << wait << " " << seconds;
    EXPECT_EQ(point.repopObjectWaitTime, waitAfter) << wait << " " << seconds;
  }
}

TEST_F(CampRules, ADayAtOnceEqualsItsSeconds) {
  for (CampMaterialModel& point : camp().campMaterialModelDatas) {
    // Every third point is not automatic, so both kinds are compared. Point 3 is one of them and
    // is looked at again below.
    point.is_AutomaticAcquisition = point.serialNo % 3 != 0;
    point.repopObjectWaitTime = random.between(0, point.standardRepopSeconds);
  }
  camp().progressSecondsToProductStamina = 200;
  camp().productStaminaCount = 2;
  camp().producedStaminaValue_GoddessEffect = 20;
  // Copied after all the settings, so that both camps begin alike. One then takes each span in a
  // single call, the other second by second.
  CampData ticked = camp();
  // Together these are 86,400 seconds, one day. Comparing after each span also covers those that
  // end in the middle of a wait.
  for (const int seconds : {1, 7300, 79'099}) {
    advanceGathering(camp(), seconds, Gathered::Automatic, random);
    advanceGoddess(camp(), 10, {seconds, true});
    for (int i = 0; i < seconds; ++i) {
      advanceGathering(ticked, 1, Gathered::Automatic, random);
      advanceGoddess(ticked, 10, {});
    }
    ASSERT_EQ(toJson(camp()), toJson(ticked)) << seconds;
  }
  // 20 from before and 24 hours of 10 would make 260; the store stops at 240.
  EXPECT_EQ(camp().producedStaminaValue_GoddessEffect, 240) << "a day is the most";
  EXPECT_EQ(camp().GetCampMaterialData(3)->value, 0) << "it only refills";
  // A point that is not automatic refills without adding to its value. The first gathering by hand
  // takes what is there, so the second finds nothing.
  EXPECT_TRUE(gatherByHand(camp(), 3, random));
  EXPECT_FALSE(gatherByHand(camp(), 3, random));
}

TEST_F(CampRules, OnlyAnAbsenceRevaluesTheGoddessHours) {
  advanceGoddess(camp(), 10, {7200, true});
  advanceGoddess(camp(), 12, {3600, false});
  // Two hours at 10 and one at 12: while the player is there, hours already earned keep their old
  // rate.
  EXPECT_EQ(camp().producedStaminaValue_GoddessEffect, 32);
  // Ten seconds of absence are enough to count all three hours at the new rate: 3 * 12 = 36.
  advanceGoddess(camp(), 12, {10, true});
  EXPECT_EQ(camp().producedStaminaValue_GoddessEffect, 36);
}

TEST_F(CampRules, JewelsFollowTheHouseOfFortune) {
  camp().GetCampMaterialData(1)->is_AutomaticAcquisition = true;
  camp().rareDropMultipleRatio_Fortune = 10;  // 201 of 100000
  const CampFinds finds = advanceGathering(camp(), 1'000'000, Gathered::Automatic, random);
  EXPECT_NEAR(finds.at(0).jewels, 1005, 100);
  // The finds are not only reported but have already been paid into the purse.
  EXPECT_EQ(purse().balance(Currency::Rokkahoju), finds[0].jewels);
}

TEST_F(CampRules, ThePeriodDecidesHowAWaitIsWritten) {
  // The full period chooses the form, so the text keeps its shape while the wait runs down: 5
  // seconds of 27,000 are still "00:00:05". A wait of 0 shows the whole period again.
  const std::tuple<int, int, const char*> cases[] = {
      {60, 45, "45"}, {90, 75, "01:15"}, {27'000, 3725, "01:02:05"}, {27'000, 5, "00:00:05"}, {300, 0, "05:00"}};
  for (const auto& [period, wait, written] : cases) {
    EXPECT_EQ(waitText({.materialName = "", .repopObjectWaitTime = wait, .standardRepopSeconds = period}), written);
  }
}

TEST_F(CampRules, ALevelIsPaidOnceAndOnlyInFull) {
  camp().buildingLevel_Inn = 2;
  purse().earn(Currency::Gold, 1'000'000'000);
  // There is gold enough for the price of 37,120,000, so it is the materials that stop this one,
  // and nothing may be taken.
  EXPECT_EQ(BuildingUpgrade(Inn, 2).take(), Lapsed) << "no materials";
  for (CampMaterialModel& material : camp().campMaterialModelDatas) material.value = 100'000;
  EXPECT_EQ(BuildingUpgrade(Inn, 2).take(), Paid);
  // The same upgrade from level 2 a second time, as after a double tap. The Inn is at 3 by now, so
  // it lapses, and the gold is taken once.
  EXPECT_EQ(BuildingUpgrade(Inn, 2).take(), Lapsed);
  EXPECT_EQ(purse().balance(Currency::Gold), 1'000'000'000 - 37'120'000);
  EXPECT_EQ(purse().balance(Currency::Rokkahoju), 18);
  EXPECT_EQ(camp().addMaterialDropValue_InnEffect, 6);
  camp().buildingLevel_Inn = 5;
  EXPECT_EQ(BuildingUpgrade(Inn, 5).take(), Lapsed);
}

// Three visits a day with three minutes of tapping each. Two thirds of the day's gold go to the camp, and the maps come
// on days 2, 12 and 21.
class CampMonth : public CampRules {
 protected:
  void visit(int day) {
    // Half a million more each day up to 3,500,000 on day 7, then 800,000 more each day: 4,300,000
    // on day 8. The two parts meet without a jump.
    const int64_t goldADay = day <= 7 ? 500'000 * day : 3'500'000 + 800'000 * (day - 7);
    // Two thirds of the day's gold, spread over three visits, are two ninths for each.
    purse().earn(Currency::Gold, goldADay * 2 / 9);
    // The three minutes of tapping are left out here because the loop below passes them. Three
    // visits then make exactly 24 hours.
    advanceGathering(camp(), 8 * 3600 - 180, Gathered::Automatic, random);
    // Each map opens six points: none on day 1, 6 from day 2, 12 from day 12 and 18 from day 21.
    const int open = 6 * ((day >= 2) + (day >= 12) + (day >= 21));
    for (int seconds = 0; seconds < 180; seconds += 4) {
      for (int serialNo = 1; serialNo <= open; ++serialNo) gatherByHand(camp(), serialNo, random);
      advanceGathering(camp(), 4, Gathered::Automatic, random);
    }
    // Buildings are picked at random, as by a player without a plan. One that cannot be paid uses
    // up a try, so a visit brings at most 12 levels.
    for (int tries = 0; tries < 12; ++tries) {
      const Building building = allBuildings[static_cast<size_t>(random.between(0, 5))];
      // The level is read anew for each try, since an upgrade from a level that is already past
      // lapses.
      if (canUpgrade(building)) BuildingUpgrade(building, levelOf(camp(), building)).take();
    }
  }
};

// A change to prices, refills or the number of random draws can move these levels. The margin of 1
// leaves some room for luck, and the checks on days 4 and 14 follow the third visit of the day.
TEST_F(CampMonth, ReachesTheLevelsThatThePricesMean) {
  for (int day = 1; day <= 30; ++day) {
    for (int i = 0; i < 3; ++i) visit(day);
    if (day == 4) EXPECT_GE(camp().buildingLevel_Labo, 1);
    if (day == 14) EXPECT_NEAR(camp().buildingLevel_Goddess, 5, 1);
  }
  const std::pair<Building, int> meant[] = {{Bank, 13},   {Goddess, 13}, {Training, 7},
                                            {Fortune, 9}, {Inn, 2},      {Labo, 18}};
  for (const auto& [building, level] : meant) {
    EXPECT_NEAR(levelOf(camp(), building), level, 1) << buildingRow(building).key;
  }
}

}  // namespace
}  // namespace mirewell
