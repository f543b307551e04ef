// A lane battle as the player meets it.
#include "backend/connection_screens.h"
#include "expedition/battle/lane_battle_screen.h"
#include "expedition/battle/lane_test.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

// Windows and the home canvas are put away before a battle begins, so that they do not cover the
// battle or take its taps. The battle then runs without a journey around it.
class LaneScreen : public GameTest {
 protected:
  LaneScreen() {
    startAndEnter();
    while (Object* window = world().findTagged("window")) window->hide();
    world().find("HomeCanvas")->hide();
  }
  static LaneSetup easy(LaneKind kind = LaneKind::Enemy) { return usualLaneSetup(difficulties().front(), kind); }
  void fight(const LaneSetup& setup) {
    // Some tests fight twice. A decision left over from the first battle would make playToTheEnd
    // return before the second had begun.
    decided = outcome = std::nullopt;
    launch(wait(setup));
    advance(0.5);
  }
  // The setup is taken by value because the coroutine goes on after fight() has returned, when a
  // temporary such as easy() is already gone.
  Task<> wait(LaneSetup setup) {
    // The callback fills decided as soon as the result is known; outcome follows when the screen
    // has finished with the battle. Tests use the gap between the two.
    outcome = co_await screen().fight(setup, [this](const LaneOutcome& known) { decided = known; });
  }
  // Moves at the same moments of game time, whatever the speed.
  void playToTheEnd() {
    // The loop has no limit of its own: it ends when the callback from wait() has set decided, so
    // the battle must be running and able to end.
    while (!decided) {
      if (field().now % ticksPerSecond == 0) playAMove(*screen().battle());
      world().step();
    }
  }
  void speedUp(int times) {
    for (int i = 0; i < times; ++i) screen().Button_SpeedUP();
  }
  LaneBattleScreen& screen() { return *world().find("td_Parent")->get<LaneBattleScreen>(); }
  const LaneField& field() { return screen().battle()->field(); }

  std::optional<LaneOutcome> decided, outcome;
};

TEST_F(LaneScreen, CardsAreSummonedIntoTheChosenLaneAndRanksBought) {
  LaneSetup setup = easy();
  setup.party = {laneValuesAt(laneCharacter("Biscuit"), 1)};
  fight(setup);
  tap("handChara");
  // Half a second in, a tap on the hand puts nobody on the field. The taps further down come
  // twenty seconds later.
  EXPECT_TRUE(field().figures.empty());
  EXPECT_EQ(text("laneWaveCount"), "0 / 31");
  advance(20);
  // The lane is chosen before the summons, and the figure has to stand in the lane chosen by then.
  tap("Button_UPCharaGenePos");
  tap("Button_UPCharaGenePos");
  tap("handChara#2");
  tap("handChara");
  ASSERT_EQ(field().figures.size(), 1u);
  EXPECT_EQ(field().figures.front().body.lane, Lane::Upper);
  tap("Run_CostRankUp");
  advance(0.1);
  EXPECT_EQ(text("TD_MaxCost_TMP") + " " + text("consumeCostForRankUP_TMP"), "45 25");
}

TEST_F(LaneScreen, WindowsHoldTheTimeAndARetreatLeavesAtOnce) {
  fight(easy());
  EXPECT_FALSE(shown("button_SpeedDown"));
  // Three taps reach the highest speed, where the button for more goes away, just as the one for
  // less is absent at the start.
  for (int i = 0; i < 3; ++i) tap("button_SpeedUP");
  EXPECT_FALSE(shown("button_SpeedUP"));
  tap("Button_OpenPauseWindow");
  const Ticks paused = field().now;
  advance(1);
  EXPECT_EQ(field().now, paused);
  tap("restartButton");
  advance(1);
  // One second at the highest speed must carry the battle at least ten seconds of its own time on,
  // which also shows that the pause has kept the speed.
  EXPECT_GE(field().now, paused + ticks(10));

  world().key(World::Key::Back);
  advance(0.5);
  tap("Button_OpenConfirmImmediateRetreat");
  advance(0.5);
  tap("Button_ImmediateRetreat");
  advance(0.1);
  EXPECT_EQ(outcome.value().end, LaneEnd::Left);
  EXPECT_FALSE(shown("td_Parent"));
  // The clock belongs to the whole world, so a battle that is left must put its scale back, or
  // everything after it would run too fast.
  EXPECT_EQ(world().clock.timeScale(), 1);

  // A second battle on the same screen must not inherit the open settings or the speed of the
  // first.
  fight(easy());
  EXPECT_FALSE(shown("setting_Parent"));
  EXPECT_EQ(text("laneSpeed"), "×1");
}

TEST_F(LaneScreen, ItWaitsUnderWhateverTakesThePlayersTaps) {
  // Lets a second pass and tells whether the battle's own clock has moved in it.
  const auto goesOn = [this] {
    const Ticks before = field().now;
    advance(1);
    return field().now > before;
  };
  fight(easy());
  askToTryAgain(Trouble::Offline);
  EXPECT_FALSE(goesOn());
  tap("tryAgain");
  EXPECT_TRUE(goesOn());
  // The overlay is held in a named variable so that it still exists while the check below runs.
  const WaitOverlay waiting = waitOverlay();
  EXPECT_FALSE(goesOn());
}

TEST_F(LaneScreen, TheFirstBattleWaitsForItsManualWithTheWaveInSight) {
  saved<OthersData>().is_ReadTutorial_TDPart = false;
  fight(easy());
  // The battle is already there and its wave count can be read, but its time stands still until
  // the manual is done with.
  EXPECT_FALSE(screen().battle()->running());
  EXPECT_EQ(text("laneWaveCount"), "0 / 31");
}

TEST_F(LaneScreen, ABattleComesOutTheSameAtEverySpeed) {
  std::vector<LaneOutcome> outcomes;
  // Both rounds use the default seed 1 and the same party, so the number of taps on the speed
  // button is the one difference between them.
  for (const int faster : {0, 3}) {
    fight(easy());
    speedUp(faster);
    playToTheEnd();
    advance(1);
    EXPECT_EQ(text("laneEndingTitle"), "勝利！");
    advance(2);
    outcomes.push_back(outcome.value());
  }
  EXPECT_EQ(outcomes[0], outcomes[1]);
}

TEST_F(LaneScreen, TheBossHasItsMusicAndItsFallIsKnownBeforeTheShow) {
  LaneSetup setup = easy(LaneKind::Boss);
  // The party comes from the last difficulty while the land stays the first, which makes the
  // victory over the boss certain enough to test.
  setup.party = usualLaneSetup(difficulties().back()).party;
  fight(setup);
  EXPECT_TRUE(sounds().sounding("BGM_TD_Boss"));
  speedUp(3);
  playToTheEnd();
  EXPECT_EQ(decided->end, LaneEnd::BossFallen);
  advance(5);
  // Five seconds after the decision the coroutine still waits: after a boss it takes a tap on
  // victoryAfter to hand the outcome over.
  EXPECT_FALSE(outcome);
  tap("victoryAfter");
  advance(0.1);
  EXPECT_EQ(outcome, decided);
}

TEST_F(LaneScreen, AFallenCarEndsIt) {
  LaneSetup setup = easy();
  // With one point left the first harm done to the car ends the battle, and no move is played to
  // prevent it.
  setup.carHp = 1;
  fight(setup);
  speedUp(3);
  while (!decided) world().step();
  advance(1);
  EXPECT_EQ(text("laneEndingTitle"), "敗北…");
  advance(2);
  EXPECT_EQ(outcome.value().end, LaneEnd::CarFallen);
}

TEST_F(LaneScreen, LanesAreDraggedAloneOrTogetherAndChosenByATap) {
  for (const bool together : {false, true}) {
    saved<MenuData>().is_AllRowScroll_FlagForMenuData = together;
    fight(easy());
    const BattlefieldView& view = *world().findComponent<BattlefieldView>();
    const float centre = view.leftEdge(Lane::Centre);
    world().press({900, 300});
    world().moveTo({600, 300});
    world().release({600, 300});
    // The finger goes 300 to the left in another lane. Together, the centre lane's edge moves by
    // 2, so 150 on the screen make one unit of the field; alone, it stays.
    EXPECT_NEAR(view.leftEdge(Lane::Centre) - centre, together ? 2 : 0, 0.01);
    // A drag must not count as a choice. The press and release on one spot below do.
    EXPECT_EQ(view.chosen(), Lane::Centre);
    world().press({500, 1200});
    world().release({500, 1200});
    EXPECT_EQ(view.chosen(), Lane::Lower);
    screen().Button_ImmediateRetreat();
    advance(0.1);
  }
}

}  // namespace
}  // namespace mirewell
