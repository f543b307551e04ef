#include "economy/notice.h"

#include "engine/log.h"
#include "engine/world.h"

namespace mirewell {

void showNotice(const std::string& text) {
  if (auto* window = World::current().findComponent<NoticeWindow>()) {
    window->show(text);
  } else {
    logInfo(text);
  }
}

void NoticeWindow::show(const std::string& text) {
  noticeText->set(text);
  noticeWindow->show();
}

}  // namespace mirewell
