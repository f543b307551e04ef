/*
 * Runs the title's take-over from the entry window to the message about its result. The account
 * and code live in the input fields, which can be typed in, pasted from a note or, after a damaged
 * save, filled from the player's own shop record. `update` derives icons, masking and the button
 * from those fields, and `download` reads them again when it starts. The title is loaded anew once
 * the success message is closed.
 */
#include "start/take_over_screen.h"

#include "backend/cloud_save.h"
#include "engine/world.h"
#include "records/player_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

constexpr size_t userIdLength = 36, passwordLength = 32;
constexpr double secondsOfFullGauge = 0.5;  // a quick download would only flicker

std::string trimmed(std::string_view text) {
  // Passes repeat until one removes nothing, since different spaces can be mixed. "\t abc" loses
  // the tab in the first pass, the blank in the second, and the third ends the loop. The last kind
  // of space takes several bytes, hence strings and not characters.
  for (size_t before = 0; before != text.size();) {
    before = text.size();
    for (const std::string_view space : {" ", "\t", "\r", "\n", "　"}) {
      if (text.starts_with(space)) text.remove_prefix(space.size());
      if (text.ends_with(space)) text.remove_suffix(space.size());
    }
  }
  return std::string(text);
}

// There is no default, so that a compiler can warn of a new result without a case here. Failed
// leaves the switch for the general message.
const char* windowFor(TakeOverResult result) {
  switch (result) {
    case TakeOverResult::Done:
      return "DownloadSuccessScreen";
    case TakeOverResult::UnknownUser:
      return "IDErrorScreen";
    case TakeOverResult::WrongPassword:
      return "PasswordErrorScreen";
    case TakeOverResult::WrongCode:
      return "CodeErrorScreen";
    case TakeOverResult::LimitReached:
      return "limitOverScreen";
    case TakeOverResult::Failed:
      break;
  }
  return "DownloadFailedScreen";
}

}  // namespace

void TakeOverScreenDirector::Open_TakeOverInfoScreen() {
  if (PlayerDataManager::Instance().IsSaveCorruptionDetected()) fillInOwnAccount();
  showsPassword->set(false);
  present(object(), {{"selectScreen", false},
                     {"TitleSomeError", false},
                     {"takeOverInfoScreen", true},
                     {"inputInfoError_ID", false},
                     {"inputInfoError_PASS", false}});
  // Comes after the window is shown, as `update` does nothing while it is hidden.
  update();
}

// Who has lost the save has seldom noted them. The loading may have stopped before it came to this record.
void TakeOverScreenDirector::fillInOwnAccount() {
  // An ID already in the field is kept. Otherwise the shop record is loaded by itself, and its
  // account is used only if that succeeded.
  if (!inputField_ID->text().empty() || record<ShopData>().load() != PlayerDataBase::Loaded::Yes) return;
  inputField_ID->set(saved<ShopData>().gs2AccountUserID);
  inputField_PASS->set(saved<ShopData>().gs2AccountPass);
}

void TakeOverScreenDirector::update() {
  if (!takeOverInfoScreen->shown()) return;
  const std::string &password = inputField_PASS->text(), &code = inputField_TakeOverCode_Title->text();
  present(*takeOverInfoScreen, {{"penIcon_ID", inputField_ID->text().empty()},
                                {"penIcon_Pass", password.empty()},
                                {"penIcon_Code", code.empty()}});
  inputField_PASS->masked = !showsPassword->on();
  // Only the code decides here; ID and password are checked when the download starts, which the
  // one without a code needs as well.
  button_ExecutionTakeOver->setPressable(isTakeOverCode(code));
}

void TakeOverScreenDirector::PasteTakeOverNote() {
  const auto note = readTakeOverNote(world().phone->clipboard());
  // Without a readable note the fields stay as they are and only the hint appears.
  if (!note) return part(object(), "nothingToPaste").show();
  inputField_ID->set(note->account.userId);
  inputField_PASS->set(note->account.password);
  inputField_TakeOverCode_Title->set(note->code);
  Open_TakeOverInfoScreen();
}

// Without a code the automatic save is asked for. Both entries are checked before returning, so
// that two short ones are marked together.
Task<> TakeOverScreenDirector::download(std::optional<std::string> code) {
  const Account account{trimmed(inputField_ID->text()), trimmed(inputField_PASS->text())};
  // The lengths are lower bounds, counted in characters after trimming: an ID of 35 is refused
  // here, one of 36 or more goes on to the download.
  const bool shortId = countCharacters(account.userId) < userIdLength;
  const bool shortPassword = countCharacters(account.password) < passwordLength;
  present(object(), {{"inputInfoError_ID", shortId}, {"inputInfoError_PASS", shortPassword}});
  if (shortId || shortPassword) co_return;

  progress->set(0);
  processInDownload->show();
  const TakeOverResult result =
      co_await Run_SaveDataDownload({account, std::move(code), [this](double share) { progress->set(share); }});
  if (result == TakeOverResult::Done) {
    // The last reported share may lie below 1, so the gauge is filled before the short pause.
    progress->set(1);
    co_await realSeconds(secondsOfFullGauge);
  }
  processInDownload->hide();
  part(object(), windowFor(result)).show();
}

// Closes the entry window too, which leads back to the title.
void TakeOverScreenDirector::Button_CloseLimitOverScreen() {
  present(object(), {{"limitOverScreen", false}, {"takeOverInfoScreen", false}});
}

// The window stays until the new title takes its place, so that nothing else can be started meanwhile.
void TakeOverScreenDirector::Button_CloseDownloadSuccessScreen() { world().loadScene(world().scene())->allow(); }

}  // namespace mirewell
