// The menu: its tabs, the switches and the volumes.
#include "engine/scene.h"
#include "game_test.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

// Builds the menu straight from its scene file into a game that is still at its title, then taps
// its tabs, switches and sliders. A restart closes the game, which writes its files, and builds
// the menu anew, so whatever is still set afterwards has been saved and read back. The volume
// tests share this and open the tab with the sliders first.
class Menu : public GameTest {
 protected:
  void SetUp() override { openMenu(); }
  void TearDown() override { close(); }
  void openMenu() {
    start();
    std::vector<std::string> faults;
    buildScene(readScene(world().dataFolder, "menu/menu"), world().root(), faults);
    EXPECT_EQ(faults, std::vector<std::string>());
    world().find("MenuCanvasParent")->show();
    advance(0.1);
  }
  void restart() {
    close();
    openMenu();
  }
  MenuData& menu() { return saved<MenuData>(); }
};

TEST_F(Menu, OpensOnTheLastTab) {
  EXPECT_TRUE(shown("saveDataProtectionScreen_Parent"));
  tap("button_StoryTab_Grayout");
  EXPECT_TRUE(shown("storyScreen_Parent"));
  EXPECT_FALSE(shown("saveDataProtectionScreen_Parent"));
  restart();
  EXPECT_TRUE(shown("storyScreen_Parent"));
  EXPECT_FALSE(shown("saveDataProtectionScreen_Parent"));
}

TEST_F(Menu, FirstLookAtTheGuideCountsForItsMission) {
  EXPECT_FALSE(saved<OthersData>().mission(BookMission::LookGameGuide).cleared);
  tap("button_GuideTab_Grayout");
  // The mission is looked up only after the restart, so it must have reached the files as well.
  restart();
  EXPECT_TRUE(saved<OthersData>().mission(BookMission::LookGameGuide).cleared);
}

TEST_F(Menu, SwitchesAreKept) {
  tap("button_PushNoticeTab_Grayout");
  EXPECT_EQ(text("ResultEffect"), "on");
  tap("ResultEffect");
  tap("FailedButAutoModeActive");
  restart();
  EXPECT_FALSE(menu().is_ResultEffect_Active);
  EXPECT_TRUE(menu().is_FailedButAutoModeActive);
  EXPECT_EQ(text("ResultEffect"), "off");
  EXPECT_EQ(text("FailedButAutoModeActive"), "on");
}

TEST_F(Menu, OneNotificationOffMeansNotAll) {
  menu().is_ALLPushNotice_Active = true;
  tap("button_PushNoticeTab_Grayout");
  // This switch shares the tab but is no notification, so it must leave the common switch alone.
  // The stamina switch is tapped twice, on and off, and only the second tap clears the common one.
  tap("ResultEffect");
  tap("StaminaPushNotice");
  EXPECT_TRUE(menu().is_ALLPushNotice_Active);
  tap("StaminaPushNotice");
  EXPECT_FALSE(menu().is_ALLPushNotice_Active);
}

// --- volume ----------------------------------------------------------------------------------------------------------

class Volume : public Menu {
 protected:
  void SetUp() override {
    Menu::SetUp();
    tap("button_PushNoticeTab_Grayout");
    advance(0.1);
  }
  void slide(const char* slider, int value) { Player(world()).slide(slider, value); }
};

TEST_F(Volume, ReachesItsGroups) {
  slide("SE_Slider", 20);
  EXPECT_EQ(text("SEVolume_TMP"), "20");
  EXPECT_FLOAT_EQ(sounds().volumes["SE_SkinGachaChristmas"], 0.2f);
  EXPECT_FLOAT_EQ(sounds().volumes["BGM_TD_Boss"], 0.6f);
  // Two steps up from 99 would be 101; the volume stops at 100.
  slide("BGM_Slider", 99);
  tap("Button_BGMVolumePlus");
  tap("Button_BGMVolumePlus");
  EXPECT_EQ(menu().BGMVolume, 100);
  EXPECT_FLOAT_EQ(sounds().volumes["BGM_TD_Boss"], 1);
}

TEST_F(Volume, LastValueOfASlideIsSaved) {
  slide("BGM_Slider", 80);
  advance(0.5);
  EXPECT_FALSE(record<MenuData>().changed()) << "the first change is saved at once";
  // These two changes come soon after a saved one and have to wait. Half a second later the record
  // is still unsaved, and two seconds after the last slide it is written.
  slide("BGM_Slider", 40);
  slide("BGM_Slider", 20);
  advance(0.5);
  EXPECT_TRUE(record<MenuData>().changed());
  advance(1.5);
  EXPECT_FALSE(record<MenuData>().changed());
}

TEST_F(Volume, IsSavedWhenTheGameIsLeft) {
  slide("BGM_Slider", 80);
  // This value is still waiting to be saved when the game closes; without a save on closing, 80
  // would come back.
  slide("BGM_Slider", 20);
  restart();
  EXPECT_EQ(menu().BGMVolume, 20);
}

TEST_F(Volume, HomeControlFollowsTheMenuAndStoresNothing) {
  std::vector<std::string> faults;
  buildScene(readScene(world().dataFolder, "menu/home_volume"), world().root(), faults);
  EXPECT_EQ(text("totalAudioVolume_TMP"), "60");
  slide("totalAudioVolume_Slider", 10);
  EXPECT_FLOAT_EQ(sounds().volumes["BGM_Home"], 0.1f);
  EXPECT_EQ(menu().BGMVolume, 60);

  // Hiding and showing the control makes it look at the menu again. A change of the effects leaves
  // its own value of 10 alone, while a new music volume replaces it.
  Object& control = *world().find("totalAudioVolume_Slider")->parent();
  control.hide();
  slide("SE_Slider", 30);
  control.show();
  EXPECT_FLOAT_EQ(sounds().volumes["BGM_Home"], 0.1f) << "it stays where it was";
  control.hide();
  slide("BGM_Slider", 30);
  control.show();
  EXPECT_FLOAT_EQ(sounds().volumes["BGM_Home"], 0.3f);
}

}  // namespace
}  // namespace mirewell
