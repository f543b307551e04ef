// The four windows of rewards as a player uses them.
#include "backend/cloud_save.h"
#include "missions/limitation.h"
#include "missions/mission_book.h"
#include "missions/missions_test.h"
#include "missions/season_missions.h"
#include "missions/welcome_gifts.h"
#include "records/dungeon_attack_data.h"
#include "records/party_member.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

using MissionScreens = MissionsTest;

TEST_F(MissionScreens, WhatWaitsStandsOnTopAndStaysUnderTheFinger) {
  // A new game already has a reward waiting for the characters it begins with. It is received
  // first, or the notice would be on before the boss kills are counted and the check after them
  // would prove nothing.
  receiveAll(CountMission::Get_Character);
  advance(0.1);
  EXPECT_FALSE(shown("missionNotice_Image"));
  counts().kill_Boss_Count_Mission = 12;
  advance(0.1);
  EXPECT_TRUE(shown("missionNotice_Image"));

  open("Open_Mission_Screen");
  EXPECT_EQ(text("missionSentence#1"), "ボスモンスターを10匹討伐する");
  tap("button_Receive");
  EXPECT_EQ(purse().balance(Currency::Gold), 2000);
  EXPECT_EQ(text("receiptText"), "ゴールド×2000") << "what was paid, not what comes next";
  EXPECT_EQ(text("missionSentence#1"), "ボスモンスターを20匹討伐する");
  EXPECT_EQ(text("missionReward#1"), "ゴールド×4080");
  EXPECT_EQ(text("missionCount#1"), "12 / 20");
  EXPECT_FALSE(shown("button_Receive"));
}

TEST_F(MissionScreens, TheWindowOpensWhereARewardWaits) {
  open("Open_Mission_Screen");
  EXPECT_TRUE(shown("main_Mission_Parent"));
  tap("Close_Mission_Screen");
  receiveAll(CountMission::Get_Character);
  limits().clear_Difficulty_Limitation = 1;
  open("Open_Mission_Screen");
  EXPECT_TRUE(shown("button_ReceiveReward"));
}

TEST_F(MissionScreens, StaminaAnswersARewardButNotItsSlowRecovery) {
  const auto chimes = [&] { return std::ranges::count(sounds().played, "SE_BalanceRises"); };
  // A negative amount takes 10 away, which leaves room for the slow recovery. The 125.5 seconds
  // then have to raise the balance without the sound, and the ASSERT makes sure that a recovery
  // took place before its silence is counted.
  purse().earn(Currency::Stamina, -10);
  const int64_t before = purse().balance(Currency::Stamina);
  advance(125.5);
  ASSERT_GT(purse().balance(Currency::Stamina), before);
  EXPECT_EQ(chimes(), 0);
  open("Open_Mission_Screen");
  open("button_Receive");
  EXPECT_EQ(text("receiptText"), "加護の最大値+2");
  EXPECT_EQ(chimes(), 1);
}

TEST_F(MissionScreens, TheLimitationIsSetWithArrowsAndKept) {
  open("Open_Mission_Screen");
  open("Open_Limitation_Screen");
  EXPECT_FALSE(shown("Button_Difficulty_Down"));
  tap("Button_Difficulty_Up#1");
  // Only the first two arrows are tapped, yet it is #7 that disappears. The numbers count the
  // arrows that are shown, so when one reaches its top and hides, six are left and those behind it
  // move up by one.
  for (int i = 0; i < 3; ++i) tap("Button_Difficulty_Up#2");
  EXPECT_FALSE(shown("Button_Difficulty_Up#7")) << "one of the seven is at its top";
  EXPECT_EQ(text("difficulty_This_Limitation_TMP#1"), "06");
  close();

  startAndEnter();
  open("Open_Mission_Screen");
  open("Open_Limitation_Screen");
  EXPECT_EQ(text("limitation_Total_Difficulty_TMP"), "009");
  tap("Run_All_Release");
  EXPECT_EQ(text("limitation_Total_Difficulty_TMP"), "001");
}

TEST_F(MissionScreens, TheLastStepOfTheLimitationEndsItsRewards) {
  // With 100 cleared and 99 paid, exactly one step is still owed. After it there is no further
  // step to move on to, so the window has to keep showing 100 and its 3000 with the mark of
  // receipt, rather than a next reward.
  limits() = {.clear_Difficulty_Limitation = 100, .receivedRewardClearDifficulty = 99};
  open("Open_Mission_Screen");
  open("Open_Limitation_Screen");
  tap("button_ReceiveReward");
  EXPECT_EQ(text("limitationClearDifficulty_TMP"), "100");
  EXPECT_EQ(text("limitationRewardRCAmount_TMP"), "3000");
  EXPECT_TRUE(shown("receivedImage"));
  EXPECT_FALSE(shown("button_ReceiveReward"));
}

TEST_F(MissionScreens, TheBookLeadsToItsTasks) {
  open("button_OpenTutorialMissionScreen");
  open("button_Challenge#1");
  tap("dailyBonusOpen");
  open("homeButton");
  EXPECT_TRUE(shown("missionBookBadge"));

  open("button_OpenTutorialMissionScreen");
  tap("button_Receive");
  EXPECT_EQ(crystals(), 200);
  open("button_Challenge#1");
  tap("Button_Floor_Plus");
  EXPECT_TRUE(others().mission(BookMission::ChangeGoalFloor).waiting());
}

TEST_F(MissionScreens, EachWayOfTheBookEndsWhereItsTaskIsDone) {
  const char* places[] = {"dailyBonusOpen",    "floorSelect_Slider",      "main_Mission_Parent", "scarecrowLeft",
                          "Limitation_Parent", "button_GuideTab_Grayout", "ArtifactCanvas",      "DungeonSkipActive"};
  for (size_t task = 0; task < std::size(places); ++task) {
    startAndEnter();
    saved<DungeonAttackData>().highest_Reached_Floor = 1000;
    saved<PartyMember>().is_RearPartyOpened = others().is_RearMirewellOpened = true;  // where the player was last
    open("button_OpenTutorialMissionScreen");
    open("button_Challenge#" + std::to_string(task + 1));
    EXPECT_TRUE(shown(places[task])) << places[task];
  }
}

TEST_F(MissionScreens, AFullBookPaysItsNinthAndGoes) {
  // The bound stops one short, so the last mission is not marked here and has to become receivable
  // through the others. The loop below then receives until no button is left, which makes 1000
  // crystals and 190'000 gold for the whole book.
  for (size_t i = 0; i + 1 < bookMissionCount; ++i) others().bookMissions[i].cleared = true;
  open("button_OpenTutorialMissionScreen");
  while (shown("button_Receive")) tap("button_Receive");
  EXPECT_EQ(crystals(), 1000);
  EXPECT_EQ(purse().balance(Currency::Gold), 190'000);
  open("CloseTutorialMissionScreen");
  EXPECT_FALSE(shown("button_OpenTutorialMissionScreen"));
}

TEST_F(MissionScreens, WelcomeGiftsAreMadeUpForAndEndWithAReview) {
  const int64_t stamina = purse().balance(Currency::Stamina);
  // The amounts are totals since the start, not what one visit pays. Day 1 comes twice and the
  // second visit adds nothing; day 4 makes up for the days between with 700 stamina and 700
  // crystals at once; day 9 adds the last 1000 and 1500 and asks for the review.
  const struct {
    int day, stamina, crystals, reviews;
  } visits[] = {{1, 500, 0, 0}, {1, 500, 0, 0}, {4, 1200, 700, 0}, {9, 2200, 2200, 1}};
  for (const auto& visit : visits) {
    others().loginTimeForWelcomeLoginBonus2023 = visit.day;
    open("button_OpenWelcomeLoginBonus");
    open("Close_WelcomeLoginBonusScreen");
    EXPECT_EQ(purse().balance(Currency::Stamina), stamina + visit.stamina) << visit.day;
    EXPECT_EQ(crystals(), visit.crystals) << visit.day;
    EXPECT_EQ(phone().reviewsAsked, visit.reviews) << visit.day;
    EXPECT_FALSE(shown("welcomeGiftBadge"));
  }
  EXPECT_EQ(std::ranges::count(sounds().played, "SE_WelcomeLoginBonus"), 3);
  EXPECT_FALSE(shown("button_OpenWelcomeLoginBonus"));
}

TEST_F(MissionScreens, LoginSpendingAndABackUpClearTheSeasonsMissions) {
  // The 100 crystals are earned only to be spent, so the purse is back where it began and the 200
  // counted below come from the missions alone. The spending, the upload and the login complete
  // one mission each, which makes the three receipts.
  purse().earn(Currency::RainbowCrystal, 100);
  finish(purse().spend(Currency::RainbowCrystal, 100, "StaminaRecovery"));
  ASSERT_TRUE(finish(UploadAllDataTogether("merry christmas")));
  open("button_ChristmasMission");
  for (int i = 0; i < 3; ++i) tap("button_Receive");
  EXPECT_FALSE(shown("button_Receive"));
  EXPECT_EQ(crystals(), 200);
  open("CloseChristmasMissionScreen");
  EXPECT_FALSE(record<ChristmasMissionData>().changed());

  saved<ShopData>().lastLoginDate = 20260108;
  advance(0.1);
  EXPECT_FALSE(shown("button_ChristmasMission"));
}

TEST_F(MissionScreens, EverySeasonBeginsAnew) {
  saved<ChristmasMissionData>().thisSeason() = {.loginDaysCount = 7, .consumeStaminaCount = 5000};
  // The first visit, a day before the new season, still adds to the 7 logins and makes 8. The next
  // day begins at 1, and the visit 22 days after the third one's predecessor still belongs to that
  // season and makes 3, although the year has changed. The last visit begins again at 1. Days
  // without a visit add nothing.
  const struct {
    int daysLater, date, logins;
  } visits[] = {{355, 20261214, 8}, {1, 20261215, 1}, {1, 20261216, 2}, {22, 20270107, 3}, {342, 20271215, 1}};
  for (const auto& visit : visits) {
    world().toBackground();
    world().toFront(86'400 * visit.daysLater);
    advance(2);
    ASSERT_EQ(saved<ShopData>().lastLoginDate, visit.date);
    EXPECT_EQ(saved<ChristmasMissionData>().thisSeason().loginDaysCount, visit.logins) << visit.date;
  }
  open("button_ChristmasMission");
  tap("button_Receive");
  EXPECT_FALSE(shown("button_Receive")) << "what was done before is over";
  EXPECT_EQ(saved<ChristmasMissionData>().laterSeasons.front().loginDaysCount, 3) << "and kept";

  saved<ChristmasMissionData>().laterSeasons.clear();  // as a version that knew none has saved it
  world().toBackground();
  world().toFront(7200);
  advance(2);
  EXPECT_EQ(saved<ChristmasMissionData>().thisSeason().loginDaysCount, 1);
}

class MissionsInTheDungeon : public MissionsTest {
 protected:
  void runWith(const std::string& option) {
    for (CharacterModel& c : saved<CharacterData>().CharacterDatas) {
      for (size_t stat = 0; stat < 3; ++stat) c.stats[stat].value = 500'000;
    }
    others().gameSpeed = 20;
    purse().earn(Currency::Stamina, 100);
    open("LetsGoToDungeon");
    open(option);
    tap("Run_Entry_The_Dungeon");
    // Waits for the result in steps of half a second, 600 seconds at most, so a run that does not
    // end fails the checks that follow instead of hanging the tests. The half second after the
    // loop gives the screens time to follow.
    for (int i = 0; i < 1200 && !shown("ResultPanel"); ++i) advance(0.5);
    advance(0.5);
  }
};

TEST_F(MissionsInTheDungeon, ALimitedRunLeadsFromItsResultToItsReward) {
  runWith("Limitation_Check_Button");
  EXPECT_TRUE(others().mission(BookMission::LimitationClear).waiting());
  open("button_ResultToLimitation");
  tap("button_ReceiveReward");
  EXPECT_EQ(limits().receivedRewardClearDifficulty, 1);
  for (const auto mission : {CountMission::Reach_New_Floor, CountMission::Kill_Monster}) {
    EXPECT_EQ(line(mission)->state, MissionState::RewardWaiting);
  }
  EXPECT_EQ(counts().kill_Boss_Count_Mission, 1);
  EXPECT_EQ(saved<ChristmasMissionData>().thisSeason().consumeStaminaCount, 20);
}

TEST_F(MissionsInTheDungeon, ASkipClearsItsTaskAndTheResultLeadsToWhatWaits) {
  saved<DungeonAttackData>().highest_Reached_Floor = 100;
  runWith("DungeonSkipActive");
  EXPECT_TRUE(others().mission(BookMission::RunSkipTo100Floor).waiting());
  EXPECT_FALSE(shown("button_ResultToLimitation"));
  open("button_ResultToMainMission");
  EXPECT_TRUE(shown("HomeCanvas"));
  EXPECT_TRUE(shown("button_Receive"));
}

// --- at random -------------------------------------------------------------------------------------------------------

class MissionsAtRandom : public MissionsTest {
 protected:
  static ChristmasMissionDataModel& season() { return saved<ChristmasMissionData>().thisSeason(); }

  void achieveSomething() {
    switch (chance_.between(0, 4)) {
      case 0:
        saved<CharacterData>().CharacterDatas[static_cast<size_t>(chance_.between(0, 38))].limit_Break_Count += 3;
        break;
      case 1:
        others().bookMissions[static_cast<size_t>(chance_.between(0, 7))].cleared = true;
        break;
      case 2:
        limits().clear_Difficulty_Limitation += 1;
        break;
      case 3:
        season().consumeRCCount += 400;
        break;
      default:
        others().loginTimeForWelcomeLoginBonus2023 += 1;
    }
    advance(0.05);
  }

  // The second tap comes in the same step, whatever has become of the button.
  void tapTwice(const std::string& id) {
    if (!shown(id)) return;
    // The button is looked up once and held. A second lookup by name could fail or find the button
    // of the next line, and then the double tap would no longer test whether one reward can be
    // paid twice.
    Button& button = *world().find(id)->get<Button>();
    button.tap();
    button.tap();
  }

  void visit(const std::string& way, const std::string& badge, const std::string& window) {
    if (!shown(way)) return;
    const bool promised = shown(badge);
    tap(way);
    EXPECT_EQ(shown("button_Receive"), promised) << way;
    tapTwice("button_Receive");
    world().find(window)->hide();
  }

  void visitMissions() {
    const bool promised = shown("missionNotice_Image");
    open("Open_Mission_Screen");
    // The window opens where a reward waits, so the tab is chosen by name here. What waited on it
    // is kept in counted, because it may be received before the limitation is looked at; the
    // notice has to be on when either one waits.
    tap("Open_Main_Mission_Screen");
    const bool counted = shown("button_Receive");
    EXPECT_EQ(shown("mainMissionBadge"), counted);
    tapTwice("button_Receive");
    tap("Open_Limitation_Screen");
    EXPECT_EQ(shown("limitationBadge"), shown("button_ReceiveReward"));
    EXPECT_EQ(counted || shown("button_ReceiveReward"), promised);
    tapTwice("button_ReceiveReward");
    tap("Close_Mission_Screen");
  }

  void visitGifts() {
    if (!shown("button_OpenWelcomeLoginBonus")) return;
    const bool promised = shown("welcomeGiftBadge");
    tap("button_OpenWelcomeLoginBonus");
    // These gifts have no button to receive them. Opening the window pays, and
    // kirakiraImage_Object has to show exactly when the badge had promised something.
    EXPECT_EQ(shown("kirakiraImage_Object"), promised);
    world().key(World::Key::Back);
  }

  // The crystals of everything that is marked as received.
  static int64_t crystalsOwed() {
    // rank_LimitBreakMission begins at 1 and each rank passed has paid 50 crystals, so rank 4
    // stands for 150. The rest is summed from the marks of receipt, so a payment without its mark,
    // or a mark without its payment, makes the sum differ from the purse.
    int64_t sum = 50 * (counts().rank_LimitBreakMission - 1);
    const auto add = [&](const Reward& reward) { sum += reward.kind == Currency::RainbowCrystal ? reward.amount : 0; };
    for (const auto& lines : {bookLines(others()), seasonLines(season())}) {
      for (const MissionLine& line : lines) {
        if (line.state == MissionState::Done) add(line.reward);
      }
    }
    for (int step = 1; step <= limits().receivedRewardClearDifficulty; ++step) add(limitationReward(step));
    for (size_t day = 0; day < welcomeDays; ++day) {
      if (others().welcomeGiftsReceived[day]) add(welcomeGift(day));
    }
    return sum;
  }

  void play(int seed, int moves) {
    chance_ = Random(seed);
    for (int move = 1; move <= moves; ++move) {
      achieveSomething();
      switch (chance_.between(0, 3)) {
        case 0:
          visitMissions();
          break;
        case 1:
          visit("button_OpenTutorialMissionScreen", "missionBookBadge", "tutorialMission_Parent");
          break;
        case 2:
          visit("button_ChristmasMission", "seasonBadge", "christmasMissionScreen_Parent");
          break;
        default:
          visitGifts();
      }
      ASSERT_EQ(crystals(), crystalsOwed()) << "move " << move;
    }
  }

  Random chance_{0};
};

TEST_F(MissionsAtRandom, BadgesAgreeWithButtonsAndEachRewardIsPaidOnceAcrossKills) {
  constexpr int mark = 1000;
  std::set<bool> lastMoveKept;
  for (int life = 0; life < 6; ++life) {
    killAfter([&] {
      startAndEnter();
      play(life, 20);
      advance(0.1);
      // Each life writes a number of its own, 1000 to 1005. After the restart it tells whether the
      // last save was reached: if another number is found, the older state came back.
      counts().kill_Boss_Count_Mission = mark + life;  // marks the save of the last move
      // Three more limit breaks and their receipt make the last move. The crystals and the rank
      // have to survive the kill together or be lost together, whichever side of the save it falls
      // on.
      saved<CharacterData>().CharacterDatas.front().limit_Break_Count += 3;
      receiveAll(CountMission::Limit_Break);
      saveSoon();
      step(life);  // before, during or after the save
    });
    startAndEnter();
    lastMoveKept.insert(counts().kill_Boss_Count_Mission == mark + life);
    ASSERT_EQ(crystals(), crystalsOwed()) << "life " << life;
  }
  // Both outcomes must have occurred among the six lives, or the kills would all have fallen on
  // one side of the save and proved little about the other.
  EXPECT_EQ(lastMoveKept, (std::set{false, true}));
  EXPECT_GT(crystals(), 4000);
}

}  // namespace
}  // namespace mirewell
