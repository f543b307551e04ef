// A new game from the comic to the home screen, however it is read, skipped or broken off.
#include "tutorials/tutorials_test.h"

namespace mirewell {
namespace {

// How many lines the two dialogues have. The tests count their taps by these, so they must change
// together with the scripts.
constexpr size_t beginningLines = 12, homeLines = 10;
constexpr int64_t gift = 100'000;

class Opening : public TutorialTest {
 protected:
  // The old game is closed before its files are removed, so that it cannot write them again
  // afterwards.
  void newGame() {
    start();
    close();
    for (const auto& file : std::filesystem::directory_iterator(saveFolder())) std::filesystem::remove_all(file);
    startAgain();
  }
  void startAgain() {
    start();
    enter();
  }
  // The first tap leaves the comic; each further one turns a line.
  void goOn(size_t taps) {
    for (size_t i = 0; i < taps; ++i) press(shown("OpeningComicCanvas") ? "skipComic" : "NextLine");
  }
  void finishBy(const std::string& button) {
    if (shown("OpeningComicCanvas")) press("skipComic");
    // The limit is enough to turn every line of both dialogues; one that never ends fails the
    // later checks instead of hanging the test.
    for (size_t i = 0; i < beginningLines + homeLines && shown("dialogue"); ++i) press(button);
  }
  void expectHomeWithTheGift() {
    EXPECT_EQ(gold(), gift);
    EXPECT_TRUE(shown("HomeCanvas"));
    // The tap throws when something still lies over the button.
    EXPECT_NO_THROW(tap("homeButton"));
  }
};

TEST_F(Opening, LeadsFromTheComicThroughBothMeetingsAndComesOnce) {
  startAgain();
  advance(3);
  EXPECT_FALSE(sounds().sounding("BGM_Home"));
  for (int page = 0; page < 12 && shown("comicReadOn"); ++page) {
    tap("comicReadOn");
    advance(0.6);
  }
  EXPECT_FALSE(shown("comicReadOn")) << "taps alone lead to the end of the strip";
  press("comicGameStart");
  EXPECT_TRUE(sounds().sounding("BGM_Home"));
  EXPECT_TRUE(says("おーい"));

  tap("NextLine");
  advance(0.1);
  press("NextLine");
  EXPECT_TRUE(says("聞こえてる？")) << "a double tap turns one line";
  // The double tap has turned one line already: 11 more end the beginning and 2 go into the home
  // dialogue. The next line pays, which leaves homeLines - 3.
  readLines(beginningLines - 1 + 2);
  EXPECT_EQ(gold(), 0);
  readLines(1);
  EXPECT_EQ(text("totalGoldText"), "100000");
  readLines(homeLines - 3);
  expectHomeWithTheGift();

  startAgain();
  expectHomeWithTheGift();
}

TEST_F(Opening, PaysOnceWhereverItIsSkipped) {
  // Zero taps stop in the comic. The highest count, 22, leaves it and turns 21 lines, so the last
  // one is still open.
  for (size_t taps = 0; taps <= beginningLines + homeLines; ++taps) {
    SCOPED_TRACE(taps);
    newGame();
    goOn(taps);
    finishBy("skipDialogue");
    expectHomeWithTheGift();
    startAgain();
    expectHomeWithTheGift();
  }
}

TEST_F(Opening, TellsItsLessonAgainWhenTheGameEndsAfterTheGift) {
  newGame();
  // One tap for the comic, twelve for the beginning and five at home, where the third has already
  // paid.
  goOn(1 + beginningLines + 5);
  EXPECT_EQ(gold(), gift);
  close();
  startAgain();
  EXPECT_TRUE(says("まずは、はいこれ"));
  readLines(homeLines);
  expectHomeWithTheGift();
  startAgain();
  EXPECT_FALSE(shown("dialogue"));
}

TEST_F(Opening, PaysOnceWhereverTheGameEnds) {
  std::set<int64_t> goldAfterKills;
  for (size_t taps = 0; taps <= beginningLines + homeLines; ++taps) {
    SCOPED_TRACE(taps);
    const auto play = [&] {
      newGame();
      goOn(taps);
    };
    // Odd counts end through killAfter(), even ones through close(), so both ways of ending are
    // spread over the whole opening.
    const bool killed = taps % 2 == 1;
    if (killed) {
      killAfter(play);
    } else {
      play();
      close();
    }
    startAgain();
    if (killed) goldAfterKills.insert(gold());
    finishBy("NextLine");
    expectHomeWithTheGift();
  }
  // The gold is noted before the opening is finished. Both amounts must occur, which proves that
  // kills fell on either side of the payment, and nothing between them may.
  EXPECT_EQ(goldAfterKills, (std::set<int64_t>{0, gift}));
}

}  // namespace
}  // namespace mirewell
