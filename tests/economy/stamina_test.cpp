// How stamina comes back and is spent.
#include "economy/stamina.h"

#include "economy/stamina_rules.h"
#include "engine/random.h"
#include "game_test.h"
#include "records/christmas_mission_data.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

struct Step {
  const char* name;
  int current, most, next;  // seconds to the next point
  // A plain function pointer is enough because the lambdas in the table capture nothing.
  void (*change)(StaminaNewData&);
  int currentAfter;
  int64_t toFullAfter;
};
void PrintTo(const Step& step, std::ostream* out) { *out << step.name; }

class StaminaRules : public testing::TestWithParam<Step> {};
TEST_P(StaminaRules, KeepPointsAndTimeTogether) {
  const Step& step = GetParam();
  StaminaNewData stamina{.staminaCurrentValue = step.current, .staminaMaxValue = step.most};
  stamina.nextStaminaRecoveryTime = step.next;
  step.change(stamina);
  EXPECT_EQ(stamina.staminaCurrentValue, step.currentAfter);
  // The point under way counts with its remaining seconds and each further one with 120. At 80 of
  // 100 with 30 seconds left that is 19 * 120 + 30 = 2,310; at or above the maximum it is 0.
  EXPECT_EQ(stamina.secondsToRecoveryAllStamina(), step.toFullAfter);
}
// For the rest that counts on, 1,000 seconds first finish the 100 under way, then give 7 points
// from the remaining 900 and leave 60 over: 58 points, and 41 * 120 + 60 = 4,980 to go. The shift
// by 40 is a time too long for 32 bits.
INSTANTIATE_TEST_SUITE_P(
    All, StaminaRules,
    testing::Values(
        Step{"spent from the full", 100, 100, 120, [](auto& s) { changeStamina(s, -10); }, 90, 1200},
        Step{"spent down through the maximum", 105, 100, 120, [](auto& s) { changeStamina(s, -10); }, 95, 600},
        Step{"spent above the maximum", 105, 100, 120, [](auto& s) { changeStamina(s, -3); }, 102, 0},
        Step{"spending keeps the point under way", 90, 100, 30, [](auto& s) { changeStamina(s, -10); }, 80, 2310},
        Step{"a gift within the maximum", 97, 100, 120, [](auto& s) { changeStamina(s, 2); }, 99, 120},
        Step{"a gift beyond the maximum", 97, 100, 30, [](auto& s) { changeStamina(s, 5); }, 102, 0},
        Step{"a higher maximum", 100, 100, 120, [](auto& s) { raiseMaxStamina(s, 5); }, 100, 600},
        Step{"a second before the point", 50, 100, 120, [](auto& s) { recoverNaturally(s, 119); }, 50, 5881},
        Step{"the point", 50, 100, 120, [](auto& s) { recoverNaturally(s, 120); }, 51, 5880},
        Step{"a rest of the time counts on", 50, 100, 100, [](auto& s) { recoverNaturally(s, 1000); }, 58, 4980},
        Step{"until it is full", 91, 100, 20, [](auto& s) { recoverNaturally(s, 980); }, 100, 0},
        Step{"never beyond it", 91, 100, 20, [](auto& s) { recoverNaturally(s, 1LL << 40); }, 100, 0},
        Step{"what is above stays", 105, 100, 120, [](auto& s) { recoverNaturally(s, 5000); }, 105, 0}));

TEST(StaminaRules, ManyShortTimesRecoverWhatOneLongTimeDoes) {
  Random random(7);
  for (int round = 0; round < 200; ++round) {
    StaminaNewData piecewise{.staminaCurrentValue = random.between(0, 100), .staminaMaxValue = 100};
    StaminaNewData atOnce = piecewise;
    int total = 0;
    for (int part = random.between(0, 40); part >= 0; --part) {
      const int seconds = random.between(0, 400);
      // The rest of each part must be kept for the next: two parts of 60 seconds are worth one
      // point, although neither is enough alone.
      recoverNaturally(piecewise, seconds);
      total += seconds;
    }
    recoverNaturally(atOnce, total);
    ASSERT_EQ(piecewise.staminaCurrentValue, atOnce.staminaCurrentValue);
    ASSERT_EQ(piecewise.secondsToRecoveryAllStamina(), atOnce.secondsToRecoveryAllStamina());
  }
}

TEST(StaminaTexts, AreShort) {
  constexpr int64_t always = 1'000'000'000;
  EXPECT_EQ(staminaText(9999), "9999");
  // Digits are cut off, not rounded, and a zero after the point is dropped.
  EXPECT_EQ(staminaText(10'199), "1万");
  EXPECT_EQ(staminaText(12'345), "1.2万");
  EXPECT_EQ(staminaText(123'456), "12万");
  // With the large second argument 123,456 keeps the decimal that it loses above.
  EXPECT_EQ(staminaText(123'456, always), "12.3万");
}

using Stamina = GameTest;

TEST_F(Stamina, IsSpentOrLeftAlone) {
  startAndEnter();
  StaminaNewData& stamina = saved<StaminaNewData>();
  saved<MenuData>().is_Stamina_PushNotice_Active = true;
  // One more than the 50 the player has: the call must fail without taking a part or planning a
  // notification.
  EXPECT_FALSE(Run_ConsumeStamina(51));
  EXPECT_EQ(stamina.staminaCurrentValue, 50);
  EXPECT_TRUE(phone().notifications.empty());

  EXPECT_TRUE(Run_ConsumeStamina(10));
  EXPECT_EQ(stamina.staminaCurrentValue, 40);
  EXPECT_EQ(saved<ChristmasMissionData>().thisSeason().consumeStaminaCount, 10);
  ASSERT_EQ(phone().notifications.size(), 1u);
  // Ten points are missing at 120 seconds each.
  EXPECT_EQ(phone().notifications.begin()->second.when, world().clock.now() + 1200 * msPerSecond);

  // The gift fills the 10 points up again, so the planned notification has to be withdrawn.
  Run_StaminaRecoveryWithGift(10);
  EXPECT_TRUE(phone().notifications.empty()) << "nothing is left to wait for";
}

TEST_F(Stamina, TenRefillsArePaidAndTenArriveOnTopOfWhatHasGrownMeanwhile) {
  startAndEnter();
  StaminaNewData& stamina = saved<StaminaNewData>();
  // Brings the balance to exactly 1,000, the price of ten refills, whatever a new player starts
  // with.
  purse().earn(Currency::RainbowCrystal, 1000 - purse().balance(Currency::RainbowCrystal));
  EXPECT_TRUE(Run_ConsumeStamina(10));
  world().find("stamina_Recovery_Parent")->show();
  // 40 points are left, and ten refills of 50 come on top.
  EXPECT_EQ(text("temTime_Stamina_Value_TMP"), "540");
  // Long enough for one point of 120 seconds, so the preview has to move while the window is open.
  advance(130);
  EXPECT_EQ(text("temTime_Stamina_Value_TMP"), "541");
  tap("Run_10Time_Stamina_Recovery");
  advance(0.1);
  // The refills are added to the 41 points of this moment, not to the 40 from when the window
  // opened.
  EXPECT_EQ(stamina.staminaCurrentValue, 541);
  EXPECT_EQ(purse().balance(Currency::RainbowCrystal), 0);
}

}  // namespace
}  // namespace mirewell
