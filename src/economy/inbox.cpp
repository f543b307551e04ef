/*
 * Fetches the waiting mail and hands out its gifts. Get_Global_Mail() rebuilds the list and leaves
 * out mails whose names are in creditedMails. ExecuteReceiveMailGift() marks a mail as read,
 * credits it together with its name, saves, and then has it deleted. A name stays in creditedMails
 * until the back end no longer has the mail, so a failed deletion is tried again at the next fetch
 * and the gift is not paid twice.
 */
#include "economy/inbox.h"

#include <algorithm>

#include "backend/connection_screens.h"
#include "backend/sign_in.h"
#include "core/log_sink.h"
#include "economy/mail_gifts.h"
#include "engine/log.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

// Every failure is logged, but only a lost connection is shown to the player.
void reportFetch(const BackendError& error) {
  logError("メールの受信に失敗、エラーメッセージは" + error.message + "ユーザーIDは" + logIdentity().userId);
  if (error.trouble == Trouble::Offline) showCommunicationError();
}

const bool fetchesMail = onLogin(LoginTurn::Mail, [](const Login& login) {
  // Other logins during the game do not fetch again.
  if (login.reason == LoginReason::AppStart) launch(InboxDirector::Instance().Get_Global_Mail());
});

// One step of taking a mail. What fails here ends the game at its notice, but for a mail that is no longer there.
template <class Call>
Task<Trouble> take(Call call, const Mail& mail, std::string failure) {
  const auto done = co_await asPlayer(call);
  // A missing mail is no failure here; the caller gets the trouble and decides.
  if (done || done.trouble() == Trouble::Missing) co_return done.trouble();
  logError(logIdentity().userId + fill(failure, {mail.item, std::to_string(mail.amount), done.message()}));
  showCommunicationError();
  co_return done.trouble();
}

// Takes its arguments by value, because a launched task can outlive the caller's variables.
Task<> remove(std::string name, Mail mail) {
  const auto call = [&](BackendService& service, GameSession session) {
    return service.deleteMessage(mailNamespace, std::move(session), name);
  };
  const Trouble trouble =
      co_await take(call, mail,
                    "さんが受け取ろうとしたメールの削除に失敗しました。受け取ろうとしたメールのアイテムは{0}で個数は{1}"
                    "です。メール削除に失敗した際のエラーログは{2}");
  if (trouble == Trouble::None || trouble == Trouble::Missing) std::erase(saved<ShopData>().creditedMails, name);
}

}  // namespace

Task<> InboxDirector::Get_Global_Mail() {
  // Global messages are received first, so that the list fetched next is taken after they have
  // come in.
  const auto received = co_await asPlayer([](BackendService& service, GameSession session) {
    return service.receiveGlobalMessages(mailNamespace, std::move(session));
  });
  if (!received) co_return reportFetch(received.error());
  const auto listed = co_await asPlayer([](BackendService& service, GameSession session) {
    return service.listMessages(mailNamespace, std::move(session));
  });
  if (!listed) co_return reportFetch(listed.error());

  // A copy, since remove() erases from the saved list while the loops below still need every name.
  // The empty mail passed along serves only the log text.
  const std::vector<std::string> credited = saved<ShopData>().creditedMails;
  for (const std::string& name : credited) launch(remove(name, {}));
  mails_.clear();
  for (const MailMessage& message : *listed) {
    if (std::ranges::count(credited, message.name) > 0) continue;
    // Asking giftOf() here means that each listed mail has a gift, which the later dereference
    // relies on.
    if (const auto mail = readMail(message.metadata); mail && giftOf(*mail)) {
      mails_.push_back({message.name, *mail, message.isRead, message.expiry});
    } else {
      logError("the mail " + message.name + " cannot be read: \"" + message.metadata + "\"");
    }
  }
  ++changes_;
}

Task<> InboxDirector::ExecuteReceiveMailGift(std::string name, std::function<void(const Reward&)> given,
                                             std::function<void()> gone) {
  const auto named = [&](const WaitingMail& waiting) { return waiting.name == name; };
  const auto found = std::ranges::find_if(mails_, named);
  if (found == mails_.end()) co_return;
  // Copied because the list can change during the waits below, which would leave the iterator
  // dangling.
  const WaitingMail taken = *found;
  const WaitOverlay waiting = waitOverlay();
  // Read but not in creditedMails means that an earlier attempt stopped before the credit, so the
  // gift is still due.
  if (taken.isRead) {
    logError(logIdentity().userId + "さんのメールは既に既読状態です。メールの削除と同時に報酬を付与します");
  } else {
    const auto read = [&](BackendService& service, GameSession session) {
      return service.readMessage(mailNamespace, std::move(session), name);
    };
    const Trouble trouble =
        co_await take(read, taken.mail,
                      "さんが既読処理に失敗しました。受け取ろうとしたメールのアイテムは{0}で個数は{1}です。"
                      "Readの開封失敗のエラーログは{2}");
    // gone is called only if this call took the mail off the list.
    if (trouble == Trouble::Missing && std::erase_if(mails_, named) > 0) {
      ++changes_;
      if (gone) gone();
      co_return;
    }
    if (trouble != Trouble::None) co_return;
  }
  if (std::erase_if(mails_, named) == 0) co_return;  // a second tap was faster
  ++changes_;
  // Nothing waits between this line and the gift, so no save can fall between the two.
  saved<ShopData>().creditedMails.push_back(name);
  const Reward gift = *giftOf(taken.mail);
  grant(gift);
  if (given) given(gift);
  if (co_await save()) co_await remove(name, taken.mail);
}

}  // namespace mirewell
