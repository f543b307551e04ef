// Every way a payment can go: what is left, whether the bought thing is there, and that the player can go on.
#include "economy/purse.h"

#include "backend/backend_store.h"
#include "backend/settings.h"
#include "economy/reward.h"
#include "game_test.h"
#include "records/christmas_mission_data.h"
#include "records/currency_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

// paid and walletFree lie in the back end's wallet, earned in the game's own records. The purse's
// balance is the sum of all three.
struct Balances {
  int paid = 0, walletFree = 0;
  int64_t earned = 0;
  bool operator==(const Balances&) const = default;
};
void PrintTo(const Balances& b, std::ostream* out) {
  *out << b.paid << " paid, " << b.walletFree << " free in the wallet, " << b.earned << " earned";
}

struct Purchase {
  const char* name;
  Currency currency;
  const char* wallet;
  Balances before;
  int64_t price;
  Payment outcome;
  Balances after;
  // Without a value the back end answers normally.
  std::optional<Trouble> trouble = std::nullopt;  // of the back end
};
void PrintTo(const Purchase& purchase, std::ostream* out) { *out << purchase.name; }

class PurseTest : public GameTest {
 protected:
  // A player who owns this when the game has started.
  void enterWith(const char* wallet, const Balances& balances) {
    // The first start gives the account its id, which the wallet is filed under. The second lets
    // the game read the wallet that was filled behind its back.
    startAndEnter();
    advance(1);
    people().fillWallet(wallet, saved<ShopData>().gs2AccountUserID, 0, {balances.paid, balances.walletFree});
    close();
    startAndEnter();
    advance(1);
  }
  BackendStore people() const { return BackendStore(backendFolder(saveFolder())); }

  void buy(Currency currency, int64_t price) { buy({{{currency, price}}, "Test"}); }
  // This only sets the payment going; outcome and bought are filled in once advance() has let it
  // finish.
  void buy(Bill bill) { launch(buyTask(std::move(bill))); }
  std::optional<Payment> outcome;
  int bought = 0;

 private:
  // The bill is taken by value because the coroutine lives on after buy() has returned.
  Task<> buyTask(Bill bill) {
    outcome = co_await purse().spend(std::move(bill));
    if (outcome == Paid) ++bought;
  }
};

class Purchases : public PurseTest, public testing::WithParamInterface<Purchase> {};

TEST_P(Purchases, TakeTheWholePriceOrNothing) {
  const Purchase& purchase = GetParam();
  enterWith(purchase.wallet, purchase.before);
  // Earns just the difference to the wanted sum, whatever the player already has. For 30 paid, 50
  // free and 40 earned the balance has to reach 120.
  purse().earn(purchase.currency, purchase.before.earned - purse().balance(purchase.currency) + purchase.before.paid +
                                      purchase.before.walletFree);
  // Only the amounts matter to covers(): a purchase that will end Offline or Refused is still
  // covered.
  EXPECT_EQ(purse().covers(purchase.currency, purchase.price), purchase.outcome != Short);
  // Set up after the game has entered, so that only the purchase's own withdrawal meets it.
  if (purchase.trouble) people().failNext("withdraw", *purchase.trouble);

  buy(purchase.currency, purchase.price);
  advance(3);
  EXPECT_EQ(outcome, purchase.outcome);
  EXPECT_EQ(bought, purchase.outcome == Paid);
  const Wallet left = people().readWallet(purchase.wallet, saved<ShopData>().gs2AccountUserID, 0);
  // What the balance holds beyond the wallet must be the earned part.
  EXPECT_EQ((Balances{left.paid, left.free, purse().balance(purchase.currency) - left.paid - left.free}),
            purchase.after);

  // However the payment ends, the cover must go away, or the player could not go on.
  EXPECT_FALSE(shown("gs2ReturnWaitCanvas"));
  EXPECT_EQ(shown("noticeWindow"), purchase.outcome == Short || purchase.outcome == Refused);
  EXPECT_EQ(shown("CommunicationErrorMessageCanvas"), purchase.outcome == Offline);
}

constexpr auto crystals = Currency::RainbowCrystal;
constexpr auto sand = Currency::DragonSand;
// The wallet is used up before anything earned: a price of 100 takes 30 + 50 from the wallet and
// 20 of the 40 earned, leaving 20. Gold takes 500 and then 1,500 from an amount too large for 32
// bits. Sand comes from one side only, so 1 and 1 do not cover a price of 2.
INSTANTIATE_TEST_SUITE_P(
    All, Purchases,
    testing::Values(
        Purchase{"bought crystals", crystals, "RainbowCrystal", {150, 0, 20}, 100, Paid, {50, 0, 20}},
        Purchase{"bought ones first", crystals, "RainbowCrystal", {30, 0, 500}, 100, Paid, {0, 0, 430}},
        Purchase{"the wallet's free ones", crystals, "RainbowCrystal", {30, 50, 40}, 100, Paid, {0, 0, 20}},
        Purchase{"earned ones alone", crystals, "RainbowCrystal", {0, 0, 100}, 100, Paid, {0, 0, 0}},
        Purchase{"one too few", crystals, "RainbowCrystal", {30, 10, 59}, 100, Short, {30, 10, 59}},
        Purchase{"no connection", crystals, "RainbowCrystal", {30, 0, 70}, 100, Offline, {30, 0, 70}, Trouble::Offline},
        Purchase{"a refusal", crystals, "RainbowCrystal", {30, 0, 70}, 100, Refused, {30, 0, 70}, Trouble::Refused},
        Purchase{"gold from both sides",
                 Currency::Gold,
                 "Paid_Gold",
                 {500, 0, 5'000'000'000},
                 2000,
                 Paid,
                 {0, 0, 4'999'998'500}},
        Purchase{"bought sand", sand, "Paid_DragonSand", {1, 0, 1}, 1, Paid, {0, 0, 1}},
        Purchase{"earned sand", sand, "Paid_DragonSand", {0, 0, 1}, 1, Paid, {0, 0, 0}},
        Purchase{"sand is never mixed", sand, "Paid_DragonSand", {1, 0, 1}, 2, Short, {1, 0, 1}}));

TEST_F(PurseTest, PaysOneAfterTheOther) {
  enterWith("RainbowCrystal", {150, 0, 0});
  buy(crystals, 100);
  // Started while the first is still under way. Were both checked against 150, both would pass;
  // the second has to wait and then finds only 50.
  buy(crystals, 100);
  advance(3);
  EXPECT_EQ(bought, 1);
  EXPECT_EQ(outcome, Short);
  EXPECT_EQ(purse().balance(crystals), 50);
  // Only the payment that went through counts as spent.
  EXPECT_EQ(saved<ChristmasMissionData>().thisSeason().consumeRCCount, 100);
}

TEST_F(PurseTest, SeesWhatWasSpentOnAnotherDevice) {
  enterWith("RainbowCrystal", {150, 0, 0});
  // Taken straight from the store, so the game still believes in 150. Its own check passes, the
  // back end refuses, and the balance is then corrected to 50.
  people().withdraw(saved<ShopData>().gs2AccountUserID, 0, {{"RainbowCrystal", 100, "elsewhere"}}, {"tablet"}, 0);
  buy(crystals, 100);
  advance(3);
  EXPECT_EQ(outcome, Refused);
  EXPECT_EQ(purse().balance(crystals), 50);
  EXPECT_FALSE(shown("gs2ReturnWaitCanvas"));
}

TEST_F(PurseTest, WaitsAreCovered) {
  enterWith("RainbowCrystal", {100, 0, 0});
  tap("Open_Stamina_Recovery_Window");
  tap("Run_Stamina_Recovery");
  // Checked before any time has passed: the cover has to be there from the tap on, not from the
  // answer.
  EXPECT_TRUE(shown("gs2ReturnWaitCanvas"));
  advance(3);
  EXPECT_EQ(text("staminaValue"), "100 / 50");
  EXPECT_FALSE(shown("stamina_Recovery_Parent"));
}

TEST_F(PurseTest, TakesSeveralCurrenciesOrNone) {
  enterWith("RainbowCrystal", {100, 0, 0});
  purse().earn(Currency::Stone, 5);
  const auto pay = [&](Bill bill) {
    buy(std::move(bill));
    advance(1);
    return *outcome;
  };
  // Exactly what the player owns, so each failure below must leave both amounts whole for the last
  // payment to succeed.
  const std::vector<Amount> price{{Currency::Stone, 5}, {crystals, 100}};
  // Lines of one currency are added up: each 3 would fit into 5, but 6 does not.
  EXPECT_EQ(pay({{{crystals, 100}, {Currency::Stone, 3}, {Currency::Stone, 3}}, "Test"}), Short);
  // The crystals lie in the wallet as bought ones, and Funds::Earned leaves those out.
  EXPECT_EQ(pay({price, "Test", Funds::Earned}), Short);
  // The condition says no, so the bill lapses although the money is there.
  EXPECT_EQ(pay({price, "Test", Funds::All, [] { return false; }}), Lapsed);
  people().failNext("withdraw", Trouble::Refused);
  EXPECT_EQ(pay({price, "Test"}), Refused);
  EXPECT_EQ(pay({price, "Test"}), Paid);
  EXPECT_EQ(purse().balance(crystals) + purse().balance(Currency::Stone), 0);
}

TEST_F(PurseTest, ReadsAWalletAgainBeforeItCallsItShort) {
  enterWith("RainbowCrystal", {100, 0, 0});
  // The wallet cannot be read at the start, so the balance shows 0 although 100 are there. The
  // purchase has to ask again before it may answer Short.
  people().failNext("readWallet", Trouble::Refused);
  startAndEnter();
  EXPECT_EQ(purse().balance(crystals), 0);
  buy(crystals, 100);
  advance(1);
  EXPECT_EQ(outcome, Paid);
}

TEST_F(PurseTest, APriceAndItsGoodsAreFoundTogetherOrNotAtAll) {
  enterWith("RainbowCrystal", {60, 0, 0});
  grant({crystals, 40});
  advance(1);
  const std::string obstacle = saveFolder() + "/StaminaSavePathTemp";
  for (const bool blocked : {true, false}) {
    // A directory with something in it stands where the stamina record's temporary file belongs,
    // so that record cannot be written.
    if (blocked) std::filesystem::create_directories(obstacle + "/obstacle");
    tap("Open_Stamina_Recovery_Window");
    tap("Run_Stamina_Recovery");
    advance(1);
    // Even when the save fails, the running game shows the crystals as gone; only the restart
    // shows what was kept.
    EXPECT_EQ(purse().balance(crystals), 0);
    EXPECT_EQ(shown("noticeWindow"), blocked);
    close();
    std::filesystem::remove_all(obstacle);
    startAndEnter();
    // After the blocked save all 100 are back, the wallet's 60 as well as the granted 40, and
    // stamina is still 50. The second pass can therefore pay the same price again.
    EXPECT_EQ(purse().balance(crystals), blocked ? 100 : 0);
    EXPECT_EQ(purse().balance(Currency::Stamina), blocked ? 50 : 100);
  }
}

TEST_F(PurseTest, APaymentOutlivesItsScene) {
  enterWith("RainbowCrystal", {100, 0, 0});
  tap("Open_Stamina_Recovery_Window");
  tap("Run_Stamina_Recovery");
  // The scene that began the payment is gone before the answer comes, and the stamina must arrive
  // all the same.
  world().openScene("TitleScene");
  advance(1);
  EXPECT_EQ(purse().balance(Currency::Stamina), 100);
}

}  // namespace
}  // namespace mirewell
