/*
 * Checks the two times that a run reports to the log: from the tap on the title to the main scene,
 * and from the start of the server connection to its end. Each needs its starting mark first, and
 * a repeated end adds no second line.
 */
#include "core/loading_time.h"

#include "game_test.h"

namespace mirewell {
namespace {

using LoadingTime = GameTest;

TEST_F(LoadingTime, FromTheTitleToTheMainSceneIsReportedOnce) {
  startAndEnter();
  // 0.9 s for the tap's animation, 1 s of loading screen, and the step that draws the scene first.
  EXPECT_EQ(logged("[ACTION][Loading] TitleToHome ms=1933 loadMs=1917 initMs=17 api=none mem="), 1u);
  world().openScene("MainScene");
  advance(0.1);
  EXPECT_EQ(logged("[ACTION][Loading]"), 1u);
}

TEST_F(LoadingTime, AMainSceneWithoutATapIsNotReported) {
  start();
  world().openScene("MainScene");
  advance(0.1);
  EXPECT_EQ(logged("[ACTION][Loading]"), 0u);
}

TEST_F(LoadingTime, TheFirstLoginAfterTheStartIsReportedOnce) {
  start();
  // Nothing has marked the start of a connection yet, so this leaves no line. The second of the
  // two calls after the wait leaves none either.
  LoadingTimeReporter::ReportServerConnectComplete();
  LoadingTimeReporter::MarkServerConnectStart();
  advance(0.5);
  LoadingTimeReporter::ReportServerConnectComplete();
  LoadingTimeReporter::ReportServerConnectComplete();
  EXPECT_EQ(logged("[ACTION][Connection] GS2Init connectMs=500 api="), 1u);
  EXPECT_EQ(logged("[ACTION][Connection]"), 1u);
  EXPECT_EQ(logged(" batt=-1.00 battStat=Unknown v=1.0.0 dev="), 1u);
  EXPECT_EQ(logged(" os=Linux_"), 1u) << "a blank would end the word";
}

}  // namespace
}  // namespace mirewell
