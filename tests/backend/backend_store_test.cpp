// The local back end's own rules.
#include "backend/backend_store.h"

#include <future>

#include "game_test.h"

namespace mirewell {
namespace {

// A fixed time in milliseconds, so that the expiry tests do not depend on the real clock.
constexpr Moment noon = 1768478400LL * msPerSecond;

// The order of the members matters: the store opens inside folder_, and the account is made by the
// store. They are destroyed in reverse, so the store goes before its folder.
class BackendStoreTest : public testing::Test {
 protected:
  ScratchFolder folder_;
  BackendStore store{folder_.path() + "/backend"};
  const Account account = store.createAccount("game");

  // Turns a refusal into a value to compare. An exception of another type passes through and fails
  // the test.
  static Trouble trouble(const std::function<void()>& call) {
    try {
      call();
      return Trouble::None;
    } catch (const BackendRefusal& refusal) {
      return refusal.trouble;
    }
  }
};

TEST_F(BackendStoreTest, OnlyTheRightPasswordOpensAnAccount) {
  EXPECT_EQ(account.userId.size(), 36u);
  EXPECT_EQ(account.password.size(), 32u);
  EXPECT_EQ(store.signIn("game", account, noon).userId, account.userId);
  EXPECT_EQ(trouble([&] { store.signIn("game", {account.userId, "guess"}, noon); }), Trouble::WrongPassword);
  // The quote must be taken as part of the name. Pasted into a query, the OR would match every
  // user.
  EXPECT_EQ(trouble([&] {
              store.signIn("game", {"nobody' OR '1'='1", account.password}, noon);
            }),
            Trouble::UnknownUser);
  EXPECT_EQ(trouble([&] { store.signIn("another game", account, noon); }), Trouble::UnknownUser);
}

TEST_F(BackendStoreTest, ASessionLastsAnHourAndCannotBeInvented) {
  const GameSession session = store.signIn("game", account, noon);
  // The end is exclusive: a session is good one millisecond before its expiry and refused at it.
  EXPECT_EQ(store.player(session, session.expiry - 1), account.userId);
  EXPECT_EQ(trouble([&] { store.player(session, noon + sessionLength); }), Trouble::Expired);
  // User and expiry are right and only the token is false, so the store must compare it with those
  // it issued.
  const GameSession invented{.userId = account.userId, .accessToken = "invented", .expiry = session.expiry};
  EXPECT_EQ(trouble([&] { store.player(invented, noon); }), Trouble::Expired);
}

TEST_F(BackendStoreTest, AWithdrawalTakesPaidMoneyFirstAndAllOrNothing) {
  store.fillWallet("RainbowCrystal", account.userId, 0, {.paid = 100, .free = 50});
  Deliveries delivered{"phone"};
  const auto withdraw = [&](int count) {
    const Withdrawal made =
        store.withdraw(account.userId, 0, {{"RainbowCrystal", count, "RCSummonOnce"}}, delivered, noon);
    // Reports this withdrawal as received with the next one, as a device does that got its answer.
    delivered.last = made.number;
    return made.wallets.front();
  };
  // Of 100 paid and 50 free, 30 leave 70 and 50. Asking for 121 of these 120 takes nothing. Then
  // 80 use up the 70 paid and 10 of the free, which leaves 40.
  EXPECT_EQ(withdraw(30).paid, 70);
  EXPECT_EQ(trouble([&] { withdraw(121); }), Trouble::Short);
  EXPECT_EQ(trouble([&] { withdraw(-1); }), Trouble::Refused);
  const Wallet rest = withdraw(80);
  EXPECT_EQ(rest.paid, 0);
  EXPECT_EQ(rest.free, 40);
  EXPECT_EQ(store.readWallet("Paid_Gold", account.userId, 0).paid, 0);
}

TEST_F(BackendStoreTest, InstallationsThatShareItDoNotDisturbEachOther) {
  store.fillWallet("RainbowCrystal", account.userId, 0, {.paid = 100});
  std::atomic<int> paid = 0;
  const auto play = [&] {
    // Each thread opens a store of its own on the same folder, as two installations would.
    BackendStore own(folder_.path() + "/backend");
    for (int i = 0; i < 20; ++i) {
      own.signIn("game", account, noon);
      // Every withdrawal comes from a new device name, so none can pass for an undelivered one of
      // the same device. The counter is atomic because both threads raise it.
      own.withdraw(account.userId, 0, {{"RainbowCrystal", 1, "RCSummonOnce"}}, {"device " + std::to_string(paid++)},
                   noon);
    }
  };
  auto other = std::async(std::launch::async, play);
  EXPECT_NO_THROW(play());
  EXPECT_NO_THROW(other.get());
  // Two threads take 20 each from 100.
  EXPECT_EQ(store.readWallet("RainbowCrystal", account.userId, 0).paid, 60);
  // Without the database file a new store falls back on its copy, which lacks the last withdrawal:
  // 61 instead of 60.
  std::filesystem::remove(folder_.path() + "/backend/backend.sqlite");
  EXPECT_EQ(BackendStore(folder_.path() + "/backend").readWallet("RainbowCrystal", account.userId, 0).paid, 60)
      << "the copy is the one of the last change";
}

TEST_F(BackendStoreTest, MailToEveryoneReachesEachPlayerOnceAndNotAfterItsEnd) {
  const std::string name = store.sendMail("Mail_Box", std::nullopt, "RC10   hello", noon + 1000);
  // Mail to everyone enters a player's inbox only when it is fetched, so fetching comes before
  // listing.
  const auto inbox = [&](const Account& player, Moment now) {
    store.receiveGlobalMessages("Mail_Box", player.userId, now);
    return store.listMessages("Mail_Box", player.userId, now).size();
  };
  EXPECT_EQ(inbox(account, noon), 1u);
  store.deleteMessage("Mail_Box", account.userId, name);
  // The second fetch must not bring the deleted mail back.
  EXPECT_EQ(inbox(account, noon), 0u);
  EXPECT_EQ(trouble([&] { store.deleteMessage("Mail_Box", account.userId, name); }), Trouble::Missing);
  const Account second = store.createAccount("game"), late = store.createAccount("game");
  EXPECT_EQ(inbox(second, noon), 1u);
  EXPECT_EQ(inbox(second, noon + 1000), 0u) << "it expired in the inbox";
  EXPECT_EQ(inbox(late, noon + 1000), 0u);
  // Expired mail is hidden from the list but kept, so it shows again once the clock is right.
  EXPECT_EQ(inbox(second, noon), 1u) << "a clock that was ahead has deleted nothing";
}

TEST_F(BackendStoreTest, StoredObjectsAreTheirOwnersAlone) {
  // The explicit length keeps the zero byte in the string; without it the text would end after
  // "a". The name would leave the folder as a path and break a query as raw SQL.
  const std::string bytes("a\0b\xff", 4), name = "../'; DROP TABLE objects; --";
  store.upload("AutoBackUp", account.userId, name, "old");
  store.upload("AutoBackUp", account.userId, name, bytes);
  EXPECT_EQ(store.download("AutoBackUp", account.userId, name), bytes);
  const Account other = store.createAccount("game");
  EXPECT_EQ(trouble([&] { store.download("AutoBackUp", other.userId, name); }), Trouble::Missing);
}

TEST_F(BackendStoreTest, ACounterStopsAtItsMaximum) {
  const LimitCounter counter{"Limit_Datastore", "DatastoreCount", "DatastoreCount"};
  EXPECT_EQ(store.readCounter(counter, account.userId), 0);
  // Reaching the maximum of 15 is allowed, going past it is refused, and the refused call leaves
  // the count at 15.
  EXPECT_EQ(store.countUp(counter, account.userId, 14, 15), 14);
  EXPECT_EQ(store.countUp(counter, account.userId, 1, 15), 15);
  EXPECT_EQ(trouble([&] { store.countUp(counter, account.userId, 1, 15); }), Trouble::Full);
  EXPECT_EQ(store.readCounter(counter, account.userId), 15);
}

TEST_F(BackendStoreTest, ReturnsOnlyWhatThisInstallationNeverReceived) {
  store.fillWallet("Paid_Gold", account.userId, 0, {.paid = 100});
  store.withdraw(account.userId, 0, {{"Paid_Gold", 1, ""}}, {"phone", 0}, noon);
  store.withdraw(account.userId, 0, {{"Paid_Gold", 10, ""}}, {"phone", 1}, noon);
  store.withdraw(account.userId, 0, {{"Paid_Gold", 20, ""}}, {"tablet", 1}, noon);
  // The phone knows of its first withdrawal only, so its second one, 10, comes back. The tablet's
  // 20 stay taken. 100 - 31 + 10 = 79; if the repeated call paid again, it would be 89.
  for (int twice = 0; twice < 2; ++twice) store.returnUndelivered(account.userId, {"phone", 1}, noon);
  EXPECT_EQ(store.readWallet("Paid_Gold", account.userId, 0).paid, 79);
}

}  // namespace
}  // namespace mirewell
