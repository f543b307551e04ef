/*
 * Keeps the list of waiting mail and hands out the gifts. At the start of the app it receives the
 * global messages, lists the mail and replaces its list. Taking a gift marks the mail as read,
 * deletes it and only then gives. The back end refuses whoever reads second, so two devices cannot
 * both open an unread mail, and a failure at either step ends the taking without a gift.
 */
#include "backend/inbox.h"

#include <algorithm>

#include "backend/connection_screens.h"
#include "backend/lasting.h"
#include "backend/mail_gifts.h"
#include "backend/sign_in.h"
#include "core/log_sink.h"
#include "engine/log.h"

namespace mirewell {
namespace {

void reportFetch(const BackendError& error) {
  logError("メールの受信に失敗、エラーメッセージは" + error.message + "ユーザーIDは" + logIdentity().userId);
  // Other troubles are only logged, and the list stays as it was.
  if (error.trouble == Trouble::Offline) showCommunicationError();
}

const bool fetchesMail = onLogin(LoginTurn::Mail, [](const Login& login) {
  if (login.reason == LoginReason::AppStart) launch(InboxDirector::Instance().Get_Global_Mail());
});

// One step of taking a mail. What fails here ends the game at its notice.
template <class Call>
Task<bool> take(Call call, const Mail& mail, std::string failure) {
  const auto done = co_await asPlayer(call);
  if (done) co_return true;
  logError(logIdentity().userId + fill(failure, {mail.item, std::to_string(mail.amount), done.message()}));
  showCommunicationError();
  co_return false;
}

}  // namespace

InboxDirector& InboxDirector::Instance() { return lasting<InboxDirector>(); }

Task<> InboxDirector::Get_Global_Mail() {
  const auto received = co_await asPlayer([](BackendService& service, GameSession session) {
    return service.receiveGlobalMessages(mailNamespace, std::move(session));
  });
  if (!received) co_return reportFetch(received.error());
  const auto listed = co_await asPlayer([](BackendService& service, GameSession session) {
    return service.listMessages(mailNamespace, std::move(session));
  });
  if (!listed) co_return reportFetch(listed.error());

  // The old list is dropped only once both answers are in, so a failed fetch does not empty it.
  mails_.clear();
  for (const MailMessage& message : *listed) {
    if (const auto mail = readMail(message.metadata)) {
      mails_.push_back({message.name, *mail, message.isRead, message.expiry});
    } else {
      logError("the mail " + message.name + " cannot be read: \"" + message.metadata + "\"");
    }
  }
  ++changes_;
}

Task<> InboxDirector::ExecuteReceiveMailGift(std::string name) {
  const auto named = [&](const WaitingMail& waiting) { return waiting.name == name; };
  const auto found = std::ranges::find_if(mails_, named);
  if (found == mails_.end()) co_return;
  // A copy, because a fetch during the waits may clear the list and leave the iterator dangling.
  // For the same reason the erasing searches by name again.
  const WaitingMail taken = *found;
  const WaitOverlay waiting = waitOverlay();
  // A mail can be read already when an earlier try failed at the deletion. Reading it again would
  // be refused, so only the deletion is left.
  if (taken.isRead) {
    logError(logIdentity().userId + "さんのメールは既に既読状態です。メールの削除と同時に報酬を付与します");
  } else {
    const auto read = [&](BackendService& service, GameSession session) {
      return service.readMessage(mailNamespace, std::move(session), name);
    };
    if (!co_await take(read, taken.mail,
                       "さんが既読処理に失敗しました。受け取ろうとしたメールのアイテムは{0}で個数は{1}です。"
                       "Readの開封失敗のエラーログは{2}")) {
      co_return;
    }
  }
  const auto remove = [&](BackendService& service, GameSession session) {
    return service.deleteMessage(mailNamespace, std::move(session), name);
  };
  if (!co_await take(
          remove, taken.mail,
          "さんが受け取ろうとしたメールの削除に失敗しました。受け取ろうとしたメールのアイテムは{0}で個数は{1}"
          "です。メール削除に失敗した際のエラーログは{2}")) {
    co_return;
  }
  std::erase_if(mails_, named);
  ++changes_;
  co_await give(taken.mail);
}

}  // namespace mirewell
