// The title's take-over: asks for the account and the code, and tells what came of the download.
#pragma once

#include "backend/take_over.h"
#include "engine/widgets.h"

namespace mirewell {

// Both downloads run through the same coroutine and differ only in the code they hand it. The
// fields are read when a download starts, so a paste or a correction before that counts.
class TakeOverScreenDirector : public Component {
 public:
  void Open_TakeOverInfoScreen();
  void PasteTakeOverNote();
  // An empty field still gives a string and not nullopt, so this never turns into a download of
  // the automatic save.
  Task<> DataDownload_ManualSave() { return download(inputField_TakeOverCode_Title->text()); }
  Task<> DataDownloadFromAutoSave() { return download(std::nullopt); }
  void Button_CloseLimitOverScreen();
  void Button_CloseDownloadSuccessScreen();
  ACTIONS(Open_TakeOverInfoScreen, PasteTakeOverNote, DataDownload_ManualSave, DataDownloadFromAutoSave,
          Button_CloseLimitOverScreen, Button_CloseDownloadSuccessScreen)

  void update() override;

 private:
  void fillInOwnAccount();
  // `code` is taken by value because the coroutine goes on after its caller's argument is gone.
  Task<> download(std::optional<std::string> code);

  Wired<Object> takeOverInfoScreen{this, "takeOverInfoScreen"}, processInDownload{this, "processInDownload"};
  Wired<TextInput> inputField_ID{this, "inputField_ID"}, inputField_PASS{this, "inputField_PASS"};
  Wired<TextInput> inputField_TakeOverCode_Title{this, "inputField_TakeOverCode_Title"};
  // Wired under another name than the member's, so renaming one does not call for renaming the
  // other.
  Wired<Toggle> showsPassword{this, "showTypedPassword"};
  Wired<Button> button_ExecutionTakeOver{this, "button_ExecutionTakeOver"};
  Wired<Gauge> progress{this, "downloadProgress"};
};
COMPONENT(TakeOverScreenDirector);

}  // namespace mirewell
