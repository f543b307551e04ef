// The tutorials of the modes: when they come, what they point at, and their replays from the menu.
#include "tutorials/tutorials_test.h"

#include "display/pictures.h"
#include "economy/purse.h"
#include "expedition/battle/lane_battle_screen.h"
#include "expedition/battle/lane_test.h"
#include "expedition/journey_screen.h"
#include "records/food_production_data.h"
#include "records/party_member.h"
#include "start/folders.h"

namespace mirewell {
namespace {

// The game is entered before each test body runs. A test that wants a tutorial sets its read flag
// back to false and then walks to the screen where it comes.
class Tutorials : public TutorialTest {
 protected:
  Tutorials() { startAndEnter(); }

  static int& highestFloor() { return saved<DungeonAttackData>().highest_Reached_Floor; }
  // The home tutorials are looked for on arrival, so a player who is already at home has to leave
  // and come back.
  void comeHome() {
    press("shopButton");
    press("homeButton");
  }
  // Reads a whole tutorial that is due and compares each line with its script. Each mark must lead
  // to an object that is there. A failed ASSERT leaves only this helper, and the calling test goes
  // on.
  void readAndSeeEveryMark(const TutorialScript& tutorial) {
    // An overture plays before the first line and needs longer.
    advance(tutorial.overture.empty() ? 0.3 : 2);
    for (const DialogueLine& line : tutorial.lines) {
      ASSERT_TRUE(shown("dialogue")) << line.text;
      // The boxes compared below are right only after a fresh layout.
      world().layOut();
      EXPECT_EQ(world().find("dialogueText")->get<Text>()->text(), line.text);
      for (const std::string& mark : line.marks) {
        const Object* marked = markedObject(world(), mark);
        ASSERT_TRUE(marked) << mark;
        // A marked object under the skip button would put the two in each other's way.
        EXPECT_FALSE(marked->box.contains(world().find("skipDialogue")->box.centre())) << mark;
      }
      press("NextLine");
    }
    // The last press must have closed the dialogue, so the script has no line more than was read.
    EXPECT_FALSE(shown("dialogue"));
  }
  LaneBattleScreen& lane() { return *world().find("td_Parent")->get<LaneBattleScreen>(); }
  Task<> fightInLanes() { co_await lane().fight(usualLaneSetup(difficulties().front(), LaneKind::Enemy)); }
};

TEST_F(Tutorials, ComeOnceWithTheirScreenAndPointAtWhatIsThere) {
  // `start` names the script, `floor` is the highest floor reached, and `taps` lead from the home
  // screen to the place where the tutorial comes.
  struct Case {
    const char* start;
    int floor;
    std::vector<const char*> taps;
  };
  const Case cases[] = {
      {"Run_TutorialPartyPart", 0, {"partyButton"}},
      {"Run_TutorialDungeonAttackPart", 0, {"dungeonButton"}},
      {"Run_TutorialMirewellPart", 0, {"artifactButton"}},
      {"Run_TutorialTotalWarPart", 50, {"Open_TotalWarScreen"}},
      {"Run_TutorialRearMirewellPart", 300, {"artifactButton"}},
      {"Run_Tutorial_FoodProductionStartingPart", 500, {"shopButton", "homeButton"}},
      {"Run_Tutorial_FoodTabPart", 500, {"Open_Camp", "campFoodButton", "button_FoodTab"}},
      {"Run_TutorialRearDungeonPart", 1000, {"shopButton", "homeButton"}},
      {"Run_TutorialRearPartyPart", 1000, {"partyButton", "buttonToRearParty"}},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.start);
    highestFloor() = one.floor;
    wasRead(script(one.start)) = false;
    // The same way is walked twice: the first time the tutorial must come and is read, the second
    // time it must stay away.
    for (const bool first : {true, false}) {
      world().find("HomeCanvas")->act("ReturnToHome");
      for (const char* target : one.taps) {
        // Once the dialogue has come, the way is at its end and the remaining buttons are left
        // alone.
        if (!shown("dialogue")) press(target);
      }
      if (first) readAndSeeEveryMark(script(one.start));
      EXPECT_FALSE(shown("dialogue"));
      EXPECT_TRUE(wasRead(script(one.start)));
      // The next walk looks for the button to the rear party, which needs the front side showing.
      if (shown("buttonToFrontParty")) press("buttonToFrontParty");
    }
  }
}

TEST_F(Tutorials, OfTheHomeScreenWaitForTheirFloorAndForEachOther) {
  others().is_ReadTutorial_RearDungeonPart = others().is_ReadTutorial_FoodProductionStartingPart = false;
  // One floor short of the first of the two tutorials.
  highestFloor() = 499;
  comeHome();
  EXPECT_FALSE(shown("dialogue"));

  // Now both are due. The one for floor 1000 goes first, and the other waits for the next
  // homecoming instead of following at once.
  highestFloor() = 1000;
  comeHome();
  EXPECT_TRUE(says("え！？もう1000層"));
  press("skipDialogue");
  EXPECT_FALSE(shown("dialogue"));
  comeHome();
  EXPECT_TRUE(says("拠点で食料生産"));
  press("skipDialogue");
  EXPECT_TRUE(shown("HomeCanvas")) << "a skip opens no screen";
  EXPECT_TRUE(others().is_ReadTutorial_FoodProductionStartingPart);
}

TEST_F(Tutorials, WaitForTheWindowsOverTheirScreen) {
  highestFloor() = 500;
  others().is_ReadTutorial_FoodProductionStartingPart = false;
  const auto comeHomeToTheMissions = [&] {  // as from the result of a run
    press("shopButton");
    // No time passes between the two operations, so the window is already open before the tutorial
    // can begin.
    for (const char* operation : {"ReturnToHome", "Open_Mission_Screen"}) world().find("HomeCanvas")->act(operation);
    advance(1);
    EXPECT_FALSE(shown("dialogue"));
  };
  comeHomeToTheMissions();
  // Leaving for the shop drops the waiting tutorial without marking it as read, so the next
  // homecoming can bring it back.
  world().find("HomeCanvas")->act("Shop_Canvas_Open");
  advance(1);
  EXPECT_FALSE(shown("dialogue")) << "it does not follow the player to another screen";
  comeHomeToTheMissions();
  press("Close_Mission_Screen");
  readAndSeeEveryMark(script("Run_Tutorial_FoodProductionStartingPart"));
}

// Marks that point at a party member or at something to research have nothing of the kind here,
// and must still find an object.
TEST_F(Tutorials, PointAtWhatIsLeftWhenNobodyStandsInThePartyAndAllIsResearched) {
  highestFloor() = 1000;
  saved<PartyMember>().frontParty() = {};
  for (auto& facility : saved<FoodProductionData>().facilityDataModels)
    facility.isResearched = facility.isAutomation = true;
  for (const char* start : {"Run_TutorialPartyPart", "Run_Tutorial_FoodProductionStartingPart"}) {
    // A replay is started by its own operation and does not ask whether the tutorial was read.
    world().find("MenuCanvasParent")->act(script(start).replay);
    readAndSeeEveryMark(script(start));
  }
}

TEST_F(Tutorials, DoNotFollowAQuickSecondTapToAnotherScreen) {
  others().is_ReadTutorial_PartyPart = others().is_ReadTutorial_MirewellPart = false;
  for (const char* screen : {"partyButton", "artifactButton"}) {
    // A bare tap lets no time pass, so the shop is pressed before the tutorial has appeared. The
    // missed tutorial must stay unread.
    tap(screen);
    press("shopButton");
    EXPECT_FALSE(shown("dialogue")) << screen;
    press(screen);
    EXPECT_TRUE(shown("dialogue")) << "it is told the next time";
    advance(2);
    press("skipDialogue");
  }
}

TEST_F(Tutorials, TheStoryOfFloor1000IsToldAtHomeWhenTheGameEndedDuringIt) {
  highestFloor() = 1000;
  wasRead(floor1000Story()) = false;
  // The records were changed directly, so a save is asked for before the game closes.
  saveSoon();
  close();
  start();
  enter();
  readAndSeeEveryMark(floor1000Story());
  comeHome();
  EXPECT_FALSE(shown("dialogue"));
}

// A replay shows the front sides even to a player who stands on the rear ones. Closing in the
// middle of it must not leave that change in the save.
TEST_F(Tutorials, AReplayThatIsCutOffLeavesThePlayerOnTheirSide) {
  highestFloor() = 1000;
  saved<PartyMember>().is_RearPartyOpened = others().is_RearMirewellOpened = true;
  world().find("MenuCanvasParent")->act("TutorialPartyPartFromMenu");
  advance(0.5);
  EXPECT_TRUE(shown("dialogue"));
  close();
  startAndEnter();
  EXPECT_TRUE(saved<PartyMember>().is_RearPartyOpened && others().is_RearMirewellOpened);
}

TEST_F(Tutorials, AreReplayedFromTheMenuWithoutPayingAndEndThere) {
  highestFloor() = 1000;
  bool &rearParty = saved<PartyMember>().is_RearPartyOpened, &rearWell = others().is_RearMirewellOpened;
  wasRead(floor1000Story()) = true;
  // The numbered cards are the tutorials; the opening has the plain "Replay" and is tried after
  // the loop.
  for (size_t card = 2; card <= 12; ++card) {
    // Read through from the front, skipped from the rear, and read through from the rear.
    for (const auto& [skipped, rear] : {std::pair{false, false}, {true, true}, {false, true}}) {
      SCOPED_TRACE(card);
      rearParty = rearWell = rear;
      if (!shown("storyScreen_Parent")) press("menuButton");
      if (!shown("storyScreen_Parent")) press("button_StoryTab_Grayout");
      press("Replay#" + std::to_string(card));
      const std::string first = world().find("dialogueText")->get<Text>()->text();
      // A card does not tell which script it plays, so the script is found by its first line. No
      // two scripts may begin with the same words.
      const auto shownNow = std::ranges::find(tutorialScripts(), first, [](auto& one) { return one.lines[0].text; });
      ASSERT_NE(shownNow, tutorialScripts().end());
      EXPECT_FALSE(shown("rearMirewell_Parent") || shown("rearDungeon_Parent"));
      skipped ? press("skipDialogue") : readAndSeeEveryMark(*shownNow);
      EXPECT_TRUE(shown("storyScreen_Parent"));
      // The replay about the rear party is the exception: it leaves that party open even when it
      // was closed before. With `rear` false, only that card ends with true.
      EXPECT_EQ(rearParty, rear || shownNow->start == "Run_TutorialRearPartyPart");
      EXPECT_EQ(rearWell, rear);
    }
  }
  press("Replay");
  // The comic is left once by its skip button and once by the Back key. Neither way may lead on
  // into the dialogue that pays the gift.
  press("skipComic");
  press("Replay");
  world().key(World::Key::Back);
  EXPECT_FALSE(shown("OpeningComicCanvas") || shown("dialogue"));
  EXPECT_EQ(gold(), 0);
}

TEST_F(Tutorials, TheExpeditionAndItsBoardOpenWithTheirManuals) {
  others().is_ReadTutorial_ExpeditionPart = others().is_ReadTutorial_WorldMapPart = false;
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) character.is_Character_Get = true;
  press("OpenModeSelectScreen");
  readAndSeeEveryMark(script("Run_TutorialExpeditionPart"));

  // A copy, so the change to freePicks stays within this test.
  Difficulty land = difficulties().front();
  land.freePicks = 0;
  world().find("journey_Parent")->get<WorldMapScreenDirector>()->begin(land);
  readAndSeeEveryMark(script("Run_TutorialWorldMapPart"));
  EXPECT_TRUE(others().is_ReadTutorial_ExpeditionPart && others().is_ReadTutorial_WorldMapPart);
  // Throws if the manual still lies over the board.
  EXPECT_NO_THROW(tap("SelectSpace"));
}

TEST_F(Tutorials, ALaneBattleWaitsForItsManual) {
  for (const bool skipped : {false, true}) {
    others().is_ReadTutorial_TDPart = false;
    launch(fightInLanes());
    // Far longer than a start needs: as long as the manual is unread, the battle must not run.
    advance(20);
    EXPECT_FALSE(lane().battle()->running());
    skipped ? press("skipDialogue") : readAndSeeEveryMark(script("Run_TutorialTDPart"));
    EXPECT_TRUE(lane().battle()->running());
    EXPECT_TRUE(others().is_ReadTutorial_TDPart);
    // Ends this battle, and the wait lets fight() finish before the next round launches another.
    lane().Button_ImmediateRetreat();
    advance(5);
  }
}

TEST_F(Tutorials, TheFirstVictoryOnFloor1000GoesBlackAndTellsItsStory) {
  for (const std::string& name : firstCompanions()) {
    for (Stat& stat : saved<CharacterData>().GetCharacterDataWithName(name)->stats) stat.value = 1e7;
  }
  // The whole record is replaced, so fields not named here fall back to their defaults.
  saved<DungeonAttackData>() = {.highest_Reached_Floor = 1000, .the_Goal_Floor = 1000, .is_DungeonSkipActive = true};
  purse().earn(Currency::Stamina, 1000);
  press("dungeonButton");
  press("Run_Entry_The_Dungeon");
  // Stops at the blackout, or after 1,000 seconds if the run never gets there; the ASSERT below
  // tells the two apart.
  for (int waited = 0; waited < 1000 && !shown("blackoutCanvas"); ++waited) advance(1);
  ASSERT_TRUE(shown("blackoutCanvas"));
  advance(3.5);
  EXPECT_FALSE(shown("blackoutCanvas"));
  // The story counts as read only once it has been told, so a game that ends during it can tell it
  // again at home.
  EXPECT_FALSE(wasRead(floor1000Story()));
  readAndSeeEveryMark(floor1000Story());
  EXPECT_TRUE(shown("ResultPanel"));
  // Enters the game anew to see that the flag has reached the save.
  startAndEnter();
  EXPECT_TRUE(wasRead(floor1000Story()));
}

TEST_F(Tutorials, HaveAllTheirPictures) {
  Pictures pictures(gameFolder() + "/art");
  std::set<std::string> names;
  for (const TutorialScript& tutorial : tutorialScripts()) {
    names.insert(tutorial.overture);
    for (const DialogueLine& line : tutorial.lines) {
      names.insert({line.picture, line.background, line.left, line.right, line.scenery});
      for (const DialogueProp& prop : line.props) names.insert(prop.picture);
    }
  }
  names.erase("");
  // The size hardly matters, since the check is only whether something is drawn.
  for (const std::string& name : names) EXPECT_TRUE(pictures.draw(name, 8, 8)) << name;
}

}  // namespace
}  // namespace mirewell
