// The dining table: seats, dishes, and who gets what.
#include "food/dining_table.h"
#include "food_test.h"

namespace mirewell {
namespace {

using Seating = DiningTable::Seating;
using Serving = DiningTable::Serving;

// Seats characters from the front of the save and serves them from a stock filled for the purpose,
// so a test states only satieties and dishes.
class Dining : public FoodTest {
 protected:
  // One seat needs no chair, so three satieties buy two chairs. The list must not be empty.
  // Satiety is set before seating, because a full character is turned away.
  void seat(std::vector<int> satieties) {
    kindData(FacilityNo::chair).boughtMarketCount = static_cast<int>(satieties.size()) - 1;
    for (size_t i = 0; i < satieties.size(); ++i) {
      character(i).is_Character_Get = true;
      character(i).satietyLevel = satieties[i];
      ASSERT_EQ(table.seat(character(i)), Seating::Seated);
    }
  }
  // Stocks exactly what it serves, so afterwards no portion is left over for the table.
  void serve(const std::string& dish, int count) {
    addToStock({{dish, count}});
    while (count-- > 0) ASSERT_EQ(table.serve(dish), Serving::Served);
  }

  const std::string juice = "ニニンジジュース", soup = "キャベレスープ";  // fill 4 and 8
  DiningTable table;
};

TEST(FoodLevels, NeedWhatSinglePrecisionMakesOfTheCurve) {
  for (const auto& [level, need] :
       {std::pair{0, 20'000}, {1, 52'499}, {3, 122'454}, {50, 6'823'682}, {100, 84'844'144}}) {
    EXPECT_EQ(CalculateRequiredNutrition(level), need);
  }
  // 5,000 and 15,000 make the 20,000 that level 0 needs: level 1 begins with nothing left over.
  EXPECT_EQ((Nourishment{0, 0, 5'000}.after(3, 15'000)), (Nourishment{1, 3, 0}));
  // 150,000 less the 122,454 of level 3 leaves 27,546, so 132,530 are missing from the 160,076 of
  // level 4.
  EXPECT_EQ((Nourishment{3, 0, 100'000}.after(1, 50'000).missing()), 132'530);
  const Nourishment top = Nourishment{99, 0, 0}.after(1, 3e8f);
  EXPECT_EQ(top.level, 100);
  // The need of level 100 is taken off as well, though the level stays at 100. A float near 300
  // million moves in steps of 32, so the tolerance is two steps.
  EXPECT_NEAR(top.nutrition, 3e8 - 80'773'952 - 84'844'144, 64);
}

TEST_F(Dining, PortionsGoRoundAndTheMealIsItsPreview) {
  seat({90, 95, 99});
  serve(juice, 1);
  serve(soup, 1);
  // Read before the meal, which clears the table.
  const auto nutrition = static_cast<float>(table.nutrition());
  const std::vector<Helping> preview = table.preview();
  EXPECT_EQ(character(0).satietyLevel, 90);
  table.eat();

  float dealt = 0;
  for (size_t i = 0; i < 3; ++i) {
    // Juice and soup make 12 portions, dealt one at a time to gaps of 10, 5 and 1. The third diner
    // is full after one, the second after five, and the first gets the remaining six.
    EXPECT_EQ(preview[i].portions, (std::array{6, 5, 1}[i]));
    EXPECT_EQ(preview[i].after, Nourishment::of(character(i)));
    dealt += preview[i].nutrition;
  }
  EXPECT_NEAR(dealt, nutrition, 0.1);
  EXPECT_EQ(stockOf(juice) + stockOf(soup), 0);
  // The first diner ends at 96 and stays. The others reach 100.
  EXPECT_EQ(table.diners(), std::vector{character(0).characterName}) << "the full have left";
}

TEST_F(Dining, SeatsAreOneMoreThanChairsAndNotForEveryone) {
  character(2).satietyLevel = 100;
  character(3).foodLevel = 100;
  // The one seat is still free here, so both refusals are due to the characters themselves.
  EXPECT_EQ(table.seat(character(2)), Seating::Full);
  EXPECT_EQ(table.seat(character(3)), Seating::HighestLevel);
  seat({0, 0});
  EXPECT_EQ(table.seat(character(4)), Seating::NoSeat);
  EXPECT_TRUE(table.leave(character(0).characterName));
  // The neighbour who left does not make the others move up.
  EXPECT_EQ(table.seatOf(character(1).characterName), 1);
}

TEST_F(Dining, NeverHoldsMoreThanCanBeEaten) {
  seat({90, 90});
  serve(soup, 2);
  // Both soups in stock are on the table already. A missing portion is reported before a lack of
  // appetite.
  EXPECT_EQ(table.serve(soup), Serving::NoneLeft);
  addToStock({{soup, 1}});
  // Two gaps of 10 hold 20. A third soup would make 24.
  EXPECT_EQ(table.serve(soup), Serving::TooMuch);
  // The 16 on the table would not fit into the one diner who stays.
  EXPECT_FALSE(table.leave(character(0).characterName));
  table.takeAway(soup);
  serve(soup, 1);
  // This works only because `takeAway` removed both soups: one remaining and the new one would be
  // 16, too much for 10.
  EXPECT_TRUE(table.leave(character(0).characterName));
  // The last diner may go although a soup stands there. The table is cleared with them.
  EXPECT_TRUE(table.leave(character(1).characterName));
  EXPECT_TRUE(table.dishes().empty());
}

TEST_F(Dining, HoldsSevenKindsAndChoosesNoIngredient) {
  seat({0, 0, 0});
  for (FP_FoodDataModel& food : foodData().foodDataModels) food.foodValue = 1;
  table.AutoSelectFoods();
  // Asserted, since `front()` needs a list that is not empty.
  ASSERT_EQ(table.dishes().size(), 7u);
  EXPECT_EQ(table.dishes().front().name, "パーフェクトパフェ");
  EXPECT_EQ(table.serve(juice), Serving::TooManyKinds);
}

TEST_F(Dining, TheAutomaticChoiceAsksEachDinerForWholeDishes) {
  seat({75, 93});
  addToStock({{soup, 10}, {"ニニンジ", 10}});
  table.AutoSelectFoods();
  // A gap of 25 takes three soups of 8 and a gap of 7 takes none. Adding the gaps first would give
  // 32, and thus four.
  EXPECT_EQ(table.dishes(), (FoodAmounts{{soup, 3}}));
}

TEST_F(Dining, ADishThatWasCookedAwayIsNotEatenToo) {
  seat({0});
  serve("ふわふわパン", 3);
  addToStock({{"ふわふわパン", -2}});
  // Three were served but two have gone from the stock since, so one is eaten and the stock ends
  // at 0 instead of below it.
  EXPECT_EQ(table.eat().front().portions, foodMaster("ふわふわパン")->satietyValue);
  EXPECT_EQ(stockOf("ふわふわパン"), 0);
}

TEST_F(Dining, TheRememberedSeatingPassesOverTheFull) {
  seat({0, 0, 0});
  table.rememberSeating();
  character(1).satietyLevel = 100;
  DiningTable next;
  // A new table finds the seating, so it is kept outside the table that remembered it.
  next.prepare();
  EXPECT_EQ(next.diners(), (std::vector{character(0).characterName, character(2).characterName}));
}

}  // namespace
}  // namespace mirewell
