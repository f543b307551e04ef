// A short notice over everything, with one button that closes it.
#pragma once

#include <string>

#include "engine/widgets.h"

namespace mirewell {

void showNotice(const std::string& text);

class NoticeWindow : public Component {
 public:
  void show(const std::string& text);
  void Close_Notice() { noticeWindow->hide(); }
  ACTIONS(Close_Notice)

 private:
  Wired<Object> noticeWindow{this, "noticeWindow"};
  Wired<Text> noticeText{this, "noticeText"};
};
COMPONENT(NoticeWindow);

}  // namespace mirewell
