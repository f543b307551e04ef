#include "frame/notice_window.h"

#include "economy/notice.h"
#include "engine/lasting.h"

namespace mirewell {

void NoticeWindow::start() {
  lasting<Notices>().changed = [this] { showFirst(); };
  showFirst();
}

void NoticeWindow::onDestroy() {
  if (auto* notices = world().root().get<Notices>()) notices->changed = nullptr;
}

void NoticeWindow::Close_Notice() {
  lasting<Notices>().waiting.pop_front();
  present(object(), {{"noticeWindow", false}});
  showFirst();
}

void NoticeWindow::showFirst() {
  const auto& waiting = lasting<Notices>().waiting;
  if (!waiting.empty()) present(object(), {{"noticeText", waiting.front()}, {"noticeWindow", true}});
}

}  // namespace mirewell
