// Mail: what it carries, and that each one is received once.
#include "backend/mail.h"

#include "backend/backend_test.h"
#include "records/currency_data.h"
#include "records/stamina_data.h"

namespace mirewell {
namespace {

// Puts mails into the backend's store, receives them through the mailbox and compares the balances
// with what the store still holds. A test first enters once and clears the welcome mails, then
// sends its own, then starts the game again with the mailbox open. Several tests break a step
// between reading, saving and deleting, since a gift must neither vanish nor be paid twice. The
// last one checks the expiry label without a game.
constexpr Moment hour = 3600 * msPerSecond, day = 24 * hour;

class MailBox : public BackendTest {
 protected:
  const CurrencyExpData& balances() { return saved<CurrencyExpData>(); }
  // The metadata has fixed columns: two letters for the kind, five characters for the amount,
  // padded with spaces, then the text. "GD3    gold" is kind GD, amount 3 and the text "gold".
  void send(const std::string& metadata) {
    store().sendMail(mailNamespace, std::nullopt, metadata, startTime() + mailThatStays);
  }
  // The mails that every new player finds would only stand in the way.
  void enterWithoutWelcome() {
    // The store lists mails by the player's ID, which is read from the saved shop record, so the
    // game has to run once before they can be cleared.
    startAndEnter();
    BackendStore all = store();
    const std::string player = shop().gs2AccountUserID;
    for (const MailMessage& mail : all.listMessages(mailNamespace, player, 0)) {
      all.deleteMessage(mailNamespace, player, mail.name);
    }
    close();
  }
  void openMailBox() {
    startAndEnter();
    tap("Open_MailBox_Screen");
  }
  void receive(const std::string& button = "button_receive") {
    tap(button);
    advance(0.2);
  }
};

TEST_F(MailBox, ANewPlayerFindsAGiftForTenSummons) {
  startAndEnter();
  EXPECT_EQ(text("mailBoxNotice"), "3");
  tap("Open_MailBox_Screen");
  EXPECT_FALSE(shown("mailBoxNotice"));
  receive();
  EXPECT_EQ(balances().free_RainbowCrystal, 1000);
  EXPECT_EQ(text("totalRainbowCrystalText"), "1000");
}

TEST_F(MailBox, AGiftThatNoBalanceShowsIsStillSeenAndHeard) {
  enterWithoutWelcome();
  send("PS3    stones");
  openMailBox();
  receive();
  EXPECT_EQ(text("mailReceipt"), "スキル保護石×3");
  EXPECT_EQ(sounds().played.back(), "SE_LevelUp");
  advance(2);
  EXPECT_FALSE(shown("receiptSlip"));
}

TEST_F(MailBox, EachMailIsReceivedOnce) {
  enterWithoutWelcome();
  send("GD3    gold");
  send("SN99999stones");
  send("ST50   stamina");
  openMailBox();
  const int stamina = saved<StaminaNewData>().staminaCurrentValue;
  receive("button_receive#2");
  // One unit of this kind is worth 10,000, so 99,999 of them make 999,990,000. The first mail is
  // still unopened, hence no gold yet.
  EXPECT_EQ(balances().totalStone, 999'990'000);
  EXPECT_EQ(balances().freeGold, 0);
  receive();
  // A folder with something in it blocks the path and the save fails. The mail leaves the list,
  // but it has to stay in the store until its gift is on disk.
  std::filesystem::create_directories(saveFolder() + "/ShopSavePathTemp/obstacle");
  receive();
  EXPECT_TRUE(shown("noMail"));
  EXPECT_EQ(store().listMessages(mailNamespace, shop().gs2AccountUserID, 0).size(), 1u) << "the gift is not yet saved";
  std::filesystem::remove_all(saveFolder() + "/ShopSavePathTemp");
  close();

  openMailBox();
  EXPECT_TRUE(shown("noMail"));
  EXPECT_EQ(balances().freeGold, 30'000);
  EXPECT_EQ(saved<StaminaNewData>().staminaCurrentValue, stamina + 50) << "it may exceed the maximum";
}

TEST_F(MailBox, OddMailIsLeftOutAndTheRestStays) {
  enterWithoutWelcome();
  for (const char* odd : {"", "RC", "XX10   unknown", "RC     nothing", "RC1 2  two", "RC-5   less"}) send(odd);
  send("RC10   good");
  openMailBox();
  EXPECT_EQ(text("mailBox_List_content"), "10 受取期限なし 受け取る good");
  // Asking for these words also marks them as expected; otherwise the fixture could report them as
  // faults when the game ends.
  EXPECT_EQ(logged("cannot be read"), 6u);
  receive();
  EXPECT_EQ(balances().free_RainbowCrystal, 10);
}

TEST_F(MailBox, AFailedRequestNeitherLosesNorDoublesTheGift) {
  enterWithoutWelcome();
  send("RC10   good");
  for (const char* operation : {"readMessage", "deleteMessage"}) {
    openMailBox();
    // Set after the mailbox is open, so that the failure meets the receiving.
    store().failNext(operation, Trouble::Refused);
    receive();
    EXPECT_TRUE(shown("CommunicationErrorMessageCanvas")) << operation;
    EXPECT_FALSE(shown("tryAgain"));
    EXPECT_FALSE(shown("gs2ReturnWaitCanvas"));
    // A refused read pays nothing. In the second round the gift is paid before the delete is
    // refused, so the balance is 10 while the mail remains; the third opening must not make it 20.
    EXPECT_EQ(balances().free_RainbowCrystal, operation == std::string("readMessage") ? 0 : 10);
    close();
  }
  openMailBox();
  EXPECT_TRUE(shown("noMail"));
  EXPECT_TRUE(store().listMessages(mailNamespace, shop().gs2AccountUserID, world().clock.now()).empty());
  EXPECT_EQ(balances().free_RainbowCrystal, 10);
}

TEST_F(MailBox, WhatAnotherDeviceHasTakenGoesWithAWord) {
  enterWithoutWelcome();
  send("RC10   first");
  send("RC20   second");
  openMailBox();
  const auto mails = store().listMessages(mailNamespace, shop().gs2AccountUserID, 0);
  // Deleted behind the back of the open mailbox, whose list still shows it. Confirming the message
  // brings the list up to date.
  store().deleteMessage(mailNamespace, shop().gs2AccountUserID, mails[0].name);
  receive();
  EXPECT_FALSE(shown("CommunicationErrorMessageCanvas"));
  EXPECT_TRUE(shown("questionYes"));
  tap("questionYes");
  EXPECT_EQ(text("mailBox_List_content"), "20 受取期限なし 受け取る second");
  EXPECT_EQ(balances().free_RainbowCrystal, 0);
}

TEST(MailText, SaysHowLongItCanBeReceived) {
  const struct {
    Moment left;
    const char* text;
  } cases[] = {
      {5 * hour + 20 * hour / 60, "受取期限あと5時間20分"},
      {3 * day + 5 * hour, "受取期限あと3日"},
      {99 * day, "受取期限あと99日"},
      {100 * day, "受取期限なし"},
      {-hour, "受取期限あと0時間0分"},
  };
  // Now is one day, so the last case expired an hour ago and is held at zero. Below a day the
  // label gives hours and minutes, from then on whole days rounded down, and from 100 days on no
  // limit.
  for (const auto& [left, expected] : cases) EXPECT_EQ(expiryText(day + left, day), expected);
}

}  // namespace
}  // namespace mirewell
