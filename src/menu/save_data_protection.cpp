/*
 * Shows the account and lets the player upload the save under a code of their own. Each update
 * derives the fields and buttons anew from the record, the typed code and the days left, while the
 * upload and the copy button open their result windows themselves. Both build the clipboard text
 * in the same way, from id, password and code.
 */
#include "menu/save_data_protection.h"

#include "backend/cloud_save.h"
#include "engine/world.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

constexpr double secondsOfCopiedNotice = 2;

}  // namespace

void SaveDataPtorectionDirector::onEnable() {
  // The password is covered again at each opening, whatever was chosen before.
  showsPassword->set(false);
  copiedUntil_ = 0;
  update();
}

void SaveDataPtorectionDirector::update() {
  const ShopData& shop = saved<ShopData>();
  const std::string& code = inputField_TakeOverCode_Menu->text();
  const int days = daysUntilUpload();
  const bool allowed = days == 0;
  inputField_TakeOverCode_Menu->hint = allowed ? "好きな合言葉を決めてください" : "アップロードで決めたコード";
  // Of the missing-code hint, the upload button and the days left, exactly one shows: at 0 days
  // the code decides between the first two, at 3 days the third shows alone.
  present(object(),
          {{"userID_TMP", shop.gs2AccountUserID},
           {"password_TMP", showsPassword->on() ? shop.gs2AccountPass : std::string(shop.gs2AccountPass.size(), '*')},
           {"penIcon", code.empty()},
           {"needTakeOverCode", allowed && !isTakeOverCode(code)},
           {"button_ExecutionUpload", allowed && isTakeOverCode(code)},
           {"daysLeft", !allowed},
           {"days_TMP", days},
           {"codeIsNotKept", code.empty()},
           {"copyLabel", std::string(code.empty() ? "IDとパスワードをコピー" : "3つをコピー")},
           {"completeCopyToClipboard", world().clock.realSeconds() < copiedUntil_}});
}

Task<> SaveDataPtorectionDirector::UploadSaveDataToGS2Datastore() {
  // Copied, because the field can change during the upload; the clipboard then gets the code that
  // was used.
  const std::string code = inputField_TakeOverCode_Menu->text();
  present(object(), {{"processUpload_Parent", true}});
  const bool uploaded = co_await UploadAllDataTogether(code);
  if (uploaded) Run_CopyToClipboard(code);
  present(object(),
          {{"processUpload_Parent", false}, {"uploadSuccessWindow", uploaded}, {"uploadFailedWindow", !uploaded}});
}

void SaveDataPtorectionDirector::Button_OpenUploadCompleteWindow() {
  present(object(), {{"uploadSuccessWindow", false}, {"uploadCompleteWindow", true}});
}

// Only a code that opens something is worth keeping.
Task<> SaveDataPtorectionDirector::Button_CopyToClipboard() {
  const std::string code = inputField_TakeOverCode_Menu->text();
  // An empty field skips the lookup and still copies; an unknown code copies nothing.
  if (!code.empty() && !co_await isUploadedCode(code)) co_return present(object(), {{"unknownCodeWindow", true}});
  Run_CopyToClipboard(code);
  copiedUntil_ = world().clock.realSeconds() + secondsOfCopiedNotice;
}

void SaveDataPtorectionDirector::Run_CopyToClipboard(const std::string& code) {
  const ShopData& shop = saved<ShopData>();
  world().phone->copyToClipboard(textOf(TakeOverNote{{shop.gs2AccountUserID, shop.gs2AccountPass}, code}));
}

}  // namespace mirewell
