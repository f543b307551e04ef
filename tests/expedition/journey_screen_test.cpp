// A journey as the player meets it.
#include "expedition/journey_screen.h"

#include "economy/purse.h"
#include "expedition/battle/auto_player.h"
#include "expedition/run/journey_test.h"

namespace mirewell {
namespace {

class JourneyScreen : public GameTest {
 protected:
  JourneyScreen() {
    startAndEnter();
    while (Object* window = world().findTagged("window")) window->hide();
    ownCharacters(10);
  }
  void play(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) {
      tap(button);
      advance(0.6);
    }
  }
  void setOff(Difficulty chosen) {
    land = std::move(chosen);
    screen().begin(land);
    advance(0.6);
  }
  // Gives the first answer to whatever is asked, and plays the battles.
  void travelUntil(const std::function<bool()>& there) {
    for (int moves = 0; !there(); ++moves) {
      ASSERT_LT(moves, 3000);
      LaneBattleScreen& lane = *world().find("td_Parent")->get<LaneBattleScreen>();
      if (lane.battle() && lane.battle()->running()) {
        lane.Button_SpeedUP();
        playAMove(*lane.battle());
        advance(0.1);
        continue;
      }
      advance(1.1);
      for (const char* button : {"Run_ConfirmButtonToWorldMap", "Button_ChoiceCharacter", "Button_GetTreasure",
                                 "Run_GotoNextStage", "ButtonAction", "SelectSpace"}) {
        if (!shown(button)) continue;
        tap(button);
        break;
      }
    }
  }
  WorldMapScreenDirector& screen() { return *world().find("journey_Parent")->get<WorldMapScreenDirector>(); }
  ExpeditionRun& run() { return *screen().run(); }

  Difficulty land;
};

TEST_F(JourneyScreen, OpensWithTenCompanions) {
  ownCharacters(9);
  play({"OpenModeSelectScreen"});
  EXPECT_TRUE(shown("expeditionAttentionCanvas"));
  ownCharacters(10);
  play({"CloseExpeditionAttentionCanvas", "OpenModeSelectScreen", "ModeDetails", "button_StartExpeditionMode"});
  EXPECT_EQ(text("sceneryStory"), "あと5つは持てるかな？");
  EXPECT_EQ(text("journeyCarHp"), "1500 / 1500");
}

TEST_F(JourneyScreen, TwoTapsInOneMomentTakeOneTreasureAndEnterOneSpace) {
  Difficulty rests = landOf(SpaceType::Rest);
  rests.freePicks = 1;
  setOff(rests);
  tap("Button_GetTreasure");
  screen().Button_GetTreasure();
  advance(0.6);
  screen().Button_GetTreasure();
  play({"Run_ConfirmButtonToWorldMap"});
  EXPECT_EQ(text("numberOfTreasure_TMP"), "1");

  tap("SelectSpace");
  screen().SelectSpace();
  advance(1);
  screen().SelectSpace();
  advance(1);
  EXPECT_EQ(text("passedDays_TMP"), "1");
}

TEST_F(JourneyScreen, AChoiceNeedsItsActionPointsAndTheLastPointEndsTheJourney) {
  Difficulty rests = landOf(SpaceType::Rest);
  rests.actionPoints = 1;
  do {
    screen().Button_ReturnToHome();
    setOff(rests);
    play({"SelectSpace"});
  } while (text("consumeAP#3") == "0");
  play({"ButtonAction#3"});
  EXPECT_TRUE(shown("apLackAttention_Parent"));
  play({"Button_CloseAPLackAttentionScreen", "ButtonAction#2", "Run_ConfirmButtonToWorldMap",
        "Button_OpenFailedScreenWithAPLack"});
  EXPECT_TRUE(shown("failedResult_Expedition"));
  EXPECT_EQ(recordOf(land).carryoverSilverCoin, 15);
  play({"Button_ReturnToHome"});
  EXPECT_TRUE(shown("HomeCanvas"));
}

TEST_F(JourneyScreen, ATraderSellsEachWareOnceAndForCoins) {
  ownCharacters(1);  // so that no summon is among the wares
  Difficulty market = landOf(SpaceType::Trader);
  market.coins = 0;
  setOff(market);
  play({"SelectSpace", "Button_BuyDisplayItem"});
  EXPECT_TRUE(shown("lackSilverCoin_Image"));
  run().coins = std::stoi(text("warePrice"));
  const std::string name = text("wareName");
  play({"CloseSliverCoinLackScreen", "Button_BuyDisplayItem", "UpdateConversationText"});
  EXPECT_NE(text("wareName"), name);
  EXPECT_EQ(text("sceneryStory"), "便利なアイテムが沢山あるよ");
  play({"Run_StartOffToWorldMap", "OpenTreasureScreen"});
  EXPECT_EQ(text("treasureName"), name);
}

TEST_F(JourneyScreen, ARetreatFromTheMapKeepsWhatTheDaysHaveEarned) {
  setOff(landOf(SpaceType::Rest));
  play({"SelectSpace", "OpenModeDetailsScreen", "button_ImmediateRetreat", "questionYes"});
  EXPECT_TRUE(shown("HomeCanvas"));
  setOff(land);
  EXPECT_EQ(text("silverCoin_TMP"), "115");
  EXPECT_EQ(text("passedDays_TMP"), "0");
}

TEST_F(JourneyScreen, TheFallOfTheBossIsPaidAndSavedBeforeAnythingIsShown) {
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) character.limit_Break_Buff = 100;
  Difficulty finds = landOf(SpaceType::Treasure, "Normal");
  finds.actionPoints = 30;
  setOff(finds);
  travelUntil([&] { return recordOf(land).is_ReceivedMainMissionReward; });
  EXPECT_EQ(run().map.number(), 2);
  EXPECT_FALSE(shown("expeditionResultCanvas"));
  advance(0.1);

  startAndEnter();                                               // without being closed
  EXPECT_EQ(purse().balance(Currency::Exp) / land.clearExp, 1);  // the scarecrows add a little
  EXPECT_EQ(purse().balance(Currency::Stone), land.missions[0].reward.amount);
  EXPECT_TRUE(recordOf(land).is_ReceivedMainMissionReward && recordOf(land).additionalAP > 0);
}

TEST_F(JourneyScreen, TheDailyRewardIsPaidWhenItsWindowOpens) {
  recordOf(difficulties().front()).is_ReceivedMainMissionReward = true;
  const int64_t gold = purse().balance(Currency::Gold);
  play({"OpenModeSelectScreen", "button_ReceivedAutoExpeditionReward"});
  EXPECT_TRUE(shown("receivedReward_Image"));
  play({"CloseAutoExpeditionScreen", "button_RewardList_Image"});
  EXPECT_TRUE(shown("receivedToday_Image"));
  EXPECT_EQ(purse().balance(Currency::Gold) - gold, 200'000);
}

}  // namespace
}  // namespace mirewell
