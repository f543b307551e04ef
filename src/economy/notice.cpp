/*
 * Queues messages for the screen, at most once per text while it waits, then calls the change hook
 * even for a repeat; failed saves queue one too.
 */
#include "economy/notice.h"

#include <algorithm>

#include "records/save_record.h"

namespace mirewell {
namespace {

const bool tellsOfFailedSaves = whenSavingFails([] {
  showNotice(
      "セーブできませんでした。\n端末の空き容量を確かめてください。\n遊んでいるあいだ、保存をくり返し試します。");
});

}  // namespace

void showNotice(const std::string& text) {
  Notices& notices = Notices::Instance();
  if (std::ranges::count(notices.waiting, text) == 0) notices.waiting.push_back(text);
  if (notices.changed) notices.changed();
}

}  // namespace mirewell
