// The frame of the main scene: switching its screens, the header's balances, the bottom buttons and the game's pace.
#include "frame/canvas_director.h"

#include <fstream>
#include <set>

#include "engine/scene.h"
#include "game_test.h"
#include "records/currency_data.h"

namespace mirewell {
namespace {

// Drives the main scene through its director and checks from outside what is shown, written,
// pressable and how fast the clock runs. A started and entered game is the ground for each test.
// Operations go either straight to the director's object by run, which needs no button on screen,
// or through a button by tap, which throws NotPossible while the button is locked. Changes to
// saved records are read by the scene on a switch or when time advances.
class MainScene : public GameTest {
 protected:
  void SetUp() override { startAndEnter(); }
  CanvasDirector& director() { return *world().findComponent<CanvasDirector>(); }
  void run(const std::string& operation) { director().object().act(operation); }
};

using Shown = std::set<std::string>;

TEST_F(MainScene, EachSwitchOpensOneScreenWithItsHeader) {
  const Shown parts{"HomeCanvas",          "PartyCanvas",        "ArtifactCanvas",
                    "rearMirewell_Parent", "Summon_Canvas",      "Shop_Canvas",
                    "MenuCanvasParent",    "BattleCanvas",       "ExpeditionMode_Parent",
                    "skinGacha_Parent",    "Camp_Parent",        "foodProduction_Parent",
                    "rearDungeon_Parent",  "totalWar_Parent",    "Under_Button_Canvas",
                    "ItemUICanvas",        "stoneFrame",         "rokkahojuFrame",
                    "blueSpritStoneFrame", "researchPointFrame", "rainbowCrystalFrame"};
  // Names only what differs: the loop adds the two parts that stay open on these screens. The
  // party screen has no frame of its own, so just the rainbow crystals remain in its header.
  const std::vector<std::pair<std::string, Shown>> cases{
      {"Open_PartyOrganization", {"PartyCanvas", "Under_Button_Canvas"}},
      {"Artifact_Canvas_Open", {"ArtifactCanvas", "Under_Button_Canvas", "stoneFrame"}},
      {"Open_SummonCanvas", {"Summon_Canvas", "Under_Button_Canvas", "stoneFrame"}},
      {"Shop_Canvas_Open", {"Shop_Canvas", "Under_Button_Canvas", "rokkahojuFrame"}},
      {"Open_MenuCanvas", {"MenuCanvasParent", "Under_Button_Canvas", "stoneFrame"}},
      {"ReturnToHome", {"HomeCanvas", "Under_Button_Canvas", "stoneFrame"}},
      {"LetsGoToDungeon", {"BattleCanvas", "stoneFrame"}},
      {"Open_Camp", {"Camp_Parent", "rokkahojuFrame"}},
      {"ReturnFromCamp", {"HomeCanvas", "Under_Button_Canvas", "stoneFrame"}},
      {"Button_OpenFoodProductionScreen", {"foodProduction_Parent", "researchPointFrame"}},
      {"Button_CloseFoodProductionScreen", {"Camp_Parent", "rokkahojuFrame"}},
  };
  // Bound by value, since the table is const and the set still gets two more names.
  for (auto [operation, expected] : cases) {
    // With everything shown beforehand, the switch itself has to hide the rest. Otherwise a part
    // that was never open would pass unnoticed.
    for (const std::string& part : parts) world().find(part)->show();
    run(operation);
    expected.insert({"ItemUICanvas", "rainbowCrystalFrame"});
    Shown open;
    for (const std::string& part : parts) {
      if (shown(part)) open.insert(part);
    }
    // Comparing whole sets catches a part too many as well as one missing.
    EXPECT_EQ(open, expected) << operation;
  }
}

TEST_F(MainScene, AScreenMustNameItsMusic) {
  const ScratchFolder folder;
  // An ofstream creates no folders, so this one must exist before the file is written.
  std::filesystem::create_directory(folder.path() + "/scenes");
  // The stream is a temporary, closed and flushed at the end of this statement, in time for
  // readScene.
  std::ofstream(folder.path() + "/scenes/New.xml") << R"(
    <panel shown="false">
      <canvas id="mute" components="MainScreen"/>
      <canvas id="misspelt" components="MainScreen" music="BGM_Hom"/>
    </panel>)";
  std::vector<std::string> faults;
  buildScene(readScene(folder.path(), "New"), director().object(), faults);
  // Both canvases are reported: the first fault does not end the building.
  EXPECT_EQ(faults, (std::vector<std::string>{R"(New: <canvas id="mute">: a main screen must name its music)",
                                              R"(New: <canvas id="misspelt">: no sound is called "BGM_Hom")"}));
}

TEST_F(MainScene, TheRearMirewellTakesTheMirewellsPlace) {
  saved<OthersData>().is_RearMirewellOpened = true;
  tap("artifactButton");
  EXPECT_TRUE(shown("rearMirewell_Parent"));
  EXPECT_FALSE(shown("ArtifactCanvas"));
}

TEST_F(MainScene, WindowsCloseWithTheirScreen) {
  tap("partyButton");
  Object& window = *world().find("PartyCanvas")->children().front();
  // Closing goes by the tag, so an ordinary child can stand in for a window.
  window.tag = "window";
  tap("menuButton");
  // Opened once more before the check, so that a window merely hidden along with its screen would
  // be found out.
  tap("partyButton");
  EXPECT_FALSE(window.shown());
}

TEST_F(MainScene, TheHeaderFollowsTheBalances) {
  auto& currency = saved<CurrencyExpData>();
  currency.paid_RainbowCrystal = 30;
  currency.backendFree_RainbowCrystal = 5;
  currency.free_RainbowCrystal = 70;
  currency.freeGold = 1'200'000;
  currency.paid_gold = 34'567;
  advance(0.1);
  // 30 paid + 5 + 70 free = 105. The gold is 1,200,000 + 34,567 = 1,234,567, written in units of
  // 10,000 as 123, without the remaining 4,567.
  EXPECT_EQ(text("totalRainbowCrystalText"), "105");
  EXPECT_EQ(text("totalGoldText"), "123万");

  currency.freeRokkahoju = 8;
  tap("shopButton");
  EXPECT_EQ(text("totalRokkahojuText"), "8") << "right at once, not a step later";
}

TEST_F(MainScene, BottomButtonsCanBeLocked) {
  {
    // The lock lasts as long as the returned object, so it needs a name; the end of the block
    // gives the buttons back.
    const auto lock = director().lockUnderButtons();
    EXPECT_THROW(tap("partyButton"), NotPossible);
  }
  tap("partyButton");

  run("Run_AllUnderButtonDisable");
  // Disabling is not counted: two calls are undone by a single enable.
  run("Run_AllUnderButtonDisable");
  EXPECT_THROW(tap("homeButton"), NotPossible);
  run("Run_AllUnderButtonEnable");
  tap("homeButton");
  EXPECT_TRUE(shown("HomeCanvas"));
}

TEST_F(MainScene, OnlyFightsRunFaster) {
  // Asks for five times the speed and lets one step pass, in which a calm screen puts it back to
  // 1.
  const auto pace = [&] {
    world().clock.setTimeScale(5);
    advance(0.1);
    return world().clock.timeScale();
  };
  for (const char* calm : {"Open_PartyOrganization", "Shop_Canvas_Open", "Open_MenuCanvas", "ReturnToHome"}) {
    run(calm);
    EXPECT_EQ(pace(), 1) << calm;
  }
  world().find("totalWar_Parent")->show();
  EXPECT_EQ(pace(), 5) << "the total war is fought over the home screen";
  // This switch hides the total war as well, so the pace is now owed to the dungeon alone.
  run("LetsGoToDungeon");
  EXPECT_EQ(pace(), 5);
}

TEST_F(MainScene, BottomButtonsComeBackUnlessThePlayerHidThem) {
  world().find("HomeCanvas")->act("HideAllUI");
  advance(0.1);
  EXPECT_FALSE(shown("Under_Button_Canvas"));
  // The header coming back is enough for the next step to bring the bottom buttons too.
  world().find("ItemUICanvas")->show();
  advance(0.1);
  EXPECT_TRUE(shown("Under_Button_Canvas"));
}

}  // namespace
}  // namespace mirewell
