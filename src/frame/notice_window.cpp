/*
 * Shows the first waiting notice, and closing it removes that one and brings up the next.
 */
#include "frame/notice_window.h"

#include "economy/notice.h"

namespace mirewell {

void NoticeWindow::start() {
  Notices::Instance().changed = [this] { showFirst(); };
  showFirst();
}

void NoticeWindow::onDestroy() {
  // The callback holds this window, so it must be taken back before the window is gone.
  if (auto* notices = world().root().get<Notices>()) notices->changed = nullptr;
}

void NoticeWindow::Close_Notice() {
  Notices::Instance().waiting.pop_front();
  present(object(), {{"noticeWindow", false}});
  showFirst();
}

void NoticeWindow::showFirst() {
  const auto& waiting = Notices::Instance().waiting;
  if (!waiting.empty()) present(object(), {{"noticeText", waiting.front()}, {"noticeWindow", true}});
}

}  // namespace mirewell
