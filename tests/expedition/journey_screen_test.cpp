// A journey as the player meets it.
#include "expedition/journey_screen.h"

#include "economy/purse.h"
#include "expedition/run/journey_test.h"
#include "players/auto_player.h"
#include "records/main_mission_data.h"

namespace mirewell {
namespace {

class JourneyScreen : public GameTest {
 protected:
  JourneyScreen() {
    startAndEnter();
    while (Object* window = world().findTagged("window")) window->hide();
    ownCharacters(10);
  }
  // A second after each tap gives a screen time to open or close before the next button is looked
  // for.
  void play(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) {
      tap(button);
      advance(1);
    }
  }
  void setOff(Difficulty chosen) {
    // The land is kept in the fixture so that a test can compare coins, rewards and records with
    // the land as it was played.
    land = std::move(chosen);
    screen().begin(land);
    advance(0.6);
  }
  // Gives the first answer to whatever is asked, and plays the battles.
  void travelUntil(const std::function<bool()>& there) {
    // The limit turns a journey that is stuck into a failure instead of an endless loop. ASSERT_LT
    // leaves just this function, so the checks of the calling test still run.
    for (int moves = 0; !there(); ++moves) {
      ASSERT_LT(moves, 3000);
      if (lane().battle() && lane().battle()->running()) {
        // A running battle is played in slices of a tenth of a second, so that the condition is
        // looked at often enough to stop in the middle of one.
        lane().Button_SpeedUP();
        playAMove(*lane().battle());
        advance(0.1);
        continue;
      }
      advance(1.1);
      // Asked again after the wait, because time alone can bring the moment about and a further
      // tap would go past it.
      if (there()) return;
      // One button is tapped in each round, the first in this order that is shown, so the order
      // decides when several are on the screen.
      for (const char* button : {"victoryAfter", "Run_ConfirmButtonToWorldMap", "Button_ChoiceCharacter",
                                 "Button_GetTreasure", "Run_GotoNextStage", "ButtonAction", "SelectSpace"}) {
        if (!shown(button)) continue;
        tap(button);
        break;
      }
    }
  }
  std::string soundOf(const char* button) {
    // The list of sounds is emptied first, so that only this tap and the second after it are
    // heard. Names are joined, so a sound played twice reads SE_TapSE_Tap and fails a comparison.
    // Music has no SE_ in front and is left out.
    sounds().played.clear();
    play({button});
    std::string heard;
    for (const std::string& group : sounds().played) heard += group.starts_with("SE_") ? group : "";
    return heard;
  }
  // Strengthens each character owned, for the tests that need a battle to be won or at least to
  // last until something is killed.
  static void trainEverybody() {
    for (CharacterModel& character : saved<CharacterData>().CharacterDatas) character.limit_Break_Buff = 100;
  }
  LaneBattleScreen& lane() { return *world().find("td_Parent")->get<LaneBattleScreen>(); }
  WorldMapScreenDirector& screen() { return *world().find("journey_Parent")->get<WorldMapScreenDirector>(); }
  // Needs a journey that has been begun, since the run is used without a check.
  ExpeditionRun& run() { return *screen().run(); }

  Difficulty land;
};

TEST_F(JourneyScreen, OpensWithTenCompanions) {
  // Nine is one too few and ten is just enough, so both sides of the limit are tried with the same
  // button.
  ownCharacters(9);
  play({"OpenModeSelectScreen"});
  EXPECT_TRUE(shown("expeditionAttentionCanvas"));
  ownCharacters(10);
  play({"CloseExpeditionAttentionCanvas", "OpenModeSelectScreen", "ModeDetails#2", "button_StartExpeditionMode"});
  EXPECT_EQ(text("sceneryStory"), "あと5つは持てるかな？");
  EXPECT_EQ(text("journeyCarHp"), "1000 / 1000");
}

TEST_F(JourneyScreen, EachStepOfSettingOffHasItsOneSoundAndEscapeLeadsHome) {
  const std::pair<const char*, const char*> steps[] = {{"OpenModeSelectScreen", "SE_Tap"},
                                                       {"Opne_InformationModeSelect", ""},
                                                       {"Close_InfomationModeSelect", ""},
                                                       {"CloseModeSelectScreen", "SE_Cancel"},
                                                       {"OpenModeSelectScreen", "SE_Tap"},
                                                       {"ModeDetails", "SE_Tap"},
                                                       {"button_StartExpeditionMode", "SE_RetreatFromDungeon"},
                                                       {"Button_GetTreasure", "SE_Tap"}};
  // The Back key is tried first and leads home, which is also where the table of steps has to
  // begin.
  play({"OpenModeSelectScreen"});
  world().key(World::Key::Back);
  advance(0.6);
  EXPECT_TRUE(shown("HomeCanvas"));
  // The steps build on one another: each button is on the screen that the one before has left
  // open, so their order cannot be changed freely.
  for (const auto& [button, sound] : steps) EXPECT_EQ(soundOf(button), sound) << button;
}

TEST_F(JourneyScreen, TwoTapsInOneMomentTakeOneTreasureAndEnterOneSpace) {
  Difficulty rests = landOf(SpaceType::Rest);
  rests.freePicks = 1;
  setOff(rests);
  tap("Button_GetTreasure");
  // The handler is called directly because a second tap might no longer find the button. It is
  // called once in the same moment and once 0.6 seconds later, while the result is on show.
  screen().Button_GetTreasure();
  advance(0.6);
  screen().Button_GetTreasure();
  play({"Run_ConfirmButtonToWorldMap"});
  EXPECT_EQ(text("numberOfTreasure_TMP"), "1");

  tap("SelectSpace");
  // The same for entering a space: three calls, yet a single day may pass.
  screen().SelectSpace();
  advance(1);
  screen().SelectSpace();
  advance(1);
  EXPECT_EQ(text("passedDays_TMP"), "1");
}

TEST_F(JourneyScreen, AChoiceNeedsItsActionPointsAndTheLastPointEndsTheJourney) {
  Difficulty rests = landOf(SpaceType::Rest);
  rests.actionPoints = 1;
  // The choices of a rest are drawn anew with each journey, so journeys are begun until the third
  // choice costs something. With the one action point of this land it can then not be paid.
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
  // One day has passed, and this land lets 15 coins be carried over for each day.
  EXPECT_EQ(recordOf(land).carryoverSilverCoin, 15);
  EXPECT_EQ(soundOf("Button_ReturnToHome"), "SE_TapSpaceInWorldMap");
  EXPECT_TRUE(shown("HomeCanvas"));
}

TEST_F(JourneyScreen, ATraderSellsEachWareOnceAndForCoins) {
  ownCharacters(1);  // so that no summon is among the wares
  Difficulty market = landOf(SpaceType::Trader);
  // An empty purse makes the first purchase fail. Afterwards the run gets the exact price of the
  // second ware, so a price that may be paid to the last coin is tested too.
  market.coins = 0;
  setOff(market);
  play({"SelectSpace", "Button_BuyDisplayItem"});
  EXPECT_TRUE(shown("lackSilverCoin_Image"));
  run().coins = std::stoi(text("warePrice#2"));
  // Read before the purchase, because the place shows something else afterwards. The treasure
  // screen must then show this name.
  const std::string name = text("wareName#2");
  play({"CloseSliverCoinLackScreen", "Button_BuyDisplayItem#2", "UpdateConversationText"});
  EXPECT_NE(text("wareName#2"), name);
  EXPECT_EQ(text("sceneryStory"), "便利なアイテムが沢山あるよ");
  play({"Run_StartOffToWorldMap", "OpenTreasureScreen"});
  EXPECT_EQ(text("treasureName"), name);
}

TEST_F(JourneyScreen, AScrollCallsTheCompanionWhoIsTapped) {
  // With all characters owned there is somebody left for the scroll to call, whatever its rank.
  ownCharacters(characterTable().size());
  Difficulty packing = landOf(SpaceType::Rest);
  packing.freePicks = 1;
  std::string scroll;
  // Offers are drawn by chance, so new journeys are begun until the second or third is a scroll.
  // The variable keeps the suffix, such as #2, which names the same place in the texts and in the
  // buttons.
  while (scroll.empty()) {
    screen().Button_ReturnToHome();
    setOff(packing);
    for (const char* place : {"#2", "#3"}) {
      if (treasureNamed(text("treasureName" + std::string(place)))->effect == TreasureEffect::SummonScroll)
        scroll = place;
    }
  }
  // Looked up before the tap, since a companion who has joined is no longer recruitable. Index 1
  // is the second in the list and so belongs to the button with #2.
  const std::string wanted = run().recruitable(treasureNamed(text("treasureName" + scroll))->amount).at(1)->name;
  // The joined string is a temporary, but it lives until the whole call of play has ended, so its
  // pointer stays good.
  play({("Button_GetTreasure" + scroll).c_str(), "Button_ChoiceCharacter#2"});
  EXPECT_EQ(text("eventResultText"), wanted + "が仲間になった！");
  EXPECT_EQ(run().team().back()->name, wanted);
}

TEST_F(JourneyScreen, TheListOpensAtTheFirstLandNotYetCleared) {
  for (const size_t cleared : {0u, 1u}) recordOf(difficulties()[cleared]).is_ReceivedMainMissionReward = true;
  play({"OpenModeSelectScreen"});
  // The boxes compared below are up to date only after a layout.
  world().layOut();
  const Rows& list = *world().find("modeList")->get<Rows>();
  // Rows count from 0, so with lands 0 and 1 cleared row 2 must lie at the top edge of the list.
  EXPECT_NEAR(list.row(2).box.y, list.object().box.y, 1);
}

TEST_F(JourneyScreen, AJourneyThatIsLeftInMidBattleTakesItsBattleAlong) {
  // The second journey shows that the battle left behind by the first does not stand in the way of
  // a new one.
  for (int journeys = 0; journeys < 2; ++journeys) {
    setOff(landOf(SpaceType::Enemy));
    play({"SelectSpace"});
    ASSERT_TRUE(lane().battle() && shown("td_Parent"));
    screen().Button_ReturnToHome();
    advance(0.6);
    EXPECT_FALSE(lane().battle() || shown("td_Parent"));
    EXPECT_TRUE(shown("HomeCanvas"));
  }
}

TEST_F(JourneyScreen, ARetreatFromTheMapKeepsWhatTheDaysHaveEarned) {
  setOff(landOf(SpaceType::Rest));
  // The question is answered in three ways: travelOn goes on with the journey, the Back key closes
  // the question, and retreatHome really leaves.
  play({"SelectSpace", "OpenModeDetailsScreen", "button_ImmediateRetreat", "travelOn"});
  EXPECT_FALSE(shown("runDetailsCanvas") || shown("HomeCanvas"));
  play({"OpenModeDetailsScreen", "button_ImmediateRetreat"});
  world().key(World::Key::Back);
  EXPECT_FALSE(shown("confirmJourneyRetreat"));
  play({"OpenModeDetailsScreen", "button_ImmediateRetreat", "retreatHome"});
  EXPECT_TRUE(shown("HomeCanvas"));
  // The argument is copied before it is moved back into the member, so the fixture's own land can
  // be used again.
  setOff(land);
  // The land gives 100 coins, and the one day of the journey before adds 15.
  EXPECT_EQ(text("silverCoin_TMP"), "115");
  EXPECT_EQ(text("passedDays_TMP"), "0");
}

TEST_F(JourneyScreen, AVictoryShowsItsSpoils) {
  trainEverybody();
  setOff(landOf(SpaceType::StrongEnemy));
  travelUntil([&] { return shown("TD_VictoryCanvas"); });
  EXPECT_GT(run().coins, land.coins);
  // The label shows the gain and not the whole purse, so the coins given at the start are taken
  // off.
  EXPECT_EQ(text("getSilverCoinAmount_TMP"), "+" + std::to_string(run().coins - land.coins));
  advance(1);
  // A strong enemy leaves two picks. The text counts them down from あと2つ to あと1つ, and the victory
  // screen closes after the second.
  for (int left = 2; left > 0; --left) {
    EXPECT_EQ(text("getTreasure_TMP"), "あと" + std::to_string(left) + "つ");
    // Noted before the tap, because the offer is gone once it is taken and the result must begin
    // with its name.
    const std::string offer = text("treasureName#2");
    EXPECT_EQ(soundOf("Button_GetTreasure#2"), "SE_TreasureSelect");
    EXPECT_TRUE(text("eventResultText").starts_with(offer));
    play({"Run_ConfirmButtonToWorldMap"});
  }
  EXPECT_FALSE(shown("TD_VictoryCanvas"));
}

TEST_F(JourneyScreen, KillsCountOnceAndAreKeptWhenTheGameIsClosedInMidBattle) {
  // Fetches the record anew at each call, since the second reading comes after the game has been
  // started again.
  const auto counted = [] { return saved<MainMissionData>().kill_Monster_Count_Mission; };
  trainEverybody();
  for (const bool closed : {true, false}) {
    const int64_t before = counted();
    setOff(landOf(SpaceType::Enemy));
    travelUntil([&] { return lane().battle() && lane().battle()->field().tally.monstersKilled > 0; });
    ASSERT_TRUE(lane().battle()->running());
    // The number has to be read before closing, as the battle does not survive it. No time passes
    // in between, so no further kill can slip in.
    const int kills = lane().battle()->field().tally.monstersKilled;
    // The first round closes the game with the battle undecided. The second retreats first, so the
    // kills are reported by the battle's end and must not be added again on closing.
    if (!closed) {
      lane().Button_ImmediateRetreat();
      advance(0.1);
    }
    close();
    startAndEnter();
    EXPECT_EQ(counted() - before, kills);
  }
}

TEST_F(JourneyScreen, AClearEndsWithWhatItHasEarned) {
  trainEverybody();
  Difficulty finds = landOf(SpaceType::Treasure);
  finds.actionPoints = 20;
  setOff(finds);
  travelUntil([&] { return shown("expeditionResultCanvas"); });
  EXPECT_TRUE(shown("clearResult_Expedition") && shown("missionWon") && !shown("failedResult_Expedition"));
  EXPECT_EQ(text("result_ExpAmount_TMP"), std::to_string(land.clearExp));
  // The whole list of sounds is counted, so a result screen that opened twice would be noticed.
  EXPECT_EQ(std::ranges::count(sounds().played, "SE_BattleResult"), 1);
  // The boss in the last space counts for the mission although all other spaces hold treasures.
  EXPECT_EQ(saved<MainMissionData>().kill_Boss_Count_Mission, 1);
  world().key(World::Key::Back);
  advance(0.6);
  ASSERT_TRUE(shown("HomeCanvas"));
  play({"OpenModeSelectScreen"});
  EXPECT_TRUE(shown("clear_Image"));
}

TEST_F(JourneyScreen, TheFallOfTheBossIsPaidAndSavedBeforeAnythingIsShown) {
  trainEverybody();
  Difficulty finds = landOf(SpaceType::Treasure, "Normal");
  finds.actionPoints = 30;
  setOff(finds);
  // Stops as soon as the record is marked, which must come before the result canvas. The short
  // wait after it leaves time for saving but not for the player to confirm anything.
  travelUntil([&] { return recordOf(land).is_ReceivedMainMissionReward; });
  EXPECT_EQ(run().map.number(), 2);
  EXPECT_FALSE(shown("expeditionResultCanvas"));
  advance(0.1);

  startAndEnter();                                               // without being closed
  // The whole-number division drops the rest, so 1 stands for anything from one clear's experience
  // to just under two.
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
  // Measured after the second window as well, so the 200,000 cover both and a second payment would
  // show.
  EXPECT_EQ(purse().balance(Currency::Gold) - gold, 200'000);
}

}  // namespace
}  // namespace mirewell
