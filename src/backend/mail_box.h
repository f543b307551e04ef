// The home screen's mail button with its badge, and the mail box that it opens.
#pragma once

#include <string>

#include "engine/widgets.h"

namespace mirewell {

class MailBox_Director : public Component {
 public:
  void Open_MailBox_Screen();
  void Close_MailBox_Screen();
  ACTIONS(Open_MailBox_Screen, Close_MailBox_Screen)
  void update() override;

 private:
  void Run_Instantiate_All_Mail();

  Wired<Object> mailBoxNotice{this, "mailBoxNotice"};
  Wired<Text> mailCount{this, "mailCount"};
  Wired<Object> mailBox_Parent{this, "mailBox_Parent"}, noMail{this, "noMail"};
  Wired<Rows> mailBox_List_content{this, "mailBox_List_content"};
  int shownChanges_ = 0;
};
COMPONENT(MailBox_Director);

class Mail_Controller_Read_Delete : public Component {
 public:
  void Run_Read_This_Mail();
  ACTIONS(Run_Read_This_Mail)

  std::string messageName;
};
COMPONENT(Mail_Controller_Read_Delete);

}  // namespace mirewell
