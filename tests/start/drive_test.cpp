// The game played line by line.
#include "start/drive.h"

#include <sstream>

#include "game_test.h"

namespace mirewell {
namespace {

class Drive : public GameTest {
 protected:
  // With 2^40 bytes reported free, far above the limit that title_test.cpp checks, no storage
  // warning can cover the title and block the commands, whatever the real disk holds.
  void beforeTitle() override { phone().freeBytesForTests = int64_t{1} << 40; }

  // Runs one whole script through drive() and splits what it wrote into answers, one entry per
  // line. answers is cleared first, so it holds the last script alone, while the game itself goes
  // on from call to call.
  int play(const std::string& commands) {
    std::istringstream in(commands);
    std::ostringstream out;
    const int status = drive(game(), in, out);
    answers.clear();
    std::istringstream lines(out.str());
    for (std::string line; std::getline(lines, line);) answers.push_back(line);
    return status;
  }

  std::vector<std::string> answers;
};

TEST_F(Drive, AnswersEachCommandWithOneLine) {
  start();
  const std::string picture = saveFolder() + "/home.png";
  // Sixteen commands get fifteen answers: the empty line after "wait 3" is passed over in silence,
  // and the "scene" after "quit" is no longer read.
  EXPECT_EQ(play("veteran\ntap tapToStart\ntap AgreeAllTerms\ntap tapToStart\nscene\nwait 3\n\nscene\n"
                 "slide totalAudioVolume_Slider 30\ntext totalAudioVolume_Slider\nshown PartyCanvas\n"
                 "hold partyButton 0.2\nshown PartyCanvas\nbackground 600\nshot " +
                 picture + "\nquit\nscene\n"),
            0);
  EXPECT_EQ(answers, std::vector<std::string>({"ok", "ok", "ok", "ok", "TitleScene", "ok", "MainScene", "ok", "30",
                                               "no", "ok", "yes", "ok", "ok", "ok"}));
  EXPECT_TRUE(std::filesystem::exists(picture));
}

TEST_F(Drive, SaysWhatCannotBeDoneAndGoesOn) {
  start();
  // One game takes all twelve commands in turn, so a failing one must leave the title as it was
  // for the next. The terms window is still closed here, which is why its button and its text
  // count as out of reach.
  for (const char* command :
       {"jump", "tap", "tap nobody", "tap AgreeAllTerms", "text TermsConfirmWindow", "shown nobody",
        "place AgreeAllTerms", "type tapToStart x", "slide tapToStart 1", "wait", "wait long", "shot /nowhere/x.png"}) {
    EXPECT_EQ(play(std::string(command) + "\nscene\n"), 1) << command;
    ASSERT_EQ(answers.size(), 2u) << command;
    EXPECT_TRUE(answers[0].starts_with("error ")) << answers[0];
    EXPECT_EQ(answers[1], "TitleScene");
  }
}

TEST_F(Drive, ListsAButtonThatSharesItsOperationWithACoveredOne) {
  start();
  EXPECT_EQ(play("tap Open_SelectScreen\ntap Open_TakeOverInfoScreen\ntap PasteTakeOverNote\nlist\ntap Close#2\n"), 0);
  // Three taps answer first, so index 3 is the first line of the list. The name it gives, with its
  // number, must work as written in the tap that follows.
  EXPECT_EQ(answers[3], "Close#2: 閉じる");
}

TEST_F(Drive, ListsWhatCanBeTappedAndLeavesEachListInItsPlace) {
  startAndEnter();
  EXPECT_EQ(play("tap button_OpenTutorialMissionScreen\nlist\n"), 0);
  EXPECT_NE(answers[1].find("button_Challenge#8"), std::string::npos) << "far below";
  // Listing had to reach a button far down the rows, yet the scroll offset must be back at 0
  // afterwards.
  EXPECT_EQ(part<Scroll>(*world().find("tutorialMission_Parent"), "missionRows").offset(), 0);
}

TEST_F(Drive, SetsAndReadsStoredFields) {
  start();
  play(
      "set CurrencyExpData.freeGold 5000\nset CharacterData.CharacterDatas.オリエル.levelHp 7\n"
      "get CurrencyExpData.totalGold\nget CharacterData.CharacterDatas.オリエル.levelHp\nset MenuData.nothing 1\n");
  EXPECT_EQ(answers, std::vector<std::string>({"ok", "ok", "5000", "7", "error nothing is called \"nothing\" there"}));
}

}  // namespace
}  // namespace mirewell
