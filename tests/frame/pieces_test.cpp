// What every screen is built from: windows, questions, notices, the show, and the small blocks.
#include <fstream>

#include "economy/cost_curve.h"
#include "economy/notice.h"
#include "frame/question.h"
#include "frame/reveal.h"
#include "game_test.h"
#include "start/folders.h"

namespace mirewell {
namespace {

// Tries the building blocks of the screens on top of the entered main scene, pressing them as a
// player would. Tests use windows the scene already has, or write a small scene of their own with
// build and then find its parts by id. Questions and shows of prizes are tasks: a test holds the
// task, taps, lets time advance and then asks whether it is done or what was answered.
class Pieces : public GameTest {
 protected:
  void SetUp() override { startAndEnter(); }
  void back() { world().key(World::Key::Back); }

  // Puts this on top of the main scene.
  Object& build(const std::string& content) {
    std::filesystem::create_directory(saveFolder() + "/scenes");
    // Lets the small scene use the game's blocks, such as chooser and pager, which are looked up
    // beside it. A link that exists already would throw, so build is called once in a test.
    std::filesystem::create_directory_symlink(gameFolder() + "/scenes/blocks", saveFolder() + "/scenes/blocks");
    std::ofstream(saveFolder() + "/scenes/Test.xml") << "<panel id='test'>" + content + "</panel>";
    std::vector<std::string> faults;
    buildScene(readScene(saveFolder(), "Test"), *world().find("overlays"), faults);
    EXPECT_EQ(faults, std::vector<std::string>());
    return *world().find("test");
  }
};

TEST_F(Pieces, AWindowCoversEverythingAndGoesWithTheBackButton) {
  tap("Open_MailBox_Screen");
  EXPECT_THROW(tap("partyButton"), NotPossible);
  showNotice("ひとつめ");
  // The second notice waits behind the first, and each press of the back button closes one. The
  // mailbox underneath stays open until its own turn.
  showNotice("ふたつめ");
  for (const char* expected : {"ひとつめ", "ふたつめ"}) {
    EXPECT_EQ(text("noticeText"), expected);
    back();
  }
  EXPECT_TRUE(shown("mailBox_Parent"));
  back();
  EXPECT_FALSE(shown("mailBox_Parent") || world().quitting());
}

TEST_F(Pieces, TheBackButtonLeavesTheGameAliveAndOnlyWithoutAWindow) {
  int left = 0;
  world().onLeave = [&] { ++left; };
  tap("Open_MailBox_Screen");
  back();
  // The first press closed the mailbox; only this one, with no window left, reaches onLeave.
  back();
  EXPECT_EQ(left, 1);
  EXPECT_FALSE(world().quitting());
}

TEST_F(Pieces, DecorationNeverTakesAButtonsTaps) {
  build("<button id='marked' at='0.3 0.4 0.4 0.1' opens='noticeWindow'><panel fill='card'/></button>");
  tap("marked");
  EXPECT_TRUE(shown("noticeWindow"));
}

TEST_F(Pieces, AQuestionComesBackAfterBuyingWhatWasMissing) {
  int64_t wood = 1;
  const Question question{.title = "橋をかける",
                          .needs =
                              [&] {
                                // A function and not a fixed list, as the needs are asked for
                                // again after buying: wood is captured by reference and goes from
                                // 1 to 3.
                                return std::vector<Need>{{"木", "icon_item", 3, wood}};
                              },
                          .buyMissing = [&]() -> Task<> {
                            if (co_await ask({.title = "木を買う"})) wood = 3;
                          }};
  Task<bool> answer = ask(question);
  EXPECT_THROW(tap("questionYes"), NotPossible);
  tap("questionBuyMissing");
  // Answers the inner question about buying. The outer one then returns with 3 of 3 and still
  // wants its own yes.
  tap("questionYes");
  advance(0.1);
  EXPECT_EQ(text("questionWindow"), "橋をかける 木 3 所持 3 やめる はい");
  tap("questionYes");
  advance(0.1);
  EXPECT_TRUE(answer.take());

  answer = ask(question);
  world().find("HomeCanvas")->act("Shop_Canvas_Open");
  advance(0.1);
  EXPECT_FALSE(answer.take()) << "leaving the screen is a no";
}

TEST_F(Pieces, PrizesAreShownOneByOneOrSkipped) {
  const Task<> show = reveal({{"icon_gold", "金"}, {"icon_stone", "石"}, {"icon_exp", "本"}});
  doubleTap("NextPrize");  // ends the light, and not what comes out of it
  for (const char* name : {"金", "石"}) {
    // Gives the next prize time to come out before its name is read.
    advance(1);
    EXPECT_EQ(text("prizeName"), name);
    tap("NextPrize");
  }
  // The third prize is still to come, so the show ends here by being skipped.
  tap("skipPrizes");
  advance(0.1);
  EXPECT_TRUE(show.done());
}

TEST_F(Pieces, AChooserReachesEveryNumberOfALargeRange) {
  auto& chooser = part<NumberChooser>(build("<chooser id='count' at='0.1 0.4 0.8 0.1'/>"), "count");
  chooser.setRange(1, 5'000'000'001);
  // Pulled far beyond its end, the slider stops at the maximum of 5,000,000,001. One less must be
  // exact, which neither a 32-bit integer nor a float could hold.
  Player(world()).slide("chooserSlider", 10'000);
  EXPECT_THROW(tap("OneMore"), NotPossible);
  tap("OneLess");
  EXPECT_EQ(chooser.value(), 5'000'000'000);
}

TEST_F(Pieces, AChooserGoesSlowlyAtFirstAndFarInTheEnd) {
  auto& chooser = part<NumberChooser>(build("<chooser id='count' at='0.1 0.4 0.8 0.1'/>"), "count");
  chooser.setRange(1, 1'000'000'000);
  // The value carries over from one hold to the next, so the figures below add up.
  const auto afterHolding = [&](const char* button, double seconds) {
    Player(world()).hold(button, seconds);
    return chooser.value();
  };
  // A short hold counts as one tap, 1 to 2. A further second adds 7, and ten more pass a hundred
  // million.
  EXPECT_EQ(afterHolding("OneMore", 0.3), 2);
  EXPECT_EQ(afterHolding("OneMore", 1), 9);
  EXPECT_GT(afterHolding("OneMore", 10), 100'000'000);
  // Going down it gathers speed as well, and stops at the lower end of the range.
  EXPECT_EQ(afterHolding("OneLess", 12), 1);
  tap("OneMore");
  EXPECT_EQ(chooser.value(), 2) << "a tap is one again";

  chooser.setRange(1, 11);
  const Vec slider = Player(world()).place("chooserSlider");
  // Half turns of the wheel are saved up: four of them make two whole steps, from 2 to 4.
  for (int i = 0; i < 4; ++i) world().wheel(slider, 0.5f);
  EXPECT_EQ(chooser.value(), 4);
  world().wheel(slider, -1);
  EXPECT_EQ(chooser.value(), 3);
}

TEST_F(Pieces, APagerStopsAtItsEnds) {
  build("<pager id='help'><text>一</text><text>二</text></pager>");
  tap("NextPage");
  EXPECT_EQ(text("help"), "二 2 / 2");
  EXPECT_THROW(tap("NextPage"), NotPossible);
}

TEST_F(Pieces, ALabelOrOperationThatIsNotThereIsAFault) {
  // Neither call throws. An unknown label and an unknown operation are each noted as a fault and
  // written to the log.
  present(world().root(), {{"nowhere", 1}});
  world().root().act("Go_nowhere");
  EXPECT_EQ(world().faults().size(), 2u);
  EXPECT_EQ(logged("nowhere"), 2u);
}

TEST(Prices, RiseAlongTheirCurve) {
  EXPECT_EQ((CostCurve{20, 30, 1.475f}.at(2)), 151);
  EXPECT_EQ((CostCurve{10'000, 70'000, 1.01f, 10'000}.at(2)), 150'000);
}

}  // namespace
}  // namespace mirewell
