// Two devices on one back end: uploads on the first, take-overs on the second.
#include "backend/cloud_save.h"

#include "backend/backend_test.h"
#include "backend/mail.h"
#include "backend/take_over.h"
#include "engine/files.h"
#include "records/camp_data.h"
#include "records/character_data.h"
#include "records/cloud_copy.h"
#include "records/currency_data.h"
#include "records/equipment_data.h"
#include "records/food_production_data.h"
#include "records/main_mission_data.h"
#include "records/menu_data.h"
#include "records/old_save.h"
#include "records/player_data.h"
#include "total_war/war_rewards.h"

namespace mirewell {
namespace {

namespace fs = std::filesystem;

// Nine characters, but 27 bytes in UTF-8: it is a valid code only because characters are counted.
constexpr const char* code = "ひみつのあいことば";
// More than 32 bits can hold, so an amount that is cut on its way through the copy shows up.
constexpr int64_t fortune = 5'000'000'123;
const LimitCounter takeOvers{"Limit_Datastore", "DatastoreCount", "DatastoreCount"};

class CloudSave : public BackendTest {
 protected:
  // Both devices find the back end in this folder. It lies apart from the save folder, so emptying
  // that for a new device leaves the uploads in place.
  CloudSave() { setenv("MIREWELL_BACKEND", backend_.path().c_str(), 1); }
  ~CloudSave() override { unsetenv("MIREWELL_BACKEND"); }

  void playFirstDevice() {
    startAndEnter();
    // Kept in the test, since the next device starts without these credentials and a take-over has
    // to type them.
    account = {shop().gs2AccountUserID, shop().gs2AccountPass};
    saved<CurrencyExpData>().totalStone = fortune;
    saved<CharacterData>().GetCharacterDataWithName("ツバキ")->is_Character_Get = true;
    saved<CampData>().GetCampMaterialDataWithName("ベリル")->value = 77;
    saved<FoodProductionData>().seatedCharacterNameModels.push_back({"ツバキ", 1});
    ArtifactData& artifacts = saved<ArtifactData>();
    for (const int number : {19, 3}) artifacts.GetArtifactData(number)->is_artifact_Get = true;
    afterLoad(artifacts);
    // Puts the acquired artifacts in an order that afterLoad did not give them, so a copy that
    // loses the order differs from the first.
    std::ranges::reverse(artifacts.ArtifactDatas_Acquired);
  }
  void uploadAndMoveOn() {
    playFirstDevice();
    ASSERT_TRUE(finish(UploadAllDataTogether(code)));
    toNewDevice();
  }
  // The game is closed before its files go, so that it cannot write into the emptied folder. It is
  // started but not entered; `account` still holds the first device's credentials.
  void toNewDevice() {
    close();
    for (const auto& entry : fs::directory_iterator(saveFolder())) fs::remove_all(entry);
    start();
    advance(0.1);
  }
  // Without a code, nullopt asks for the automatic backup instead of the manual copy.
  TakeOverResult takeOver(std::optional<std::string> with = code) {
    return finish(Run_SaveDataDownload({account, with}));
  }

  // Reads the store directly, past the game, always under the first device's account unless a test
  // replaces `account`.
  std::string stored(const CloudPlace& at) { return store().download(at.namespaceName, account.userId, at.objectName); }
  void put(const CloudPlace& at, const std::string& text) {
    store().upload(at.namespaceName, account.userId, at.objectName, text);
  }
  // Joins the JSON of all current records, so one comparison shows whether a failed take-over
  // changed anything.
  static std::string wholeGame() {
    std::string all;
    for (const auto& record : SaveRecords::current()) all += record->ExportJson();
    return all;
  }

  Account account;

 private:
  ScratchFolder backend_;
};

TEST_F(CloudSave, AGameMovesToAnotherDevice) {
  playFirstDevice();
  tap("menuButton");
  tap("button_SaveDataProtectionTab_Grayout");
  EXPECT_EQ(text("password_TMP"), std::string(32, '*'));
  Player(world()).type("inputField_TakeOverCode_Menu", code);
  advance(0.5);
  tap("button_ExecutionUpload");
  advance(1);
  tap("Button_OpenUploadCompleteWindow");
  tap("Button_CloseUploadCompleteWindow");
  EXPECT_EQ(text("days_TMP"), "2");
  EXPECT_FALSE(shown("button_ExecutionUpload"));
  // Taken before the device changes, because the clipboard, the copy and the installation are
  // compared with what the second device has.
  const std::string note = phone().clipboard(), copy = stored(manualCopy), installation = shop().installation;
  EXPECT_EQ(note, "ユーザーID:\n" + account.userId + "\nパスワード:\n" + account.password + "\n引継ぎコード:\n" + code);
  // The uploaded copy must not carry the password of the account it belongs to.
  EXPECT_EQ(copy.find(account.password), std::string::npos);
  const auto before = saved<CharacterData>().CharacterDatas;
  saved<MenuData>().daysLeftForUpload = 0;
  advance(0.1);
  EXPECT_FALSE(shown("daysLeft"));

  toNewDevice();
  // An old save left on the device has to be gone after the take-over, or it could compete with
  // the game that was moved.
  replaceFile(saveFolder() + "/" + oldSaveFile, "{}");
  phone().copyToClipboard(note);
  for (const char* target : {"Open_SelectScreen", "Open_TakeOverInfoScreen", "DataDownloadFromAutoSave"}) tap(target);
  // The automatic download was asked for with both fields empty, so both are marked.
  EXPECT_TRUE(shown("inputInfoError_ID") && shown("inputInfoError_PASS"));
  tap("PasteTakeOverNote");
  tap("button_ExecutionTakeOver");
  advance(2);
  tap("Button_CloseDownloadSuccessScreen");
  advance(0.5);
  EXPECT_FALSE(shown("takeOverInfoScreen"));
  EXPECT_FALSE(fs::exists(saveFolder() + "/" + oldSaveFile));

  // Starts again so that the comparisons see what was written to disk and not just what the
  // take-over left in memory.
  start();
  EXPECT_EQ(CreateAllSaveDataInstance(), copy);
  EXPECT_TRUE(std::ranges::equal(saved<CharacterData>().CharacterDatas, before, {}, &CharacterModel::longRangeChara_Ray,
                                 &CharacterModel::longRangeChara_Ray));
  EXPECT_EQ(shop().gs2AccountPass, account.password);
  // The account moves but the installation does not: the back end tells devices apart by it when
  // it returns undelivered withdrawals.
  EXPECT_NE(shop().installation, installation);
  // The second device was never entered before the take-over, so it made no account of its own.
  EXPECT_EQ(store().userIds().size(), 1u);
  EXPECT_EQ(store().readCounter(takeOvers, account.userId), 1);
  EXPECT_EQ(logged(account.password), 0u);
}

TEST_F(CloudSave, TheScreenSaysWhyATakeOverFailed) {
  uploadAndMoveOn();
  const std::string own = wholeGame();
  // Each row names the one window that must open, what is typed, what is done to the back end
  // first, and whether the player gets back to the input screen. The changes to the back end stay
  // for later rows, so the limit comes last.
  const struct {
    const char* window;
    TakeOverNote typed;
    std::function<void()> before = [] {};
    bool mayTryAgain = true;
  } failures[] = {
      {"IDErrorScreen", {{std::string(36, '0'), account.password}, code}},
      {"PasswordErrorScreen", {{account.userId, std::string(32, 'x')}, code}},
      {"CodeErrorScreen", {account, "ちがうあいことば"}},
      {"DownloadFailedScreen", {account, code}, [&] { put(manualCopy, "{}"); }},
      {"limitOverScreen", {account, code}, [&] { store().countUp(takeOvers, account.userId, 15, 15); }, false},
  };
  tap("Open_SelectScreen");
  tap("Open_TakeOverInfoScreen");
  for (const auto& [window, typed, before, mayTryAgain] : failures) {
    SCOPED_TRACE(window);
    before();
    phone().copyToClipboard(textOf(typed));
    for (const char* target : {"PasteTakeOverNote", "button_ExecutionTakeOver"}) {
      tap(target);
      advance(1);
    }
    // Checks the other windows too, so that one left open from an earlier row is noticed.
    for (const auto& other : failures) EXPECT_EQ(shown(other.window), other.window == window) << other.window;
    EXPECT_FALSE(shown("processInDownload"));
    world().key(World::Key::Back);
    advance(1);
    EXPECT_FALSE(shown(window));
    EXPECT_EQ(shown("takeOverInfoScreen"), mayTryAgain);
    EXPECT_EQ(wholeGame(), own);
  }
}

TEST_F(CloudSave, TheCopyButtonHandsOutNoCodeThatOpensNothing) {
  playFirstDevice();
  tap("menuButton");
  tap("button_SaveDataProtectionTab_Grayout");
  const auto copyWith = [&](const std::string& typed) {
    part<TextInput>(world().root(), "inputField_TakeOverCode_Menu").set(typed);
    advance(0.5);
    EXPECT_EQ(shown("codeIsNotKept"), typed.empty());
    EXPECT_EQ(text("button_CopyToClipboard"), typed.empty() ? "IDとパスワードをコピー" : "3つをコピー");
    // Emptied first, so that the text of an earlier copy cannot pass for a new one.
    phone().copyToClipboard("");
    tap("button_CopyToClipboard");
    advance(0.5);
    if (!shown("unknownCodeWindow")) return phone().clipboard();
    world().key(World::Key::Back);
    // The clipboard is put in front, so a bare "unknown" proves that nothing was copied beside the
    // warning.
    return phone().clipboard() + "unknown";
  };
  EXPECT_EQ(copyWith(""), textOf({account, ""}));
  // Nothing has been uploaded yet, so even a well-formed code opens nothing.
  EXPECT_EQ(copyWith(code), "unknown");
  ASSERT_TRUE(finish(UploadAllDataTogether(code)));
  EXPECT_EQ(copyWith("ちがうあいことば"), "unknown");
  EXPECT_EQ(copyWith(code), textOf({account, code}));
}

TEST_F(CloudSave, AFailedUploadStartsNoWait) {
  playFirstDevice();
  store().failNext("upload", Trouble::Refused);
  EXPECT_FALSE(finish(UploadAllDataTogether(code)));
  // The first attempt was refused by the back end; this one loses its connection on the way.
  auto halfWay = UploadAllDataTogether(code);
  // The pool works in order, so the line is cut after the game is up and before the code is asked for.
  launch([](BackendStore cut) -> Task<> { co_await onPool([&] { cut.setOffline(true); }); }(store()));
  EXPECT_FALSE(finish(std::move(halfWay)));
  EXPECT_EQ(logged("アップロード失敗"), 1u);
  // The wait may begin only after a successful upload. Otherwise the player would be kept from
  // trying again without having a copy.
  EXPECT_LT(saved<MenuData>().daysLeftForUpload, 1);
}

TEST_F(CloudSave, AKillDuringTheUploadStartsNoWaitWithoutACode) {
  playFirstDevice();
  int kills = 0;
  // Each round lets the upload run one step further before the kill, until a round gets far enough
  // to start the wait. The limit of 60 keeps a broken upload from looping forever.
  for (; daysUntilUpload() == 0; ++kills) {
    ASSERT_LT(kills, 60);
    killAfter([&] {
      startAndEnter();
      launch([]() -> Task<> { co_await UploadAllDataTogether(code); }());
      step(kills);
    });
    start();
  }
  EXPECT_GT(kills, 2) << "no kill came in the midst of the upload";
  toNewDevice();
  // The wait has started, so the copy and its code must both be there, whatever step the last kill
  // hit.
  EXPECT_EQ(takeOver(), TakeOverResult::Done);
}

TEST_F(CloudSave, ACodeNamesNothingButItself) {
  playFirstDevice();
  ASSERT_TRUE(finish(UploadAllDataTogether(code)));
  toNewDevice();
  // The code is looked up among the stored objects, so the name of the copy itself must not be
  // accepted as one.
  EXPECT_EQ(takeOver(manualCopy.objectName), TakeOverResult::WrongCode);
  startAndEnter();
  // Now a second player, with an account made by startAndEnter, takes that name as a code.
  // `account` is still the first player's, for whom it must remain wrong.
  ASSERT_TRUE(finish(UploadAllDataTogether(manualCopy.objectName)));
  EXPECT_EQ(takeOver(manualCopy.objectName), TakeOverResult::WrongCode) << "another player's code";
  // Switches to the second player, whose copy must still be readable: storing the code must not
  // have overwritten it.
  account = {shop().gs2AccountUserID, shop().gs2AccountPass};
  EXPECT_NO_THROW(Deserialize_AllSaveData(stored(manualCopy)));
}

TEST_F(CloudSave, WhateverFailsLeavesTheDeviceItsOwnGame) {
  uploadAndMoveOn();
  const std::string own = wholeGame(), copy = stored(manualCopy);
  using enum TakeOverResult;
  EXPECT_EQ(takeOver("ちがうあいことば"), WrongCode);
  EXPECT_EQ(takeOver(std::nullopt), Failed) << "there is no automatic backup";
  EXPECT_EQ(finish(Run_SaveDataDownload({{account.userId, "wrong"}, code})), WrongPassword);
  EXPECT_EQ(finish(Run_SaveDataDownload({{"nobody", account.password}, code})), UnknownUser);
  for (const char* step : {"connect", "signIn", "readCounter"}) {
    store().failNext(step, Trouble::Offline);
    EXPECT_EQ(takeOver(), Failed) << step;
  }
  // A download that fails while a code is given is reported as a wrong code; without a code,
  // below, the same failure gives Failed.
  store().failNext("download", Trouble::Offline);
  EXPECT_EQ(takeOver(), WrongCode);
  // With an automatic copy in place, the failure below comes from the download and not from a
  // missing backup.
  put(automaticCopies, copy);
  store().failNext("download", Trouble::Offline);
  EXPECT_EQ(takeOver(std::nullopt), Failed);
  // Empty, without sections, cut in half, and with single sections null or empty. The last three
  // are still valid JSON, so parsing alone does not find them out.
  for (const std::string& broken :
       {std::string(), std::string("{}"), copy.substr(0, copy.size() / 2), withJsonAt(copy, "currencyData", "null"),
        withJsonAt(copy, "characterData", "{}"), withJsonAt(copy, "artifactData", "{}")}) {
    put(manualCopy, broken);
    EXPECT_EQ(takeOver(), Failed);
  }
  put(manualCopy, copy);
  // A folder that is not empty stands where the temporary file would be written, so this take-over
  // fails while saving, after a good download.
  fs::create_directories(saveFolder() + "/MenuSavePathTemp/in the way");
  EXPECT_EQ(takeOver(), Failed);
  EXPECT_EQ(wholeGame(), own);
  // The first comparison covered the game in memory; after a restart the same must hold for the
  // files.
  start();
  EXPECT_EQ(wholeGame(), own);
  // Failed attempts must not use up any of the limited take-overs.
  EXPECT_EQ(store().readCounter(takeOvers, account.userId), 0);
}

TEST_F(CloudSave, AKillAtAnyStepLeavesOneWholeGame) {
  uploadAndMoveOn();
  int kills = 0;
  // As with the upload, each round is killed one step later, until the account of the first device
  // has arrived.
  for (; shop().gs2AccountUserID.empty(); ++kills) {
    ASSERT_LT(kills, 60);
    killAfter([&] {
      start();
      // The account is a parameter and not a capture: the coroutine keeps its parameters, while
      // captures would end with the lambda at the end of this statement.
      launch([](Account typed) -> Task<> { co_await Run_SaveDataDownload({typed, code}); }(account));
      step(kills);
    });
    start();
    // The account tells which game the kill left. Stone and character must agree with it, since a
    // mixture would be half of each game.
    const bool moved = shop().gs2AccountUserID == account.userId;
    EXPECT_EQ(saved<CurrencyExpData>().totalStone == fortune, moved);
    EXPECT_EQ(saved<CharacterData>().GetCharacterDataWithName("ツバキ")->is_Character_Get, moved);
  }
  EXPECT_GT(kills, 2) << "no kill came in the midst of the take-over";
}

TEST_F(CloudSave, RescuesADamagedSaveAndKeepsNoBackupOfTheGameBefore) {
  uploadAndMoveOn();
  close();
  const std::string currency = saveFolder() + "/CurrencyExpSavePath";
  // The backup is damaged as well, or the game would recover from it and report no corruption.
  for (const char* ending : {"", ".bac"}) replaceFile(saveFolder() + "/CharacterSavePath" + ending, "rubbish");
  start();
  ASSERT_TRUE(PlayerDataManager::Instance().IsSaveCorruptionDetected());
  EXPECT_EQ(takeOver(), TakeOverResult::Done);
  EXPECT_FALSE(PlayerDataManager::Instance().IsSaveCorruptionDetected());
  close();
  // Only the main file is damaged now, so the next start uses the backup. It must already hold the
  // fortune and not the amount from before the take-over.
  replaceFile(currency, "rubbish");
  start();
  EXPECT_EQ(saved<CurrencyExpData>().totalStone, fortune);
}

TEST_F(CloudSave, FifteenTakeOvers) {
  uploadAndMoveOn();
  // With 14 counted, the next take-over is the fifteenth and still allowed; the one after it is
  // refused.
  store().countUp(takeOvers, account.userId, 14, 15);
  EXPECT_EQ(takeOver(), TakeOverResult::Done);
  EXPECT_EQ(takeOver(), TakeOverResult::LimitReached);
}

// The first device was cut off twice between opening a mail and its end: before the gift was saved, and after.
TEST_F(CloudSave, AMailThatIsReadIsCreditedOnce) {
  playFirstDevice();
  const auto mails = store().listMessages(mailNamespace, account.userId, 0);
  // Both mails are marked as read, but only the second is noted as credited. The first stands for
  // a gift that was never saved.
  for (const size_t opened : {0, 1}) store().readMessage(mailNamespace, account.userId, mails[opened].name);
  saved<ShopData>().creditedMails = {mails[1].name};
  ASSERT_TRUE(finish(UploadAllDataTogether(code)));
  toNewDevice();
  ASSERT_EQ(takeOver(), TakeOverResult::Done);
  enter();
  // Only the credited mail drops out; the one that was read without being credited is still
  // offered.
  EXPECT_EQ(text("mailBoxNotice"), std::to_string(mails.size() - 1));
  tap("Open_MailBox_Screen");
  tap("button_receive");
  advance(0.5);
  EXPECT_EQ(saved<CurrencyExpData>().free_RainbowCrystal, 1000);
  EXPECT_EQ(store().listMessages(mailNamespace, account.userId, 0).size(), mails.size() - 2);
  // Once the mail is gone from the back end, its note is no longer needed.
  EXPECT_TRUE(shop().creditedMails.empty());
}

TEST_F(CloudSave, AnOlderBackupMayLackItsLaterObjects) {
  playFirstDevice();
  const std::string copy = CreateAllSaveDataInstance(), space = manualCopy.namespaceName;
  // Older backups have no single copy: the code is an object of its own, and each section another.
  put({space, code}, R"({"pw_Certification":true})");
  for (const auto& [name, section, mayBeMissing] : olderObjects()) {
    // Leaves out what may be missing, and "Others" too, which may not. std::string makes this a
    // comparison of the text.
    if (!mayBeMissing && name != std::string("Others")) put({space, name}, jsonAt(copy, section));
  }
  toNewDevice();
  EXPECT_EQ(takeOver(), TakeOverResult::Failed);
  // The other objects were there, yet nothing of them may be taken over while a required one is
  // missing.
  EXPECT_EQ(saved<CurrencyExpData>().totalStone, 0);
  put({space, "Others"}, jsonAt(copy, "othersData"));
  EXPECT_EQ(takeOver(), TakeOverResult::Done);
  EXPECT_EQ(saved<CurrencyExpData>().totalStone, fortune);
  // The camp's object was left out, so the 77 of the first device give way to the value of a new
  // game.
  EXPECT_EQ(saved<CampData>().GetCampMaterialDataWithName("ベリル")->value, 0);
  EXPECT_EQ(saved<MenuData>().daysLeftForUpload, 2);
}

TEST_F(CloudSave, UnknownGearIsAddedOnceAndUnknownCharactersAreDropped) {
  start();
  std::string copy =
      withJsonAt(CreateAllSaveDataInstance(), "characterData.characterSerialData_List.0.cName", "名無し");
  for (const char* place : {"0", "1"}) {
    // Two rows get the same unknown number, 999. The pieces they replaced are filled in again from
    // the table, and 999 is added once: table size plus one.
    copy = withJsonAt(copy, std::string("equipmentData.equipmentDataModel_List.") + place + ".sNo", "999");
  }
  DraftGame game = Deserialize_AllSaveData(copy);
  // The unknown name is dropped and the character it replaced is filled in, so the size is that of
  // the table.
  EXPECT_EQ(game.of<CharacterData>().CharacterDatas.size(), characterTable().size());
  EXPECT_EQ(game.of<EquipmentData>().equipmentDatas.size(), equipmentTable().size() + 1);
  EXPECT_NE(game.of<EquipmentData>().GetEquipmentData(999), nullptr);
}

TEST_F(CloudSave, BacksUpByItselfWhatIsHealthyAndDue) {
  playFirstDevice();
  OthersData& others = saved<OthersData>();
  const auto signInOnDay = [&](int day, int waited) {
    others.totalLoginDays = day;
    others.autoBackUpWaitingDays = waited;
    finish(GS2GameManager::Instance().signIn(LoginReason::ReturnFromBackground));
    advance(0.5);
  };
  // Too early in the game, although the wait is over; the next call is late enough but has waited
  // a day too few.
  signInOnDay(2, 3);
  signInOnDay(14, 2);
  saved<MainMissionData>().rank_ReachNewFloorMission = 2;
  // From day 15 on a maximum stamina of 50 counts as a sign of a damaged game, so nothing is
  // uploaded.
  signInOnDay(15, 3);
  EXPECT_EQ(logged("Reason:StaminaMax(50) <= 50 (PlayDays(15) >= 15)"), 1u);
  store().failNext("upload", Trouble::Refused);
  signInOnDay(14, 3);
  // A refused upload leaves the wait as it was, so the next sign-in tries again.
  EXPECT_EQ(others.autoBackUpWaitingDays, 3);
  EXPECT_TRUE(store().listObjects("AutoBackUp", account.userId).empty());

  // The same day and wait as the refused attempt, this time with a working back end.
  signInOnDay(14, 3);
  EXPECT_EQ(others.autoBackUpWaitingDays, 0);
  toNewDevice();
  EXPECT_EQ(takeOver(std::nullopt), TakeOverResult::Done);
  EXPECT_EQ(saved<CurrencyExpData>().totalStone, fortune);
}

TEST_F(CloudSave, BacksUpWhoPlaysLittle) {
  startAndEnter();
  saved<OthersData>().mission(BookMission::RestorationArtifact).cleared = true;  // with the only artifact
  settleWar(saved<TotalWarData>(), 0);                                           // an army that scratched nobody
  // Late enough for the checks by play days to apply, with progress that is small but genuine.
  saved<OthersData>().totalLoginDays = 40;
  saved<OthersData>().autoBackUpWaitingDays = 3;
  finish(GS2GameManager::Instance().signIn(LoginReason::ReturnFromBackground));
  advance(0.5);
  EXPECT_EQ(saved<OthersData>().autoBackUpWaitingDays, 0);
  EXPECT_EQ(logged("[AutoSave FAILURE]"), 0u);
}

TEST_F(CloudSave, AnOldDeviceDoesNotReplaceTheCopyOfTheNewOne) {
  const ScratchFolder oldDevice;
  const auto backUpOnDay = [&](int day) {
    saved<OthersData>().totalLoginDays = day;
    saved<OthersData>().autoBackUpWaitingDays = 3;
    finish(GS2GameManager::Instance().signIn(LoginReason::ReturnFromBackground));
    advance(0.5);
    // The wait returns to 0 even for the old device below, whose copy must not win.
    ASSERT_EQ(saved<OthersData>().autoBackUpWaitingDays, 0);
  };
  playFirstDevice();
  backUpOnDay(10);
  // Closed before its files are copied, so that the old device is kept in a finished state;
  // started again because toNewDevice closes a running game.
  close();
  fs::copy(saveFolder(), oldDevice.path(), fs::copy_options::recursive);
  start();
  toNewDevice();
  ASSERT_EQ(takeOver(std::nullopt), TakeOverResult::Done);
  enter();
  // Twice the fortune marks the new device's copy, so the last take-over shows which of the two it
  // got.
  saved<CurrencyExpData>().totalStone = 2 * fortune;
  backUpOnDay(20);

  toNewDevice();
  close();
  // Puts the old device's files back, with the account they share and the play days from before
  // the move.
  fs::copy(oldDevice.path(), saveFolder(), fs::copy_options::recursive | fs::copy_options::overwrite_existing);
  startAndEnter();
  // Uploaded later than the copy of day 20, but from an earlier day of play. The take-over must
  // still bring the game of day 20.
  backUpOnDay(11);
  toNewDevice();
  ASSERT_EQ(takeOver(std::nullopt), TakeOverResult::Done);
  EXPECT_EQ(saved<CurrencyExpData>().totalStone, 2 * fortune);
}

TEST(TakeOverCode, HasEightTo24Characters) {
  // The remainder is shorthand for these four lengths: 8 and 24 are valid, 7 and 25 are not. It
  // does not mean that a length must be a multiple of 8.
  for (const size_t length : {7, 8, 24, 25}) EXPECT_EQ(isTakeOverCode(std::string(length, 'x')), length % 8 == 0);
  // Five characters but 15 bytes in UTF-8; counted in bytes, it would pass.
  EXPECT_FALSE(isTakeOverCode("あいうえお"));
}

}  // namespace
}  // namespace mirewell
