// What the player hears: music that follows the shown screen, and buttons that click.
#include <fstream>

#include "engine/scene.h"
#include "frame/volume.h"
#include "game_test.h"
#include "menu/audio_director.h"
#include "written_names.h"

namespace mirewell {
namespace {

// Shows screens, runs sound operations by name and reads from the recording sound player which
// groups sound, which have been started and how loud they are. Music changes with a delay, so a
// test lets time pass before it listens, or holds the clock to see what waits. The later tests
// compare the names used by operations, scenes and code with the known sound groups, and try the
// click of buttons.
class Sound : public GameTest {
 protected:
  void SetUp() override { startAndEnter(); }
  // Shows any screen, also one that a player would have to earn.
  void open(const std::string& screen) {
    // Hides the screen opened before and remembers the new one, which ask then uses too. Screens
    // shown in another way are not remembered.
    world().find(std::exchange(open_, screen))->hide();
    // The parents are shown as well, since a screen inside a hidden one would stay unseen.
    for (Object* object = world().find(screen); object; object = object->parent()) object->show();
  }
  void ask(const char* operation) { world().find(open_)->act(operation); }
  // What plays after the music has had time to change.
  std::string music() {
    advance(1);
    std::string all;
    // Names come in the order of the group table, separated by spaces, so music that overlaps
    // shows up as two names and silence as an empty text.
    for (const SoundGroup& cue : soundGroups()) {
      if (sounds().sounding(cue.name)) all += (all.empty() ? "" : " ") + cue.name;
    }
    return all;
  }
  auto timesPlayed(const std::string& group) { return std::ranges::count(sounds().played, group); }

 private:
  std::string open_ = "HomeCanvas";
};

TEST_F(Sound, MusicFollowsTheScreen) {
  EXPECT_EQ(music(), "BGM_Home") << "the title's music has made way";
  advance(3);
  EXPECT_EQ(timesPlayed("BGM_Home"), 1) << "it goes on without starting again";
  open("ArtifactCanvas");
  EXPECT_EQ(music(), "Artifact");
}

TEST_F(Sound, NoScreenKeepsTheMusicOfTheOneBefore) {
  for (const char* screen :
       {"Shop_Canvas", "foodProduction_Parent", "skinGacha_Parent", "totalWar_Parent", "ExpeditionMode_Parent"}) {
    open("ArtifactCanvas");
    EXPECT_EQ(music(), "Artifact");
    open(screen);
    EXPECT_EQ(music(), "BGM_Home") << screen;
  }
}

TEST_F(Sound, OnlyTheLatestMusicStarts) {
  advance(1);
  open("td_Parent");
  // No time passes between the three requests, so each replaces the one before, and the enemy
  // music must never have started.
  ask("Run_MainBGM");
  ask("Run_TD_Enemy_BGM");
  ask("Run_TD_Boss_BGM");
  EXPECT_EQ(music(), "BGM_TD_Boss");
  EXPECT_EQ(timesPlayed("BGM_TD_Enemy"), 0);
}

TEST_F(Sound, MusicStaysDuringAPause) {
  advance(1);
  auto pause = world().clock.pause();
  open("ArtifactCanvas");
  EXPECT_EQ(music(), "BGM_Home");
  // The change has been waiting for the game's clock and happens once the pause is released.
  pause.reset();
  EXPECT_EQ(music(), "Artifact");
}

// The kind of a lane battle is known before its screen opens.
TEST_F(Sound, LaneBattleKeepsTheMusicOfItsKind) {
  open("wolrdMap_Parent");
  ask("Run_TD_Boss_BGM");
  EXPECT_EQ(music(), "BGM_WorldMap");
  open("td_Parent");
  EXPECT_EQ(music(), "BGM_TD_Boss");
  // The second round asks for the other kind, so that a kind remembered from the first battle
  // would be noticed.
  open("wolrdMap_Parent");
  ask("Run_TD_Enemy_BGM");
  advance(1);
  open("td_Parent");
  EXPECT_EQ(music(), "BGM_TD_Enemy");
}

TEST_F(Sound, MusicStepsBackForAFanfareAndFadesUpAfterIt) {
  const auto volumeOf = [&](const char* group) { return std::lround(sounds().volumes[group] * 100); };
  const auto volume = [&] { return volumeOf("BGM_WorldMap"); };
  for (const char* fanfare : {"Run_SE_TD_VictoryEffect", "Run_SE_BattleResult", "Run_SE_WipeOut"}) {
    ask(fanfare);
    EXPECT_EQ(volume(), 6) << "a tenth of the chosen 60";
    for (const char* elsewhere : {"BGM_Home", "BGM_Summon"}) EXPECT_EQ(volumeOf(elsewhere), 60);
    // The volume is held at 6 for at least 4 seconds. After 5 it is on its way up, still below 30,
    // and after 6.5 it is back at 60.
    advance(4);
    EXPECT_EQ(volume(), 6);
    advance(1);
    EXPECT_GT(volume(), 6);
    EXPECT_LT(volume(), 30);
    advance(1.5);
    EXPECT_EQ(volume(), 60);
  }
}

TEST_F(Sound, AMutedHomeStaysMuted) {
  const auto home = [&] { return sounds().volumes["BGM_Home"]; };
  Player(world()).slide("totalAudioVolume_Slider", 0);
  ask("Run_SE_BattleResult");
  // Longer than the 6.5 seconds after which a fanfare has given the volume back, so a fade that
  // ignored the mute would be heard.
  advance(7);
  EXPECT_EQ(home(), 0);
  tap("menuButton");
  tap("button_PushNoticeTab_Grayout");
  Player(world()).slide("SE_Slider", 30);
  EXPECT_EQ(home(), 0) << "the effects have a slider of their own";
  Player(world()).slide("BGM_Slider", 30);
  EXPECT_FLOAT_EQ(home(), 0.3f);
}

TEST_F(Sound, TotalWarSilencesTheHomeMusic) {
  world().find("totalWar_Parent")->show();  // above the home screen
  EXPECT_EQ(music(), "BGM_Home");
  ask("Run_BGM_TWScreenInBattle");
  EXPECT_EQ(music(), "BGM_TWScreenInBattle");
  // With the clock held, the battle's music cannot run out by itself. The result's music must
  // start all the same, and the fade-out must still work.
  const auto timeStandsStill = world().clock.pause();
  ask("Run_BGM_TWResult");
  EXPECT_EQ(music(), "BGM_TWScreenInBattle BGM_TWResult") << "the battle's music ends when the result is shown";
  ask("FadeOut_BGM_TWScreenInBattle");
  EXPECT_EQ(music(), "BGM_TWResult");
}

TEST_F(Sound, HomeMusicReturnsAfterTotalWar) {
  world().find("totalWar_Parent")->show();  // above the home screen
  ask("Run_BGM_TWScreenInBattle");
  ask("Run_BGM_TWResult");
  advance(1);
  ask("ReturnToTWResult");
  ask("Stop_BGM_TWScreenInBattle");
  EXPECT_EQ(music(), "BGM_Home");
}

TEST_F(Sound, EveryOperationNamesAKnownGroup) {
  auto* director = world().findComponent<Audio_Director_MainScene>();
  for (const Action& action : director->actions()) {
    action.run(*director);
    advance(0.2);
  }
  // Asking for these words also marks them as expected, so the fixture no longer reports them and
  // this comparison has to.
  EXPECT_EQ(logged("no sound group"), 0u);
  EXPECT_EQ(timesPlayed("SE_ArtifactGacha"), 1);
}

TEST_F(Sound, ScenesAndCodeNameKnownGroups) {
  // The pattern needs at least one character, so a button silenced by an empty sound is not taken
  // for an unknown group.
  std::set<std::string> names = namesWritten("scenes", " sound=\"([^\"]+)\"");
  names.merge(namesWritten("src", "play\\(\"([^\"]+)\""));
  // Guards against patterns that no longer match, with which the loop would pass without checking
  // a name.
  ASSERT_GT(names.size(), 5u);
  for (const std::string& name : names)
    EXPECT_EQ(std::ranges::count(soundGroups(), name, &SoundGroup::name), 1) << name;
}

TEST_F(Sound, ButtonsClick) {
  const ScratchFolder folder;
  std::filesystem::create_directory(folder.path() + "/scenes");
  // The stream is a temporary and closes at the end of the statement, so the scene is complete on
  // disk before it is read.
  std::ofstream(folder.path() + "/scenes/Buttons.xml")
      << R"(<row><button id="plain"/><button id="closing" sound="SE_Cancel"/><button id="silent" sound=""/></row>)";
  std::vector<std::string> faults;
  buildScene(readScene(folder.path(), "Buttons"), world().root(), faults);
  advance(0.1);
  const auto heard = [&](const char* button) {
    sounds().played.clear();
    tap(button);
    return sounds().played;
  };
  using Groups = std::vector<std::string>;
  EXPECT_EQ(heard("plain"), Groups{"SE_Tap"});
  EXPECT_EQ(heard("closing"), Groups{"SE_Cancel"});
  EXPECT_EQ(heard("silent"), Groups{});
}

}  // namespace
}  // namespace mirewell
