/*
 * Shows the inbox as rows and keeps the badge in step with it. update() rebuilds both when the
 * inbox's change count differs from the one last shown. Each row carries its message's name, which
 * its action hands to the inbox to receive the gift.
 */
#include "backend/mail_box.h"

#include "backend/inbox.h"
#include "engine/world.h"

namespace mirewell {

void MailBox_Director::Open_MailBox_Screen() {
  // Time left is worded when a row is filled, so opening fills the rows anew even if the inbox is
  // unchanged.
  Run_Instantiate_All_Mail();
  mailBox_Parent->show();
  mailBoxNotice->hide();
}

void MailBox_Director::Close_MailBox_Screen() { mailBox_Parent->hide(); }

void MailBox_Director::update() {
  const InboxDirector& inbox = InboxDirector::Instance();
  if (inbox.changes() == shownChanges_) return;
  shownChanges_ = inbox.changes();
  Run_Instantiate_All_Mail();
  mailCount->set(std::to_string(inbox.mails().size()));
  // Decided only when the inbox changes, so closing the box does not bring the badge back.
  mailBoxNotice->show(!inbox.mails().empty() && !mailBox_Parent->shown());
}

void MailBox_Director::Run_Instantiate_All_Mail() {
  const auto& mails = InboxDirector::Instance().mails();
  noMail->show(mails.empty());
  mailBox_List_content->fill(mails.size(), [&](Object& row, size_t i) {
    const auto& [name, mail, isRead, expiry] = mails[i];
    row.get<Mail_Controller_Read_Delete>()->messageName = name;
    row.find("mailItem")->get<Picture>()->set(mailPicture(mail));
    row.find("mailBox_Text_TMP")->get<Text>()->set(mail.text);
    row.find("mailBox_Item_Amount_TMP")->get<Text>()->set(amountText(mail));
    row.find("mailBox_ExpirationDate_TMP")->get<Text>()->set(expiryText(expiry, world().clock.now()));
  });
}

void Mail_Controller_Read_Delete::Run_Read_This_Mail() {
  launch(InboxDirector::Instance().ExecuteReceiveMailGift(messageName));
}

}  // namespace mirewell
