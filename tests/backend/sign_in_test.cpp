// Signing in: the first start, later ones, lost connections and sessions that end.
#include "backend/api_tracer.h"
#include "backend/version_check.h"
#include "backend_test.h"
#include "engine/files.h"

namespace mirewell {
namespace {

// Every login of this program.
std::vector<Login> logins;
// Each callback below adds its word and a space, so one comparison checks which turns ran, how
// often and in what order.
std::string turns;
// The callbacks are registered once, while the program's globals are set up, and stay for all the
// tests. Both containers stand above this line because globals of one file are built in order.
// DailyReset is registered before Stamina and Season, yet the first test wants "stamina season day
// ": the order of calls does not follow the order of registration.
const bool noted = onLogin(LoginTurn::Wallet, [](const Login& login) { logins.push_back(login); }) &&
                   onLogin(LoginTurn::DailyReset, [](const Login&) { turns += "day "; }) &&
                   onLogin(LoginTurn::Stamina, [](const Login&) { turns += "stamina "; }) &&
                   onLogin(LoginTurn::Season, [](const Login&) { turns += "season "; });

class SignIn : public BackendTest {
 protected:
  // The globals outlive a test, while the fixture is built anew for each one. Without clearing,
  // the counts below would include the logins of earlier tests.
  SignIn() {
    logins.clear();
    turns.clear();
  }
  // The read gets its session from asPlayer, so it can cause a login by itself. Several tests use
  // it for just that and then count the logins.
  Result<Wallet> readWallet() {
    return finish(asPlayer([](BackendService& service, GameSession session) {
      return service.readWallet("RainbowCrystal", std::move(session), 0);
    }));
  }
};

// A start after close() stands for a later start of the program. The logins are not cleared in
// between, so the second start brings their number to 2, while the back end must still know a
// single user.
TEST_F(SignIn, TheFirstStartMakesAnAccountThatLaterOnesUse) {
  startAndEnter();
  const std::string userId = shop().gs2AccountUserID;
  EXPECT_EQ(userId.size(), 36u);
  ASSERT_EQ(logins.size(), 1u);
  EXPECT_EQ(logins[0].reason, LoginReason::AppStart);
  EXPECT_EQ(logins[0].session.userId, userId);
  EXPECT_NEAR(static_cast<double>(logins[0].time()), static_cast<double>(world().clock.now()), 3000);
  EXPECT_EQ(turns, "stamina season day ");
  EXPECT_FALSE(shown("gs2ReturnWaitCanvas"));
  close();

  startAndEnter();
  EXPECT_EQ(shop().gs2AccountUserID, userId);
  EXPECT_EQ(logins.size(), 2u);
  EXPECT_EQ(store().userIds().size(), 1u);
}

// The first part shows that neither the start nor "tryAgain" gets past a lost connection. The
// second shows that the same button clears the error screen once the connection is back.
TEST_F(SignIn, WithoutAConnectionThePlayerTriesAgain) {
  store().setOffline(true);
  startAndEnter();
  EXPECT_TRUE(shown("noConnection"));
  EXPECT_FALSE(shown("gs2ReturnWaitCanvas"));
  EXPECT_EQ(readWallet().trouble(), Trouble::Offline);
  tap("tryAgain");
  advance(0.2);
  EXPECT_TRUE(shown("CommunicationErrorMessageCanvas"));

  store().setOffline(false);
  // This read comes before the tap, so it can be what brings about the first login. The reason
  // must be AppStart all the same.
  EXPECT_TRUE(readWallet());
  tap("tryAgain");
  advance(0.2);
  EXPECT_FALSE(shown("CommunicationErrorMessageCanvas"));
  ASSERT_FALSE(logins.empty());
  EXPECT_EQ(logins[0].reason, LoginReason::AppStart) << "the first login counts as the start, whoever asked for it";
}

TEST_F(SignIn, ClosingTheErrorScreenEndsTheGame) {
  store().setOffline(true);
  startAndEnter();
  tap("Close_CommunicationErrorMessageCanvas");
  // Quitting does not happen within the tap itself: only after a moment of game time is the screen
  // gone and the game ending.
  EXPECT_FALSE(world().quitting());
  advance(0.05);
  EXPECT_FALSE(shown("CommunicationErrorMessageCanvas"));
  EXPECT_TRUE(world().quitting());
}

// A refused password must not lead to a new account, which would cut the player off from the old
// one. So the saved password stays as it is and the back end still has one user.
TEST_F(SignIn, AnAccountThatIsRefusedIsKept) {
  startAndEnter();
  saved<ShopData>().gs2AccountPass = "changed";
  // The changed password has to be saved before close(), since the next start reads it from there.
  finish(save());
  close();
  startAndEnter();
  EXPECT_TRUE(shown("noSignIn"));
  EXPECT_EQ(shop().gs2AccountPass, "changed");
  EXPECT_EQ(store().userIds().size(), 1u);
  EXPECT_EQ(logged("OnLoginErrorのエラーメッセージはaccount.account.account.error.notAuthorized"), 1u);
  // The password is a word that can be searched for, which shows that the refusal is logged
  // without it.
  EXPECT_EQ(logged("changed"), 0u);
}

// About 3492 seconds after the login the session is still left alone; some 22 seconds later it has
// been replaced. The player asks for nothing in between, so the renewal comes from the passing of
// time.
TEST_F(SignIn, ASessionIsRenewedSilentlyBeforeItEnds) {
  startAndEnter();
  world().clock.away(3490);
  advance(2);
  EXPECT_EQ(logins.size(), 1u);
  world().clock.away(20);
  advance(2);
  ASSERT_EQ(logins.size(), 2u);
  EXPECT_EQ(logins[1].reason, LoginReason::Renewal);
  EXPECT_EQ(logins[1].session.userId, logins[0].session.userId);
}

TEST_F(SignIn, ANewDayInJapanBeginsWithALogin) {
  startAndEnter();  // at 21:00 there
  const int days = saved<OthersData>().totalLoginDays;
  // Two and a half hours lead to 23:30 in Japan. The session is too old by then, which explains
  // the second login; it is not yet the new day.
  world().clock.away(2 * 3600 + 1800);
  advance(2);
  ASSERT_EQ(logins.size(), 2u);
  // Now it is about 23:58, and the session is only some 1700 seconds old, so there is no reason
  // for a login.
  world().clock.away(1700);
  advance(2);
  EXPECT_EQ(logins.size(), 2u);
  // This passes midnight. The session is still young, so the third login can only come from the
  // new day. It is reported as a Renewal too, and it adds one to totalLoginDays.
  world().clock.away(120);
  advance(2);
  ASSERT_EQ(logins.size(), 3u);
  EXPECT_EQ(logins[2].reason, LoginReason::Renewal);
  EXPECT_EQ(saved<OthersData>().totalLoginDays, days + 1);
  // The new day must not ask for a login again and again.
  advance(5);
  EXPECT_EQ(logins.size(), 3u);
}

TEST_F(SignIn, ANewDayBeginsWithinAMinuteOfTheConnection) {
  startAndEnter();  // at 21:00 there
  const int days = saved<OthersData>().totalLoginDays;
  // Time passes in steps of half an hour with two seconds of play after each, so that the game can
  // renew its session on the way. Minutes that are no multiple of 30 are rounded up: 45 would take
  // two steps.
  const auto playOn = [&](int minutes) {
    for (; minutes > 0; minutes -= 30) {
      world().clock.away(30 * 60);
      advance(2);
    }
  };
  playOn(150);
  // The 150 minutes up to 23:30 bring renewals of their own, so the last check counts from here.
  const size_t before = logins.size();
  store().setOffline(true);
  // The connection is missing from 23:30 until after half past midnight. The day is counted by a
  // login, so it cannot begin before the connection returns.
  playOn(60);
  advance(180);
  EXPECT_EQ(saved<OthersData>().totalLoginDays, days);
  EXPECT_EQ(logged("のログ内容は"), 1u) << "a night without a connection is told once";
  store().setOffline(false);
  advance(60);
  EXPECT_EQ(saved<OthersData>().totalLoginDays, days + 1);
  EXPECT_EQ(logins.size(), before + 1);
}

TEST_F(SignIn, ALongAbsenceEndsWithOneLoginThatThePlayerWaitsFor) {
  startAndEnter();
  world().toBackground();
  // The absence is longer than the life of a session as seen above. The waiting screen must be up
  // at once on return, and a single login must follow, not a renewal and a return.
  world().toFront(4000);
  EXPECT_TRUE(shown("gs2ReturnWaitCanvas"));
  advance(5);
  EXPECT_FALSE(shown("gs2ReturnWaitCanvas"));
  ASSERT_EQ(logins.size(), 2u);
  EXPECT_EQ(logins[1].reason, LoginReason::ReturnFromBackground);
}

TEST_F(SignIn, ACallOutlivesASessionThatOnlyTheBackEndKnowsToBeOver) {
  startAndEnter();
  // Only the back end's clock moves. By the game's own clock the session is still good, so the
  // need for a new one shows only when the call is made; the call must then still succeed, at the
  // price of one login.
  store().setClockAhead(2 * sessionLength);
  EXPECT_TRUE(readWallet());
  EXPECT_EQ(logins.size(), 2u);
  store().setClockAhead(-2 * sessionLength);
  EXPECT_TRUE(readWallet()) << "a back end whose clock is behind";
  advance(5);
  EXPECT_EQ(logins.size(), 2u) << "no login without need";
}

TEST_F(SignIn, ManyWhoNeedANewSessionShareOneSignIn) {
  startAndEnter();
  world().clock.away(2 * 3600);
  const auto ask = [] { return GS2GameManager::Instance().session(); };
  // Both requests are begun before either is finished. Asked one after the other, the second would
  // simply find the new session and prove nothing about sharing.
  auto first = ask(), second = ask();
  const std::string token = finish(std::move(first))->accessToken;
  EXPECT_EQ(finish(std::move(second))->accessToken, token);
  EXPECT_EQ(logins.size(), 2u);
}

TEST_F(SignIn, TwoInstallationsShareABackEnd) {
  const ScratchFolder shared;
  // The variable has to be set before the start, which then uses this folder for its back end. It
  // belongs to the whole process, hence the unsetenv at the end.
  setenv("MIREWELL_BACKEND", shared.path().c_str(), 1);
  startAndEnter();
  // Kept here because the second installation puts its own account into shop().
  const Account account{shop().gs2AccountUserID, shop().gs2AccountPass};
  EXPECT_TRUE(finish(asPlayer([](BackendService& service, GameSession session) {
    return service.upload("SaveDataBackUp", std::move(session), "ManualSave_Latest", "my save");
  })));
  close();

  // With the saves gone, the next start knows no account and makes a new one. The back end's books
  // lie in the shared folder and remain.
  std::filesystem::remove_all(saveFolder());  // another machine
  startAndEnter();
  EXPECT_NE(shop().gs2AccountUserID, account.userId);
  const BackendSettings& settings = backendSettings();
  // The second installation signs in with the first one's account, as a player would who takes a
  // game along to another machine.
  const auto session =
      finish(backend().signIn(settings.accountNamespaceName, settings.accountEncryptionKeyId, account));
  ASSERT_TRUE(session);
  const auto save = finish(backend().download("SaveDataBackUp", *session, "ManualSave_Latest"));
  ASSERT_TRUE(save);
  EXPECT_EQ(*save, "my save");
  unsetenv("MIREWELL_BACKEND");
}

TEST_F(SignIn, CallsAreCountedFromTheLastLogin) {
  startAndEnter();
  store().failNext("readWallet", Trouble::Refused);
  EXPECT_FALSE(readWallet());
  const std::string summary = Gs2ApiTracer::BuildSummary();
  EXPECT_NE(summary.find("[GS2TraceSummary] user:" + shop().gs2AccountUserID), std::string::npos) << summary;
  // The test itself makes one read, the one that fails; the other five belong to the start, after
  // its login.
  EXPECT_NE(summary.find("\n - readWallet: count=6, fail=1, avg="), std::string::npos) << summary;
  EXPECT_EQ(summary.find("createAccount"), std::string::npos) << "that was before the login";
}

TEST(ApiTracer, WritesAverages) {
  Gs2ApiTracer::Reset("");
  Gs2ApiTracer::Add("withdraw", true, 0.120, 0);
  // 120 and 80 milliseconds make a total of 200 and an average of 100.0; the failed call counts in
  // both. The time after "last=" is that of this second call.
  Gs2ApiTracer::Add("withdraw", false, 0.080, 1769785200LL * msPerSecond);
  const std::string summary = Gs2ApiTracer::BuildSummary();
  EXPECT_TRUE(summary.starts_with("[GS2TraceSummary] user:- sessionNo:")) << summary;
  EXPECT_TRUE(summary.ends_with(
      " items:1\n - withdraw: count=2, fail=1, avg=100.0ms, total=200ms, last=2026-01-30 15:00:00Z\n"))
      << summary;
}

// The lowest version that the back end accepts, and the screen that the game must then show.
struct VersionCase {
  const char* lowest;
  const char* screen;  // none when the game may go on
};
class VersionCheck : public BackendTest, public testing::WithParamInterface<VersionCase> {};

TEST_P(VersionCheck, ShowsWhatTheBackEndAsksFor) {
  const auto& [lowest, screen] = GetParam();
  // The demand has to stand before the start, which is when it is checked.
  store().requireVersion("Mirewell_Version", {"Mirewell_VersionCheck", parseVersion(lowest)});
  startAndEnter();
  // Both screens are looked at in every case, so the wrong one appearing is noticed as well. The
  // id is a std::string, which makes the comparison one of text and not of pointers.
  for (const std::string id : {"appVersionCheckCanvas", "maintenanceScreenCanvas"}) {
    EXPECT_EQ(shown(id), id == screen) << id;
  }
  EXPECT_THROW(tap("Open_AppStore"), NotPossible) << "the store has no address";
}
// 998 and 999 mark the border: up to 998 the player is asked to update, while 999 means
// maintenance.
INSTANTIATE_TEST_SUITE_P(All, VersionCheck,
                         testing::Values(VersionCase{"1.0.0", ""}, VersionCase{"1.0.1", "appVersionCheckCanvas"},
                                         VersionCase{"998", "appVersionCheckCanvas"},
                                         VersionCase{"999", "maintenanceScreenCanvas"}));

TEST(VersionText, HasThreeNumbersOfWhichTheLastCounts) {
  EXPECT_EQ(parseVersion("1.0.41"), (Version{1, 0, 41}));
  EXPECT_EQ(parseVersion("2.3.4.5"), (Version{2, 3, 5}));
}

// Two losses of different size. At first only the main file is ruined, and the wallet comes back
// from the copy beside it. Then the whole folder goes, copy included, and the account is set up
// again under the id that the player's save still holds.
TEST_F(SignIn, OutlivesTheLossOfTheBackEndsBooks) {
  startAndEnter();
  const std::string id = shop().gs2AccountUserID, folder = backendFolder(saveFolder());
  store().fillWallet("RainbowCrystal", id, 0, {.paid = 70});
  close();
  replaceFile(folder + "/backend.sqlite", std::string(5000, 'x'));
  startAndEnter();
  EXPECT_EQ(readWallet()->paid, 70) << "from the copy";
  close();

  std::filesystem::remove_all(folder);
  startAndEnter();
  EXPECT_EQ(store().userIds(), std::vector{id});
  EXPECT_EQ(logged("[ALERT][AccountRestored]"), 1u);
  EXPECT_FALSE(shown("CommunicationErrorMessageCanvas"));
}

TEST_F(SignIn, GoesOnInTheFileThatAnotherInstallationHasRestored) {
  startAndEnter();
  // The file vanishes while the game is running. A file that is deleted while open can still be
  // read through its old handle, so the 70 show that the game reads the restored file.
  std::filesystem::remove(backendFolder(saveFolder()) + "/backend.sqlite");
  store().fillWallet("RainbowCrystal", shop().gs2AccountUserID, 0, {.paid = 70});
  EXPECT_EQ(readWallet()->paid, 70);
}

}  // namespace
}  // namespace mirewell
