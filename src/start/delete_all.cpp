/*
 * Leads the player through three confirmations and then wipes the saved data. Run_AllDataDelete
 * moves the count and the page on together until the third OK launches the deletion, which ends on
 * a page for success or failure.
 */
#include "start/delete_all.h"

#include "core/diagnostics_services.h"
#include "engine/log.h"
#include "engine/world.h"
#include "records/player_data.h"

namespace mirewell {
namespace {

constexpr double secondsToResult = 0.2;

}  // namespace

// Sets every widget on each call, so a page never depends on the one before it.
void ALLDataDeleteDirector::show(Page page) {
  const bool first = page == Page::First, final = page == Page::Final, last = page == Page::Last;
  confirm_ALLDataDelete_1st->show(first);
  confirm_ALLDataDelete_Final->show(final);
  confirm_ALLDataDelete_Last->show(last);
  button_OK_Confirm->show(first || final);
  button_CloseConfirm->show(first || final);
  lastConfirmButton->object().show(last);
  button_Cancel_GreenLast->object().show(last);
  dataDeleteResult->show(page == Page::Deleted);
  dataDeleteFailure->show(page == Page::Failed);
  button_OKGreen->show(page == Page::Deleted || page == Page::Failed);
}

void ALLDataDeleteDirector::Open_ConfirmALLDataDeleteCanvas() {
  confirmCount = 0;
  show(Page::First);
  selectScreen->hide();
  confirmALLDataDeleteCanvas->show();
}

void ALLDataDeleteDirector::Run_AllDataDelete() {
  // The count goes 0, 1, 2: the first OK shows Final, the second Last, and the third deletes.
  if (confirmCount == 2) return launch(AllSaveDataDelete());
  show(++confirmCount == 1 ? Page::Final : Page::Last);
}

Task<> ALLDataDeleteDirector::AllSaveDataDelete() {
  // Both locks live until the task ends, so neither a second OK nor a cancel can cut in.
  const auto once = lastConfirmButton->lock(), noWayBack = button_Cancel_GreenLast->lock();
  const bool deleted = co_await PlayerDataManager::Instance().startAnew();
  // Only after success: a failed deletion leaves the diagnostics too.
  if (deleted) forgetDiagnostics(world().saveFolder);
  co_await seconds(secondsToResult);
  show(deleted ? Page::Deleted : Page::Failed);
  if (deleted) logInfo("全てのセーブデータの削除を実行しました");
}

void ALLDataDeleteDirector::Close_ConfirmCanvas() {
  if (!button_Cancel_GreenLast->pressable()) return;  // the deletion is under way
  confirmCount = 0;
  confirmALLDataDeleteCanvas->hide();
}

}  // namespace mirewell
