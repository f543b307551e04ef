// The growth windows and the index, as a player uses them on the party screen.
#include "backend/backend_store.h"
#include "backend/settings.h"
#include "characters/growth.h"
#include "characters/growth_steps.h"
#include "characters/selection.h"
#include "characters/skills.h"
#include "economy/purse.h"
#include "game_test.h"
#include "records/currency_data.h"
#include "records/scarecrow_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

class PartyGrowth : public GameTest {
 protected:
  void SetUp() override {
    startAndEnter();
    saved<ScarecrowNewData>().recoveryValuePerSeconds = 0;  // no experience comes in by itself
    tap("partyButton");
    advance(0.1);
  }
  static CharacterModel& named(const char* name) { return *saved<CharacterData>().GetCharacterDataWithName(name); }
  static CharacterModel& first() { return named("ビスキュイ"); }
  static CurrencyExpData& money() { return saved<CurrencyExpData>(); }
  void press(const char* button) {
    tap(button);
    advance(0.4);
  }
  void openPotential(const char* tab) {
    press("Button_OpenPotentialUnlockingScreen");
    press(tab);
  }
  bool switchedOn(const char* toggle) { return world().find(toggle)->get<Toggle>()->on(); }
  void leaveAndComeBack() {
    world().toBackground();
    world().toFront(1);
    advance(0.2);
  }
  static void reachCap(CharacterModel& c) {
    for (Stat& stat : c.stats) stat.level = levelCap(c);
  }
};

TEST_F(PartyGrowth, ALimitBreakIsPaidOnceAndTheWindowFollowsTheFrames) {
  // The first limit break takes 50 of the 60 hearts and the next asks 437, so the remaining 10
  // leave 427 short. That number comes back in the exchange as the one already chosen and, added
  // to the 10, in the save after the restart at the end.
  money().totalHeart = 60;
  press("Open_Limit_Break_Window");
  tap("run_LimitBreak_Button");
  EXPECT_THROW(tap("run_LimitBreak_Button"), NotPossible);
  advance(0.2);
  EXPECT_EQ(text("stepReason"), "限界ハートがあと427足りません");
  EXPECT_TRUE(shown("stepCheer"));
  money().freeGold = 1'000'000'000;
  press("toHeartExchange");
  EXPECT_EQ(text("chosenNumber"), "427個");
  advance(0.1);
  press("button_RunExchange");
  press("partyButton");
  press("Open_Limit_Break_Window");
  EXPECT_FALSE(shown("toHeartExchange"));

  press("CharaJoinTheParty#5");
  EXPECT_EQ(text("stepName"), "ユイナ");
  EXPECT_FALSE(shown("stepCheer"));
  press("CharaJoinTheParty#6");
  EXPECT_FALSE(shown("run_LimitBreak_Button"));
  start();
  EXPECT_EQ(first().limit_Break_Count, 1);
  EXPECT_EQ(money().totalHeart, 10 + 427);
}

TEST_F(PartyGrowth, HeartsAreOfferedOnceTheyAreAllThatALimitBreakLacks) {
  first().limit_Break_Count = 10;
  // The next step also asks for 100 scales. While even one of them is missing, hearts alone would
  // not help, so the window names the scales and offers no exchange; the hundredth scale turns
  // both around.
  money().evilDragonScale = 99;
  press("Open_Limit_Break_Window");
  EXPECT_EQ(text("stepReason"), "邪龍の鱗があと1足りません");
  EXPECT_FALSE(shown("toHeartExchange"));
  ++money().evilDragonScale;
  advance(0.1);
  EXPECT_EQ(text("stepReason"), "限界ハートがあと31185足りません");
  EXPECT_TRUE(shown("toHeartExchange"));
}

// A higher amount of the same is no news, so a quick hand takes step after step.
TEST_F(PartyGrowth, ADoubleTapPaysForNothingOfAnotherKind) {
  const struct {
    GrowthWay way;
    int paid;
    std::vector<const char*> buttons;
  } steps[] = {
      {GrowthWay::LimitBreak, 1, {"Open_Limit_Break_Window", "run_LimitBreak_Button"}},
      {GrowthWay::EnhanceCharacteristic,
       2,
       {"Button_OpenPotentialUnlockingScreen", "Button_OpenEnhanceCharacteristicCanvas",
        "button_RunEnhanceCharacteristic"}},
      {GrowthWay::Arousal, 2, {"Button_OpenPotentialUnlockingScreen", "Button_OpenArousalCanvas", "button_RunArousal"}},
      {GrowthWay::OptionChange,
       1,
       {"Button_OpenPotentialUnlockingScreen", "Button_OpenOptionChangeCanvas", "button_RunOptionChange"}},
      {GrowthWay::OptionEnhance,
       1,
       {"Button_OpenPotentialUnlockingScreen", "Button_OpenOptionEnhanceCanvas", "button_RunOptionEnhance"}},
  };
  first().limit_Break_Count = 9;  // the next but one also asks for dragon scales
  for (const auto& [way, paid, buttons] : steps) {
    // Everything is plentiful, so a second tap cannot be refused for want of something. Where only
    // one step is paid, it is the rule for double taps that held the second one back.
    money().totalHeart = money().evilDragonScale = money().freeRokkahoju = money().freeGold = 1'000'000'000;
    // Both prices are read before the taps, because the first step changes the character they are
    // worked out from. Where two steps are paid, next has to list the same kinds in the same order
    // as price, since the amounts are added by index.
    const std::vector<Amount> price = offerOf(way, first()).price, next = offerOf(way, afterGrowth(way, first())).price;
    for (size_t i = 0; i + 1 < buttons.size(); ++i) press(buttons[i]);
    doubleTap(buttons.back());
    for (size_t i = 0; i < price.size(); ++i) {
      const int64_t spent = price[i].amount + (paid > 1 ? next[i].amount : 0);
      EXPECT_EQ(purse().balance(price[i].kind), 1'000'000'000 - spent) << buttons.back();
    }
    EXPECT_EQ(money().evilDragonScale, 1'000'000'000);
    world().key(World::Key::Back);
  }
}

TEST_F(PartyGrowth, ADoubleTapRisksOneSkillLevelAtMost) {
  press("Button_Open_Skill_Window");
  // From level 2 both taps are taken, from 5 and 12 only the first. The price is read before the
  // taps; two attempts have to leave no more than the gold less twice that price, and a single one
  // leaves more, so the comparison tells them apart.
  for (const auto& [level, attempts] : {std::pair{2, 2}, {5, 1}, {12, 1}}) {
    first().main_Skill_Level = level;
    money().freeGold = 1'000'000;
    advance(1);
    const int64_t price = skillGold(first(), SkillSide::Main).amount;
    doubleTap("button_Enhance_Main_Skill");
    EXPECT_EQ(money().freeGold <= 1'000'000 - 2 * price, attempts == 2) << level;
  }
}

TEST_F(PartyGrowth, SkillsAndOptionsAreTrainedForEarnedGoldAlone) {
  money().paid_gold = 5'000'000;  // without a connection nobody could spend it
  // 800 is exactly one attempt. The window must then refuse the other skill, although five million
  // of paid gold lie in the purse.
  money().freeGold = 800;
  press("Button_Open_Skill_Window");
  press("button_Enhance_Main_Skill");
  EXPECT_EQ(money().freeGold, 0);
  EXPECT_EQ(money().paid_gold, 5'000'000);
  EXPECT_THROW(tap("button_Enhance_Sub_Skill"), NotPossible);

  first().arousalCount = 1;
  money().freeRokkahoju = 3;
  money().freeGold = 99'999;
  world().key(World::Key::Back);
  openPotential("Button_OpenOptionEnhanceCanvas");
  EXPECT_EQ(text("stepReason"), "ゴールドがあと1足りません");
  ++money().freeGold;
  advance(0.1);
  press("button_RunOptionEnhance");
  EXPECT_EQ(money().freeGold, 0);
}

TEST_F(PartyGrowth, ALockRaisesThePriceAndKeepsItsSlot) {
  first().arousalCount = 2;
  first().options[0] = first().options[1] = {"クリ率", 7, 0.84f};
  // Stones and gold are exactly the price with one lock, so a step charged without it would leave
  // something over. The 9 stones asked at first become 12 when the second slot is locked.
  money().freeRokkahoju = 12;
  money().freeGold = 530'000;
  openPotential("Button_OpenOptionEnhanceCanvas");
  EXPECT_EQ(text("needed"), "9");
  press("optionSlot#2");
  EXPECT_EQ(text("needed"), "12");
  press("button_RunOptionEnhance");
  EXPECT_EQ(money().freeGold + money().freeRokkahoju, 0);
  EXPECT_EQ(first().options[1].rank, 7);
  EXPECT_EQ(text("optionBefore#2"), "クリ率＋0.84% ▶");
  press("Button_OpenOptionChangeCanvas");
  EXPECT_EQ(text("needed"), "10") << "changing has locks of its own";
}

TEST_F(PartyGrowth, TheBestOptionsAreGoldAndFullArousalNamesNoChance) {
  first().arousalCount = 4;
  for (size_t i = 0; i < 4; ++i) first().options[i] = {"クリ率", 25, 3};
  money().freeRokkahoju = money().freeGold = 2'000'000;
  openPotential("Button_OpenArousalCanvas");
  EXPECT_EQ(text("stepWords"), "4つのオプション枠が、 すべて目覚めています。");
  press("Button_OpenOptionChangeCanvas");
  // The line goes on showing the old option after the change, so its colour can be checked
  // whatever the draw has brought.
  press("button_RunOptionChange");
  EXPECT_EQ(text("optionBefore"), "<color=deepGold>クリ率＋3%</color> ▶");
}

TEST_F(PartyGrowth, RebirthTakesTheTabOnceTheCapIsReleasedTwice) {
  first().levelCapReleaseCount = 1;
  reachCap(first());
  money().freeRokkahoju = 400;
  openPotential("Button_OpenLevelCapAndReincarnation");
  press("button_RunLevelCapRelease");
  EXPECT_EQ(text("stepCheerText"), "上限解放！");
  EXPECT_EQ(text("stepReason"), "4つのステータスをすべてLv.80にしてください");
  // The second release has raised the cap to 80, so the levels reached before are too low again.
  // Only with both releases made and the new cap reached does the tab offer the rebirth.
  reachCap(first());
  press("CharaJoinTheParty");
  EXPECT_EQ(text("next#1"), "<color=deepMint>1回</color>");
  EXPECT_EQ(text("next#2"), "<color=warning>4</color>") << "levels are lost";
  // 3.9 billion is more than a signed 32-bit number holds, and the question has to name it as
  // 39.00億. Answering no must leave it as it was.
  first().totalConsumeExp = 3'900'000'000;
  press("button_RunReincarnation");
  EXPECT_NE(text("questionText").find("経験値39.00億は戻りません"), std::string::npos);
  press("questionNo");
  EXPECT_EQ(first().totalConsumeExp, 3'900'000'000);
  press("button_RunReincarnation");
  press("questionYes");
  EXPECT_EQ(text("rebornCount"), "転生 0回");
  advance(2);
  EXPECT_EQ(text("rebornCount"), "転生 1回");
  advance(1.5);
  press("CharaJoinTheParty#2");
  EXPECT_TRUE(shown("levelCapReleaseCanvas"));
}

TEST_F(PartyGrowth, ARebirthsShowThatWasCutShortIsNotPlayedAgain) {
  first().levelCapReleaseCount = 2;
  reachCap(first());
  openPotential("Button_OpenLevelCapAndReincarnation");
  press("button_RunReincarnation");
  press("questionYes");
  // The character is already reborn when the show is cut short. Coming back must neither play it
  // again nor lose the rebirth that it was showing.
  leaveAndComeBack();
  press("CharaJoinTheParty#2");
  press("Button_OpenPotentialUnlockingScreen");
  EXPECT_FALSE(shown("reincarnationEffectObject"));
  EXPECT_EQ(first().reincarnationCount, 1);
}

TEST_F(PartyGrowth, AResetCanBePaidWithTheMushroomAndClosesTheWindow) {
  // The 10 experience go into one level of health and have to come back whole with the reset. The
  // window asks for 300 crystals at first, and only after the change of payment does the one
  // mushroom serve.
  money().totalExp = 10;
  advance(0.1);
  press("button_LevelUpHp");
  openPotential("Button_OpenLevelResetCanvas");
  press("Button_ClosePotentialUnlockingScreen");
  press("Button_OpenPotentialUnlockingScreen");
  EXPECT_FALSE(shown("potentialBalance"));
  EXPECT_EQ(text("totalOMAmount_TMP"), "1") << "also while crystals would pay";
  EXPECT_EQ(text("stepReason"), "虹結晶があと300足りません");
  press("ChangeConsumeItem");
  press("levelResetButton");
  EXPECT_FALSE(shown("potentialUnlocking_Parent"));
  EXPECT_EQ(money().totalExp, 10);
  EXPECT_EQ(money().freeOblivionMushroom, 0);
}

TEST_F(PartyGrowth, WhatWaitsForTheWalletIsPaidOnceAndGoesToWhomItWasPaidFor) {
  // The account's ID is read while the game is still running, and the wallet is filled before
  // SetUp starts the game again, so that the new start finds the 700 crystals.
  BackendStore(backendFolder(saveFolder()))
      .fillWallet("RainbowCrystal", saved<ShopData>().gs2AccountUserID, 0, {700, 0});
  close();
  SetUp();
  reachCap(first());
  reachCap(named("ユイナ"));
  openPotential("Button_OpenLevelResetCanvas");
  // The step is asked for three times before the back end answers. 700 less one price of 300
  // leaves 400, so the other two must not be charged. The reset goes to the character it was asked
  // for, though another is selected by the time it is paid.
  for (int taps = 0; taps < 3; ++taps) world().find("levelResetButton")->act("RunGrowthStep");
  ASSERT_GT(totalLevel(first()), 4) << "the back end has not answered yet";
  world().findComponent<SelectedCharacter>()->select("ユイナ");
  advance(3);
  EXPECT_EQ(money().totalRainbowCrystal(), 400);
  // A total of 4 is the level after a reset, with each of the four stats at 1.
  EXPECT_EQ(totalLevel(first()), 4);
  EXPECT_GT(totalLevel(named("ユイナ")), 4);
}

TEST_F(PartyGrowth, TheHelpRunsInACircleWithoutASoundAndTimeAwayClosesBothWindows) {
  press("Button_OpenPotentialUnlockingScreen");
  sounds().played.clear();
  for (const char* button : {"Button_OpenArousalCanvas", "Button_Open_HelpCanvas", "PreviousPage"}) press(button);
  EXPECT_EQ(text("pageNumber"), "5 / 5");
  press("Button_Close_HelpPotentialUnlockingCanvas");
  EXPECT_EQ(sounds().played, std::vector<std::string>{});

  press("Button_Open_HelpCanvas");
  leaveAndComeBack();
  EXPECT_FALSE(shown("potentialUnlocking_Parent"));
  press("Button_OpenPotentialUnlockingScreen");
  EXPECT_FALSE(shown("helpPotentialUnlockingCanvas"));
}

TEST_F(PartyGrowth, TheSkillWindowShowsOneResult) {
  money().freeGold = 10'000;
  press("Button_Open_Skill_Window");
  press("button_Enhance_Main_Skill");
  press("button_Enhance_Sub_Skill");
  EXPECT_TRUE(shown("enhanceResult"));
  EXPECT_FALSE(shown("enhanceResult#2"));
}

TEST_F(PartyGrowth, ProtectionEndsWithAnotherCharacterAndWithTheLastStone) {
  first().main_Skill_Level = named("ジェムジェル").main_Skill_Level = 6;
  money().freeGold = 1'000'000;
  press("Button_Open_Skill_Window");
  press("skillProtectCurrency");
  press("skillProtect");
  EXPECT_TRUE(switchedOn("skillProtect"));
  press("CharaJoinTheParty#2");
  EXPECT_FALSE(switchedOn("skillProtect"));

  press("skillProtect");
  press("skillAuto");
  EXPECT_FALSE(switchedOn("skillAuto")) << "not both";
  world().key(World::Key::Back);
  press("button_Enhance_Main_Skill");
  EXPECT_EQ(money().freeProtectionStone, 0);
  // With protection a failed attempt cannot lower the level, so 6 is the least whatever the draw,
  // and the stone is used either way. It was the last one, so the switch turns itself off.
  EXPECT_GE(named("ジェムジェル").main_Skill_Level, 6);
  EXPECT_FALSE(switchedOn("skillProtect"));
}

TEST_F(PartyGrowth, AutomaticEnhancingEndsAtAStopWithTheGoldOrAtTheLimit) {
  // One attempt costs 800, so 1599 pays for one and leaves 799, too little for another. The run
  // has to end there by itself and take its cover away.
  money().freeGold = 800 + 799;
  press("Button_Open_Skill_Window");
  press("skillAuto");
  press("button_Enhance_Main_Skill");
  advance(0.5);
  EXPECT_EQ(money().freeGold, 799);
  EXPECT_FALSE(shown("autoSkillEnhanceCover"));

  money().freeGold = 1'000'000;
  const int64_t price = skillGold(first(), SkillSide::Main).amount;
  advance(1);
  tap("button_Enhance_Main_Skill");
  tap("button_TapToStopAutoSkillEnhance");
  advance(1);
  EXPECT_EQ(money().freeGold, 1'000'000 - price) << "the attempt that was waiting still runs";

  press("skillAutoLimit");
  first().main_Skill_Level = 11;
  advance(0.1);
  EXPECT_TRUE(text("skillSafety").starts_with("レベル保護なし"));
  first().main_Skill_Level = 16;
  advance(0.1);
  EXPECT_THROW(tap("button_Enhance_Main_Skill"), NotPossible);
  EXPECT_TRUE(text("skillSafety").starts_with("自動強化はLv.16まで"));
  press("button_Enhance_Sub_Skill");
  // The automatic run and its limit were switched on for the main skill alone, so the other one
  // still makes a single attempt for 800.
  EXPECT_EQ(money().freeGold, 1'000'000 - price - 800);
}

TEST_F(PartyGrowth, ATapTooManyBeginsNoNewRunOfEnhancing) {
  const char* const skills[] = {"button_Enhance_Main_Skill", "button_Enhance_Sub_Skill"};
  press("Button_Open_Skill_Window");
  press("skillAuto");
  press("skillAuto#2");
  const struct {
    const char* name;
    std::function<void()> end;
  } ways[] = {
      {"a tap", [&] { tap("button_TapToStopAutoSkillEnhance"); }},
      {"the back button", [&] { world().key(World::Key::Back); }},
      {"the limit", [&] { first().main_Skill_Level = 17; }},
      {"the gold", [&] { money().freeGold = 0; }},
  };
  for (const auto& way : ways) {
    for (const double pace : {0.4, 0.7, 0.9}) {
      for (const char* const next : skills) {
        SCOPED_TRACE(way.name + std::string(", then ") + next + " after " + std::to_string(pace));
        first().main_Skill_Level = first().sub_Skill_Level = 1;
        money().freeGold = 10'000'000;
        advance(0.1);
        // The place is noted while the button can be reached. During the run something else may
        // cover it, and a tap by name could be refused; pressing the bare place does what a finger
        // does and meets whatever lies there.
        const Vec at = Player(world()).place(next);
        tap(skills[0]);
        advance(0.5);
        way.end();
        advance(pace);
        // Level and gold are put back, since two of the four ways end the run by changing them.
        // Otherwise the late tap could be refused for that reason, and not because it came too
        // soon after the end.
        first().main_Skill_Level = 1;
        money().freeGold = 10'000'000;
        world().press(at);
        world().release(at);
        // Brings each pace to 1.2 seconds after the end: 0.4 waits 0.8 more, 0.9 waits 0.3. By
        // then a tap must count again.
        advance(1.2 - pace);
        EXPECT_EQ(money().freeGold, 10'000'000);
        tap(next);
        advance(0.3);
        EXPECT_LT(money().freeGold, 10'000'000) << "who wants another waits for a second at most";
        tap("button_TapToStopAutoSkillEnhance");
        advance(1.2);
      }
    }
  }
}

TEST_F(PartyGrowth, SkillsAndLimitBreaksAlsoOpenInAFight) {
  money().freeGold = 800;
  money().totalHeart = 50;
  for (const char* button : {"homeButton", "LetsGoToDungeon", "Run_Entry_The_Dungeon", "Open_BattleGrowth"}) {
    press(button);
  }
  const int hp = std::stoi(text("StatusPoint"));
  press("battleLimitBreakButton");
  press("run_LimitBreak_Button");
  press("Close_Limit_Break_Window");
  EXPECT_GT(std::stoi(text("StatusPoint")), hp);
  press("battleSkillButton");
  EXPECT_FALSE(shown("skillAuto"));
  press("button_Enhance_Main_Skill");
  EXPECT_EQ(money().freeGold, 0);

  world().find("battleGrowth")->hide();  // as the end of the run does
  press("Open_BattleGrowth");
  EXPECT_FALSE(shown("skill_Window_Parent"));
}

TEST_F(PartyGrowth, AHeldFingerOpensTheIndexWhichGoesRoundTheOwned) {
  // The index opens somewhere between 0.9 and 1.1 seconds of holding. When the finger is lifted
  // earlier, the bar must vanish and nothing open.
  Player(world()).hold("CharacterSelectButton", 0.9);
  EXPECT_FALSE(shown("charaIndex_Parent"));
  EXPECT_FALSE(shown("longPressBarToIndex"));
  Player(world()).hold("CharacterSelectButton", 1.1);
  EXPECT_EQ(text("introName"), "ユイナ");
  press("Button_PrevChara");
  EXPECT_EQ(text("introName"), "ジェムジェル");
  EXPECT_EQ(sounds().played.back(), "SE_Tap");
  press("Button_NextChara");
  press("Button_NextChara");
  EXPECT_EQ(text("introName"), "ジェリークリス");
  EXPECT_EQ(text("statName#2"), "回復力");
  press("Button_StatusInfoChange");
  EXPECT_EQ(text("statValue#1"), "D");
  press("Button_UIOff");
  world().key(World::Key::Back);
  EXPECT_TRUE(shown("charaIndex_BG_Parent")) << "back from the picture to its words";

  // With nobody owned there is no next character to find. The search has to end and stay where it
  // is instead of going round for ever.
  for (CharacterModel& c : saved<CharacterData>().CharacterDatas) c.is_Character_Get = false;
  press("Button_NextChara");
  EXPECT_EQ(text("introName"), "ジェリークリス");
}

}  // namespace
}  // namespace mirewell
