/*
 * Keeps the badge and the rows in step with InboxDirector and collects the gift of a tapped mail.
 * update watches the inbox's change count and has Run_Instantiate_All_Mail fill the rows again.
 * listed_ ties a row's index to the mail's name, which is what Run_Read_This_Mail sends on.
 */
#include "home/mail_box.h"

#include "economy/inbox.h"
#include "economy/mail_gifts.h"
#include "engine/world.h"
#include "frame/question.h"

namespace mirewell {

void MailBox_Director::awake() {
  part<Button>(object(), "Open_MailBox_Screen").onTap([this] { Run_Instantiate_All_Mail(); });
}

void MailBox_Director::update() {
  const InboxDirector& inbox = InboxDirector::Instance();
  // The exchange stores the new count while comparing the old one, so one change leads to one
  // redraw.
  if (std::exchange(shownChanges_, inbox.changes()) != inbox.changes()) Run_Instantiate_All_Mail();
}

void MailBox_Director::Run_Instantiate_All_Mail() {
  const auto& mails = InboxDirector::Instance().mails();
  present(object(), {{"noMail", mails.empty()},
                     {"mailCount", mails.size()},
                     {"mailBoxNotice", !mails.empty() && !mailBox_Parent->shown()}});
  listed_.clear();
  mailBox_List_content->fill(mails.size(), [&](Object& row, size_t i) {
    const auto& [name, mail, isRead, expiry] = mails[i];
    listed_.push_back(name);
    row.standFor(name);
    present(row, {{"mailItem", pictureOf(giftOf(mail)->kind)},
                  {"mailBox_Text_TMP", mail.text},
                  {"mailBox_Item_Amount_TMP", amountText(mail)},
                  {"mailBox_ExpirationDate_TMP", expiryText(expiry, world().clock.now())}});
  });
}

Task<> MailBox_Director::Run_Read_This_Mail() {
  const auto celebrate = [this](const Reward& gift) {
    world().sounds->play("SE_LevelUp");
    receipt_->show(gift);
  };
  // A copy, because update may clear and refill listed_ while the gift is awaited.
  const std::string name = listed_[mailBox_List_content->tapped()];
  bool gone = false;
  co_await InboxDirector::Instance().ExecuteReceiveMailGift(name, celebrate, [&] { gone = true; });
  // Only the last callback sets this; any other outcome ends here without the message.
  if (!gone) co_return;
  co_await ask(
      {.title = "受取済みです", .text = "このメールは、ほかの端末で\n受け取られています。", .yes = "閉じる", .no = ""});
}

}  // namespace mirewell
