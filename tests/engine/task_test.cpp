// Work that waits: when it goes on, who comes first, and what happens when it fails or is given up.
#include "engine/task.h"

#include <stdexcept>

#include "engine/clock.h"
#include "game_test.h"

namespace mirewell {
namespace {

// Steps a clock and a scheduler by hand, and checks at which step waiting work goes on. A task
// runs at once up to its first wait, and steps() or finishPool() carries it further. What it did
// is read from flags, counters and the shared story, where the order of the letters tells who came
// first. The lambdas that are coroutines capture nothing and take references as parameters, since
// the lambda itself may be gone while its work still waits.
class TaskTest : public GameTest {
 protected:
  void steps(int count) {
    for (; count > 0; --count) {
      // The clock goes first, so the tasks compare their waits with the new time.
      clock.step();
      tasks.step();
    }
  }
  // The step at which work launched now is done.
  int stepsUntilDone(Task<> work) {
    bool done = false;
    launch([](Task<> waited, bool& flag) -> Task<> {
      co_await waited;
      flag = true;
    }(std::move(work), done));
    int count = 0;
    // The limit turns a wait that never ends into a wrong number instead of a test that hangs.
    for (; !done && count < 1000; ++count) steps(1);
    return count;
  }

  // Stands before the tasks, which are built on it and so must be destroyed first.
  Clock clock{0};
  Tasks tasks{clock};
  std::string story;
};

Task<> wait(double time, bool real) {
  if (real) {
    co_await realSeconds(time);
  } else {
    co_await seconds(time);
  }
}

TEST_F(TaskTest, AWaitEndsAtTheFirstStepAtOrAfterItsTime) {
  struct Case {
    double time;
    bool real;
    float timeScale;
    int steps;
  };
  // A step is 1/60 s, so 0.9 s are 54 steps, or 18 at triple speed. Real time ignores the scale,
  // even 0. A wait of 0.02 s is 1.2 steps and ends at the second, and one of no length still takes
  // a step.
  for (const auto& [time, real, timeScale, expected] :
       {Case{0.9, false, 1, 54}, Case{0.9, false, 3, 18}, Case{0.9, true, 3, 54}, Case{1, true, 0, 60},
        Case{0.02, false, 1, 2}, Case{0, false, 0, 1}}) {
    clock.setTimeScale(timeScale);
    EXPECT_EQ(stepsUntilDone(wait(time, real)), expected) << time << " at time scale " << timeScale;
  }
}

TEST_F(TaskTest, GameTimeStandsStillWhileAWindowHoldsIt) {
  auto hold = clock.pause();
  bool done = false;
  launch([](bool& flag) -> Task<> {
    co_await seconds(0.1);
    flag = true;
  }(done));
  steps(100);
  EXPECT_FALSE(done);
  hold.reset();
  steps(6);
  EXPECT_TRUE(done);
}

Task<> count(double interval, int& times) {
  while (true) {
    co_await realSeconds(interval);
    ++times;
  }
}

TEST_F(TaskTest, OvershootIsNotCarriedOver) {
  int times = 0;
  launch(count(0.02, times));  // 1.2 steps, so each takes two
  steps(60);
  // Carrying the overshoot over would give 50, one for every 1.2 steps.
  EXPECT_EQ(times, 30);
}

TEST_F(TaskTest, TimeInTheBackgroundEndsAPendingWaitOnce) {
  int times = 0;
  bool gameTimePassed = false;
  launch(count(1, times));
  launch([](bool& flag) -> Task<> {
    co_await seconds(1);
    flag = true;
  }(gameTimePassed));
  steps(10);
  // The wait that is cut short is followed by a full new one: 59 steps are too few, the 60th ends
  // it. Waits in game time are left alone.
  tasks.endRealWaits();
  EXPECT_EQ(times, 1);
  EXPECT_FALSE(gameTimePassed);
  steps(59);
  EXPECT_EQ(times, 1);
  steps(1);
  EXPECT_EQ(times, 2);
}

// Also when the work was resumed by something else earlier in the same step.
TEST_F(TaskTest, TheNextStepIsNeverTheSameOne) {
  int seen = 0, at = 0;
  launch([](int& step, int& result) -> Task<> {
    co_await onPool([] {});
    const int before = step;
    co_await nextStep();
    result = step - before;
  }(seen, at));
  for (seen = 1; seen < 5; ++seen) steps(1);
  EXPECT_EQ(at, 1);
}

// --- failures --------------------------------------------------------------------------------------------------------

Task<> fail(bool late) {
  if (late) co_await nextStep();
  throw std::runtime_error("the well is dry");
}

TEST_F(TaskTest, AFailureIsLoggedOnce) {
  launch(fail(false));
  EXPECT_EQ(logged("エラー詳細：std::runtime_error: the well is dry"), 1u);
  launch(fail(true));
  EXPECT_EQ(logged("the well is dry"), 1u);
  steps(3);
  EXPECT_EQ(logged("the well is dry"), 2u);
}

TEST_F(TaskTest, AFailureGoesToWhoeverWaits) {
  launch([](std::string& heard) -> Task<> {
    try {
      co_await fail(true);
    } catch (const std::exception& error) {
      heard += error.what();
    }
    try {
      co_await onPool([]() -> int { throw std::runtime_error(", the rope too short"); });
    } catch (const std::exception& error) {
      heard += error.what();
    }
  }(story));
  steps(5);
  EXPECT_EQ(story, "the well is dry, the rope too short");
  EXPECT_EQ(logged("the"), 0u);
}

// --- locks -----------------------------------------------------------------------------------------------------------

Task<> use(AsyncLock& lock, std::string name, double time, std::string& story) {
  // Held until the coroutine ends, whether by finishing, by throwing or by being given up, and
  // then the next one gets its turn.
  const auto turn = co_await lock.take();
  story += name + "(";
  co_await realSeconds(time);
  story += ")";
  if (name == "b") throw std::runtime_error("b breaks it");
}

TEST_F(TaskTest, ALockIsHeldByOneAndTakenInTurn) {
  AsyncLock lock;
  for (const char* name : {"a", "b", "c"}) launch(use(lock, name, 0.1, story));
  // Already queued behind c, but owned here. Dropping it must take it out of the queue without
  // stopping e.
  auto givenUp = use(lock, "d", 0.1, story);
  launch(use(lock, "e", 0.1, story));
  EXPECT_EQ(story, "a(");
  { const auto ended = std::move(givenUp); }
  steps(60);
  EXPECT_EQ(story, "a()b()c()e()");
  EXPECT_FALSE(lock.taken());
}

TEST_F(TaskTest, AHolderThatIsGivenUpPassesTheLockOn) {
  AsyncLock lock;
  auto holder = use(lock, "a", 100, story);
  launch(use(lock, "c", 0.1, story));
  { const auto ended = std::move(holder); }
  steps(30);
  EXPECT_EQ(story, "a(c()");
}

// --- the pool --------------------------------------------------------------------------------------------------------

TEST_F(TaskTest, FinishingThePoolAlsoFinishesWhatWaitedForItsLock) {
  AsyncLock lock;
  for (int i = 0; i < 3; ++i) {
    launch([](AsyncLock& turns, std::string& written) -> Task<> {
      const auto turn = co_await turns.take();
      written += co_await onPool([] { return std::string("x"); });
    }(lock, story));
  }
  EXPECT_EQ(story, "");
  // Each piece of work gets to the pool only when the one before has let go of the lock, so
  // finishing must go on until nothing new arrives.
  tasks.finishPool();
  EXPECT_EQ(story, "xxx");
}

TEST_F(TaskTest, WorkGivenUpDuringItsFileWorkIsNotResumed) {
  // Both live outside the block, as the pool may still write after the task is gone.
  bool wrote = false, resumed = false;
  {
    const auto save = [](bool& inPool, bool& after) -> Task<> {
      co_await onPool([&inPool] { inPool = true; });
      after = true;
    }(wrote, resumed);
  }
  tasks.finishPool();
  steps(1);
  EXPECT_TRUE(wrote);
  EXPECT_FALSE(resumed);
}

TEST_F(TaskTest, OtherThreadsHandWorkToTheMainOne) {
  const auto here = std::this_thread::get_id();
  std::thread::id ranOn;
  tasks.toPool([&] { tasks.onMain([&] { ranOn = std::this_thread::get_id(); }); }, [] {});
  steps(2);
  EXPECT_EQ(ranOn, here);
}

TEST_F(TaskTest, LaunchedWorkEndsWithTheWorld) {
  auto held = std::make_shared<int>();
  launch([](std::shared_ptr<int>) -> Task<> { co_await seconds(100); }(held));
  // The second owner is the parameter inside the waiting coroutine, so the count shows whether
  // that still exists.
  EXPECT_EQ(held.use_count(), 2);
  tasks.stop();
  EXPECT_EQ(held.use_count(), 1);
  launch([](std::shared_ptr<int>) -> Task<> { co_await seconds(100); }(held));
  EXPECT_EQ(held.use_count(), 1);
}

}  // namespace
}  // namespace mirewell
