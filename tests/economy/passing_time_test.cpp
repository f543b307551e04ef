// Every second is paid out once, however the player comes and goes.
#include "economy/passing_time.h"

#include "backend/backend_store.h"
#include "backend/settings.h"
#include "economy/paid_seconds.h"
#include "engine/random.h"
#include "game_test.h"

namespace mirewell {
namespace {

// A player with a device whose clock may be wrong, and a back end whose clock is right.
struct Absences {
  Random random;
  StaminaNewData account;
  // The test sets deviceIsAheadBy to zero or less, so this device is either right or slow.
  Moment time = 1768478400LL * msPerSecond, deviceIsAheadBy = 0;
  int64_t paid = 0;

  explicit Absences(uint64_t seed) : random(seed) {}
  Moment device() const { return time + deviceIsAheadBy; }

  // The answer takes up to two seconds to come. The time since the last login has to be taken
  // before lastGS2LoginTime is overwritten, because the old value is where that time begins.
  void logIn() {
    time += random.between(0, 2000);
    paid += takeTimeSinceLogin(account, time, device());
    account.lastGS2LoginTime = time;
  }
  void play(int seconds) {
    for (; seconds > 0; --seconds, ++paid) {
      time += msPerSecond;
      countSecond(account);
    }
  }
  void leaveFor(Moment length) {
    time += length;
    // No value means that the device's clock is not enough to settle this absence, and the login
    // then pays for it.
    if (const auto seconds = takeAbsence(account, device())) {
      paid += *seconds;
    } else {
      logIn();
    }
  }
  void restart() {  // the record goes through its file, and the player may have flown home
    StaminaNewData data{account}, read;
    const std::string file = toJson(data);
    // The zone may change between writing and reading. A time kept as local text would then be
    // wrong by 14 hours in winter, from nine ahead of UTC to five behind.
    setenv("TZ", random.between(0, 1) ? "JST-9" : "EST5EDT", 1);
    tzset();
    fromJson(file, read);
    account = read;
    time += random.between(0, 20'000'000);
    // Nothing is paid here for the time the game was closed; the login that follows does that by
    // the back end's clock.
    countFrom(account, device());
    logIn();
  }
};

TEST(PaidOutTime, IsExactlyTheTimeThatPassed) {
  const char* const zone = std::getenv("TZ");
  // Copied into a string because a later setenv may invalidate the pointer that getenv returned.
  const std::string home = zone ? zone : "UTC";
  for (uint64_t seed = 1; seed <= 300; ++seed) {
    Absences player(seed);
    player.logIn();
    const Moment begin = player.time;
    for (int i = 0; i < 60; ++i) {
      switch (player.random.between(0, 6)) {
        case 0:
          player.play(player.random.between(0, 300));
          break;
        case 1:
          player.leaveFor(player.random.between(0, 9000));
          break;
        case 2:
          player.leaveFor(player.random.between(0, 5'000'000));
          break;
        case 3:
          player.logIn();
          break;  // a renewal
        case 4:
          player.restart();
          break;
        case 5:
          player.deviceIsAheadBy = -player.random.between(0, 100'000'000);
          break;
      }
    }
    // A last long absence and a login settle whatever is still open, so the sum can be compared
    // exactly.
    player.time += 200'000'000;
    player.logIn();
    // Both ends are cut to whole seconds before subtracting. From 1,900 ms to 3,100 ms counts as 3
    // - 1 = 2, although only 1,200 ms went by; the fractions must be carried along for this to
    // hold over many logins.
    ASSERT_EQ(player.paid, player.time / msPerSecond - begin / msPerSecond) << "seed " << seed;
  }
  setenv("TZ", home.c_str(), 1);
  tzset();
}

// With no earlier login there is nothing to measure from: the second counted before it is not
// paid, and the session count ends at zero.
TEST(PaidOutTime, BeginsWithTheFirstLogin) {
  StaminaNewData account;
  countSecond(account);
  EXPECT_EQ(takeTimeSinceLogin(account, 1768478400LL * msPerSecond, 0), 0);
  EXPECT_EQ(account.ga2SessionCount, 0);
}

// --- in the running game ---------------------------------------------------------------------------------------------

int64_t bankSeconds = 0, satietySeconds = 0;
int absences = 0;
bool producing = false;  // only in the tests below, since every game hears the listeners
// The bool is there so that the listener is registered while statics are initialized, before a
// test runs. A turn of 3,600 seconds produces 3,600 gold and 60 herbs; a turn under a minute
// produces no herb.
const bool bankListens = whenTimePasses(TimeTurn::Bank, [](PassedTime time) {
  bankSeconds += time.seconds;
  absences += time.away;
  if (!producing) return Produce{};
  return Produce{.gold = time.seconds, .materials = {{"ユグレスタ草", time.seconds / 60}}};
});
// Counted apart from the bank because the two turns have different limits for a long absence.
const bool satietyListens = whenTimePasses(TimeTurn::FoodProduction, [](PassedTime time) {
  satietySeconds += time.seconds;
  return Produce{};
});

class PassingTimeTest : public GameTest {
 protected:
  PassingTimeTest() {
    // The counters are globals and would otherwise carry over from the test before.
    bankSeconds = satietySeconds = absences = 0;
    producing = true;
  }
  ~PassingTimeTest() override { producing = false; }
  void leaveFor(double seconds) {
    world().toBackground();
    world().toFront(seconds);
  }
};

TEST_F(PassingTimeTest, PaysEverySecondInFrontAndAway) {
  startAndEnter();
  advance(1);  // the login
  // The login may already have paid something, so counting starts afresh after it.
  bankSeconds = absences = 0;
  advance(10);
  EXPECT_EQ(bankSeconds, 10);
  EXPECT_EQ(absences, 0);
  leaveFor(3500);
  // 10 + 3,500, paid on the return itself without waiting for a login.
  EXPECT_EQ(bankSeconds, 3510);
  // Ten halves must make five whole seconds; dropping the fraction at each return would pay
  // nothing.
  for (int i = 0; i < 10; ++i) leaveFor(0.5);
  EXPECT_EQ(bankSeconds, 3515);
}

TEST_F(PassingTimeTest, LongAbsenceIsPaidAtTheNextLogin) {
  startAndEnter();
  advance(2);
  bankSeconds = satietySeconds = 0;
  leaveFor(200'000);
  EXPECT_EQ(bankSeconds, 0) << "the device's clock alone does not count";
  advance(2);
  // The bank pays for at most 24 hours of the 200,000 seconds and food production for at most 25.
  // The tolerance covers the seconds played around the login.
  EXPECT_NEAR(bankSeconds, 86'400, 3);
  EXPECT_NEAR(satietySeconds, 90'000, 3);

  leaveFor(0.1);
  leaveFor(60);
  advance(0.1);
  tap("button_OpenTimeLeftAcquisitionResult");
  // The unread result grows by the next absence: 86,400 + 60 gold, and 1,440 + 1 herbs.
  EXPECT_EQ(text("bankGoldValueTimeLeftResultScreen_TMP"), "86460") << "nothing is lost unread";
  EXPECT_EQ(text("timeLeftResultData_List"), "ユグレスタ草 1441");
  // The result has been opened now, so a short absence must not bring it back.
  leaveFor(0.1);
  advance(0.1);
  EXPECT_FALSE(shown("timeLeftAcquisitionResultScreen"));
  EXPECT_FALSE(shown("button_OpenTimeLeftAcquisitionResult"));
}

TEST_F(PassingTimeTest, AComputerThatSleptReturnsFromTheBackground) {
  startAndEnter();
  advance(2);
  leaveFor(300);
  advance(0.1);
  // Opening the result marks it as read, so the amounts below begin from nothing.
  tap("button_OpenTimeLeftAcquisitionResult");
  for (const int seconds : {600, 8 * 3600}) {  // by the device's clock, and by a login
    bankSeconds = 0;
    // The clock jumps without the game being told that it went to the background; it has to notice
    // the gap by itself.
    world().clock.away(seconds);
    advance(2);
    EXPECT_NEAR(bankSeconds, seconds + 2, 2);
    tap("button_OpenTimeLeftAcquisitionResult");
    EXPECT_NEAR(std::stoi(text("bankGoldValueTimeLeftResultScreen_TMP")), seconds, 2) << "this absence alone";
  }
  world().clock.away(3);
  advance(1);
  EXPECT_TRUE(shown("timeLeftAcquisitionResultScreen")) << "a machine that stumbles has not slept";
}

// Renewals, restarts and a device whose clock is set back, with the back end's clock to tell the truth.
class LongJourney : public PassingTimeTest {
 protected:
  static StaminaNewData& account() { return saved<StaminaNewData>(); }
  // restartAfter sets device_ first, and the next start then begins at that time.
  Moment startTime() const override { return device_; }

  void setBack(Moment by) {
    behind_ += by;
    // The store gets the sum of all steps while the world's clock moves by this step alone. After
    // steps of 1,000 and 500 the device is 1,500 behind and the back end 1,500 ahead of it, so
    // true time has not moved.
    BackendStore(backendFolder(saveFolder())).setClockAhead(behind_);
    world().clock.set(world().clock.now() - by);
  }
  void restartAfter(int seconds) {
    // Read before close(), while the clock of the running world is still there.
    device_ = world().clock.now() + seconds * msPerSecond;
    close();
    startAndEnter();
    advance(1);
  }

 private:
  // The base version is named outright because the override would return device_ itself, which has
  // no value yet.
  Moment device_ = PassingTimeTest::startTime(), behind_ = 0;
};

TEST_F(LongJourney, IsPaidToTheSecond) {
  startAndEnter();
  advance(1);
  const Moment begin = *account().lastGS2LoginTime;
  // Seconds already counted since the login at begin belong to the sum, since the listener's
  // counter does not start at begin.
  bankSeconds = account().ga2SessionCount;
  Random random(3);
  for (int i = 0; i < 40; ++i) {
    switch (random.between(0, 4)) {
      case 0:
        advance(random.between(0, 60));
        break;
      case 1:
        leaveFor(random.share() * 20);
        break;
      case 2:
        leaveFor(random.between(1000, 9000));
        break;
      case 3:
        setBack(random.between(0, 5'000'000));
        break;
      case 4:
        restartAfter(random.between(0, 50'000));
        break;
    }
  }
  // 80,000 seconds stay below the bank's limit of a day, so nothing is cut off. The restart also
  // ends in a login, which gives the comparison its end point.
  restartAfter(80'000);
  const int64_t passed = *account().lastGS2LoginTime / msPerSecond - begin / msPerSecond;
  // The back end's time covers login to login; the session count adds what was played after the
  // last one.
  EXPECT_EQ(bankSeconds, passed + account().ga2SessionCount);
}

}  // namespace
}  // namespace mirewell
