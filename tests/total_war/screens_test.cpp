/*
 * Drives the total war mode through its buttons and checks both what stands on the screen and what
 * the saved records hold. The fixture enters a game in which the mode is open, its tutorial read
 * and one attack left; a test then changes the records before it opens the screen. play() lets a
 * little time pass after each button, while a bare tap() checks the very moment of the tap. Where
 * a button cannot be reached, act() sends its operation straight to the object.
 */
#include <algorithm>
#include <set>

#include "economy/purse.h"
#include "game_test.h"
#include "records/character_data.h"
#include "total_war/war_attacks.h"
#include "total_war/war_rewards.h"

namespace mirewell {
namespace {

class TotalWar : public GameTest {
 protected:
  void SetUp() override {
    startAndEnter();
    // Floor 50 is the lowest that opens the mode; the first test shows that 49 leaves it locked.
    saved<DungeonAttackData>().highest_Reached_Floor = 50;
    war().is_TutorialRead = true;
    war().remainAttackCount = 1;
  }
  // Looks the record up at each call, so that a test which calls start() midway reads what the new
  // game has loaded.
  static TotalWarData& war() { return saved<TotalWarData>(); }
  void play(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) {
      tap(button);
      advance(0.3);
    }
  }
  float pace() { return world().clock.timeScale(); }
  // Earns only the difference, so the balance ends at `count` whatever it was before.
  void haveCrystals(int64_t count) {
    purse().earn(Currency::RainbowCrystal, count - purse().balance(Currency::RainbowCrystal));
  }
};

TEST_F(TotalWar, OpensFromFloor50) {
  saved<DungeonAttackData>().highest_Reached_Floor = 49;
  play({"Open_TotalWarScreen"});
  EXPECT_TRUE(shown("totalWarAttentionCanvas") && shown("totalWarLock"));
  EXPECT_FALSE(shown("totalWar_Parent") || shown("totalWarBadge"));

  saved<DungeonAttackData>().highest_Reached_Floor = 50;
  play({"Close_TotalWarAttentionCanvas", "Open_TotalWarScreen"});
  EXPECT_TRUE(shown("warStartPage") && shown("totalWarBadge"));
  world().key(World::Key::Back);
  EXPECT_FALSE(shown("totalWar_Parent"));
}

TEST_F(TotalWar, ABattleTakesAnAttackAndItsResultIsKept) {
  play({"Open_TotalWarScreen"});
  tap("Button_AttackStart");
  // No time has passed since the tap, so this total comes from the first moment alone.
  EXPECT_NE(text("warTotal"), "0") << "the first moment counts";
  EXPECT_EQ(text("warSeconds"), "30");
  EXPECT_FALSE(shown("Button_GameSpeedDown"));
  play({"Button_GameSpeedUp", "Button_GameSpeedUp", "Button_GameSpeedUp"});
  EXPECT_EQ(pace(), 10);
  EXPECT_FALSE(shown("Button_GameSpeedUp"));

  // At pace 10 these three seconds are worth the thirty of the battle. It then stands still at
  // pace 0 before the result page comes.
  advance(3);
  EXPECT_EQ(pace(), 0);
  EXPECT_FALSE(shown("warResultPage"));
  // A change of pace that arrives after the end must count for nothing: gameSpeed_TW is still 10
  // below.
  world().find("warBattlePage")->act("Button_GameSpeedDown");
  advance(1.5);
  EXPECT_EQ(text("warResultRank"), "到達浄化等級1");
  EXPECT_FALSE(shown("Open_CumulativeRewardScreen_FromResult"));
  play({"Close_ResultCanvas"});
  EXPECT_EQ(pace(), 1);
  EXPECT_FALSE(shown("Button_AttackStart") || shown("totalWarBadge"));

  // The game starts anew, so the values below come from the save and not from the battle just
  // played.
  start();
  advance(0.1);
  EXPECT_EQ(war().remainAttackCount, 0);
  EXPECT_EQ(war().gameSpeed_TW, 10);
  EXPECT_EQ(war().totalPurificationRank, 1);
  EXPECT_EQ(purse().balance(Currency::EvilDragonScale), 1);
}

TEST_F(TotalWar, ABattleCannotBeClosedAndGivesThePaceBackWhenItIsTornAway) {
  war().gameSpeed_TW = 10;
  // Each round of the loop spends one attack, so two are needed.
  war().remainAttackCount = 2;
  // At pace 10 the battle is over after about three seconds: 0.5 tears it away midway, 5.0 after
  // its end.
  for (const double seconds : {0.5, 5.0}) {
    play({"Open_TotalWarScreen", "Button_AttackStart"});
    EXPECT_THROW(tap("homeButton"), NotPossible);
    world().key(World::Key::Back);
    advance(seconds);
    Object& mode = *world().find("totalWar_Parent");
    mode.act("Close_TotalWarScreen");
    EXPECT_TRUE(shown("warBattlePage"));

    // Unlike the two attempts to close it above, this operation does end the battle, and it has to
    // set the pace back at once.
    mode.act("ReturnToHome");
    EXPECT_EQ(pace(), 1);
    advance(1);
    EXPECT_TRUE(sounds().sounding("BGM_Home"));
  }
}

TEST_F(TotalWar, TheBarChangesItsColourAtEveryRank) {
  for (CharacterModel& c : saved<CharacterData>().CharacterDatas) c.stat(StatKind::Attack).value = 30'000;
  play({"Open_TotalWarScreen", "Button_AttackStart"});
  // Cuts off the word before the number by its length in bytes: "等級12" gives 12.
  const auto rank = [&] { return std::stoi(text("warRank").substr(std::string("等級").size())); };
  const auto colour = [&] { return world().find("warFrontBar")->get<Plate>()->look.top; };
  int steps = 0;
  std::set<int> unchanged;
  while (text("warSeconds") != "0") {
    const int before = rank();
    const Colour colourBefore = colour();
    step(1);
    // A step that gains no rank, or several at once, says nothing about neighbouring ranks and is
    // passed over.
    if (rank() != before + 1) continue;
    ++steps;
    if (colour() == colourBefore) unchanged.insert(rank());
  }
  // Without enough single steps the check below would pass with hardly anything compared.
  EXPECT_GT(steps, 12);
  EXPECT_EQ(unchanged, std::set<int>{});
}

TEST_F(TotalWar, AMightyArmyEndsOnTheLastRankAndFreesNina) {
  for (CharacterModel& c : saved<CharacterData>().CharacterDatas) c.stat(StatKind::Attack).value = 100'000'000;
  war().gameSpeed_TW = 10;
  play({"Open_TotalWarScreen", "Button_AttackStart"});
  EXPECT_EQ(text("warRank"), "等級150");
  EXPECT_TRUE(shown("warFlames") && shown("sealedNina"));
  advance(5);
  EXPECT_FALSE(sounds().sounding("SE_TWFireAfter50thRank"));
  play({"Open_CumulativeRewardScreen_FromResult"});
  EXPECT_EQ(pace(), 1);

  while (text("nextWarRewardText") != "ニーナ") play({"Button_ReceiveReward"});
  // The loop stops when Nina is the next reward, so this press is the one that frees her.
  play({"Button_ReceiveReward"});
  advance(2);
  EXPECT_EQ(text("prizeName"), "ニーナ");
  // Her prize has to be put away before the remaining rewards can be received.
  play({"NextPrize"});
  while (shown("Button_ReceiveReward")) play({"Button_ReceiveReward"});
  EXPECT_TRUE(shown("warRewardInProgress") && shown("cumulativeRewardCover"));
  EXPECT_FALSE(shown("sealedNina"));
  EXPECT_TRUE(shown("sealedSuu"));
}

TEST_F(TotalWar, AfterTheLastRewardThereIsNoNextOne) {
  war().clearedCumulativePurificationRewardCount = static_cast<int>(cumulativeRewards().size());
  // One less than was cleared, so exactly one reward is left to receive.
  war().receivedCumulativePurificationRewardCount = war().clearedCumulativePurificationRewardCount - 1;
  play({"Open_TotalWarScreen", "Open_CumulativeRewardCanvas", "Button_ReceiveReward"});
  EXPECT_TRUE(shown("warToBeContinued"));
  EXPECT_FALSE(shown("nextWarReward"));
}

// The limit looks at the count before the purchase: 88 + 1 = 89 still lets the window open, and
// ten more make 99. The 1,100 crystals pay for both exactly.
TEST_F(TotalWar, AttacksAreSoldUpToNinety) {
  war().remainAttackCount = 88;
  haveCrystals(1100);
  play({"Open_TotalWarScreen", "Open_AddAttackCountScreen", "Run_AddOnceAttackCount", "Open_AddAttackCountScreen",
        "Run_Add10TimeAttackCount"});
  EXPECT_EQ(text("warAttacksLeft"), "99");
  EXPECT_EQ(purse().balance(Currency::RainbowCrystal), 0);
  EXPECT_FALSE(shown("Open_AddAttackCountScreen"));
  EXPECT_EQ(logged("総力戦の挑戦回数を"), 2u);
}

TEST_F(TotalWar, WhatWasNotPaidIsNotCalledBought) {
  war().remainAttackCount = 0;
  haveCrystals(99);
  play({"Open_TotalWarScreen", "Open_AddAttackCountScreen", "Run_AddOnceAttackCount"});
  EXPECT_EQ(war().remainAttackCount, 0);
  // The window closes on a refusal too, so the count, the log and the sound have to tell that
  // nothing was bought.
  EXPECT_FALSE(shown("addAttackCountScreen") || shown("totalWarBadge"));
  EXPECT_EQ(logged("総力戦の挑戦回数を"), 0u);
  EXPECT_EQ(std::ranges::count(sounds().played, "SE_StaminaRecovery"), 0);
}

}  // namespace
}  // namespace mirewell
