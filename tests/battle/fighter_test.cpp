// Losses and timed effects: the same for everyone who fights.
#include "battle/fighter.h"

#include <gtest/gtest.h>

#include "battle/damage.h"

namespace mirewell {
namespace {

using enum Strength;

// The cases fit half the attack less a quarter of the defence, each rounded down: 101 against 7
// gives 50 - 1 = 49. A twentieth of the attack is the least: 100 against 400 still costs 5, but 19
// against 36 costs 0, as a twentieth of 19 rounds down to nothing. The spared share comes off
// last, and a share above 1 does not heal.
TEST(Blow, TakesWhatTheDefenceLetsThroughOrATwentieth) {
  struct {
    int64_t attack, defence;
    float spared;
    int64_t loss;
  } const cases[] = {
      {100, 100, 0, 25}, {100, 400, 0, 5},    {19, 36, 0, 0},      {101, 7, 0, 49}, {100, 100, 0.2f, 20},
      {100, 100, 1, 0},  {100, 100, 1.5f, 0}, {1000, 3000, 0, 50}, {39, 0, 0, 19},  {50'000'000, 0, 0, 25'000'000}};
  for (const auto& c : cases) {
    EXPECT_EQ(blow(c.attack, c.defence, c.spared).loss(), c.loss) << c.attack << " against " << c.defence;
  }
}

TEST(Critical, IsCertainAt100AndNeverBelow1) {
  Random random(1);
  for (int i = 0; i < 300; ++i) {
    EXPECT_EQ(critical(100, HitKind::Magic, 100, 1.35f, random).amount, 202);
    // If half a percent counted as a chance, 300 tries would bring one or two critical hits on
    // average.
    EXPECT_EQ(critical(100, HitKind::Magic, 0.5f, 1.35f, random).amount, 100);
  }
}

class Effects : public testing::Test {
 protected:
  void SetUp() override {
    fighter.setStrength(MaxHp, 1000);
    fighter.setStrength(Attack, 300, 200);  // a part of it came from elsewhere
    fighter.setStrength(Defence, 101);
    fighter.recover();
  }
  static Effect lasting(const char& source, Strengths changes, int percent, Ticks end) {
    return {.source = &source, .changes = changes, .percent = percent, .end = end};
  }
  Fighter fighter;
  // A source is known by its address alone. Both hold 0, yet as separate members they are two
  // sources.
  const char elena = 0, kanure = 0;
};

TEST_F(Effects, OfOneSourceNeitherAddUpNorLastLonger) {
  EXPECT_TRUE(fighter.receive(lasting(elena, Attack | Defence, 20, 600)));
  EXPECT_FALSE(fighter.receive(lasting(elena, Attack, 50, 900)));
  EXPECT_TRUE(fighter.receive(lasting(kanure, Attack, 10, 700)));
  // The percentages are taken from the 200 and not from the full 300: 20 percent give 40 and 10
  // percent give 20. When the first one ends, 320 remain.
  EXPECT_EQ(fighter[Attack], 360);
  EXPECT_EQ(fighter[Defence], 121);
  fighter.pass(0, 599);
  EXPECT_EQ(fighter[Attack], 360);
  fighter.pass(599, 600);
  EXPECT_EQ(fighter[Attack], 320) << "each takes back what it gave, and no more";
  fighter.pass(600, 700);
  EXPECT_EQ(fighter[Attack], 300);
  EXPECT_TRUE(fighter.receive(lasting(elena, Attack, 50, 900)));
}

TEST_F(Effects, ThatWeaken) {
  fighter.receive(lasting(elena, Defence, -30, 300));
  // 30 percent off 101 leave 70.7, of which 70 count.
  EXPECT_EQ(fighter[Defence], 70);
  // The attack stops at 0 instead of -100. When the effect ends it gives back 300, not 400.
  fighter.receive({.source = &kanure, .changes = Attack, .amount = -400, .end = 300});
  EXPECT_EQ(fighter[Attack], 0);
  fighter.pass(0, 300);
  EXPECT_EQ(fighter[Defence], 101);
  EXPECT_EQ(fighter[Attack], 300);
}

TEST_F(Effects, ThatBiteTakeTheirAmountOnceASecond) {
  fighter.receive({.source = &elena, .hpPerSecond = 100, .begin = 5, .end = 5 + 3 * ticksPerSecond});
  EXPECT_EQ(fighter.hp, 900) << "the first bite comes at once";
  Ticks now = 5;
  // The steps do not fall on whole seconds after the beginning, and still no bite is lost or
  // doubled. Three seconds bring three bites, at 0, 1 and 2 seconds; the end brings no fourth.
  for (int i = 0; i < 40; ++i, now += 10) fighter.pass(now, now + 10);
  EXPECT_EQ(fighter.hp, 700);
}

TEST_F(Effects, OnTheMaximumCutTheHpWhenTheyEnd) {
  fighter.receive(lasting(elena, MaxHp, 50, 60));
  // The maximum is 1500 now, but the HP stayed at 1000, so healing 400 leads to 1400.
  fighter.heal(400);
  EXPECT_EQ(fighter.hp, 1400);
  fighter.pass(0, 60);
  EXPECT_EQ(fighter.hp, 1000);
}

}  // namespace
}  // namespace mirewell
