// The way from the title into the game.
#include "game_test.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

using Title = GameTest;

TEST_F(Title, StartsOnlyAfterTheTermsAreAgreed) {
  start();
  tap("tapToStart");
  EXPECT_TRUE(shown("TermsConfirmWindow"));
  tap("NotAgree");
  tap("tapToStart");
  // Entering takes less than 2.5 seconds further down, so still being on the title after 3 shows
  // that declining did not start the game.
  advance(3);
  EXPECT_EQ(scene(), "TitleScene");

  tap("AgreeAllTerms");
  tap("tapToStart");
  advance(1.5);
  EXPECT_TRUE(shown("nowLoadingCanvas"));
  EXPECT_EQ(scene(), "TitleScene") << "the loading screen stays for a second";
  advance(1);
  EXPECT_EQ(scene(), "MainScene");
}

TEST_F(Title, RemembersTheAgreement) {
  startAndEnter();
  // Closing and starting again makes the agreement come from the save instead of from memory.
  close();
  start();
  tap("tapToStart");
  EXPECT_FALSE(shown("TermsConfirmWindow"));
}

TEST_F(Title, MusicPlaysUntilTheHomeScreenHasItsOwn) {
  start();
  advance(0.1);
  EXPECT_TRUE(sounds().sounding("BGM_Title"));
  startAndEnter();
  EXPECT_FALSE(sounds().sounding("BGM_Title"));
  EXPECT_TRUE(sounds().sounding("BGM_Home"));
}

// The pair holds the free bytes to report and whether the warning is due.
class FullDisk : public Title, public testing::WithParamInterface<std::pair<int64_t, bool>> {
  void beforeTitle() override { phone().freeBytesForTests = GetParam().first; }
};
TEST_P(FullDisk, IsWarnedOf) {
  start();
  advance(0.1);
  EXPECT_EQ(shown("storageCheckerScreen"), GetParam().second);
  EXPECT_EQ(logged("4999MB"), GetParam().second ? 1u : 0u);
}
// The two values lie on either side of the limit: 5,242,880,000 bytes are exactly 5000 MB of
// 1,048,576 bytes and pass, while one byte less is logged as 4999MB and warned of.
INSTANTIATE_TEST_SUITE_P(Title, FullDisk,
                         testing::Values(std::pair{5'242'880'000, false}, std::pair{5'242'879'999, true}));

}  // namespace
}  // namespace mirewell
