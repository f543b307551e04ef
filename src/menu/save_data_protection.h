// The menu's tab that protects the save: shows the account, and uploads the game under a take-over code.
#pragma once

#include "engine/widgets.h"

namespace mirewell {

class SaveDataPtorectionDirector : public Component {
 public:
  Task<> UploadSaveDataToGS2Datastore();
  void Button_OpenUploadCompleteWindow();
  Task<> Button_CopyToClipboard();
  ACTIONS(UploadSaveDataToGS2Datastore, Button_OpenUploadCompleteWindow, Button_CopyToClipboard)

  void onEnable() override;
  void update() override;

 private:
  void Run_CopyToClipboard(const std::string& code);

  Wired<TextInput> inputField_TakeOverCode_Menu{this, "inputField_TakeOverCode_Menu"};
  Wired<Toggle> showsPassword{this, "showPassword"};
  double copiedUntil_ = 0;  // in real seconds
};
COMPONENT(SaveDataPtorectionDirector);

}  // namespace mirewell
