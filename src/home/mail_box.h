// The home screen's mail button with its badge, and the mail box that it opens.
#pragma once

#include "engine/widgets.h"
#include "frame/receipt.h"

namespace mirewell {

class MailBox_Director : public Component {
 public:
  Task<> Run_Read_This_Mail();
  ACTIONS(Run_Read_This_Mail)
  void awake() override;
  void update() override;

 private:
  void Run_Instantiate_All_Mail();

  Wired<Object> mailBox_Parent{this, "mailBox_Parent"};
  Wired<Rows> mailBox_List_content{this, "mailBox_List_content"};
  Wired<Receipt> receipt_{this, "mailReceipt"};
  std::vector<std::string> listed_;  // the mails' names, row by row
  int shownChanges_ = 0;
};
COMPONENT(MailBox_Director);

}  // namespace mirewell
