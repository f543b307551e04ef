/*
 * Uploads the whole game as one text, to a place for each installation after a login and to the
 * manual place when the player asks. The manual path then adds an object named after the player's
 * code, and isUploadedCode asks for just that object. Day counters in the save space the uploads
 * out; they are set here only after success. The note for the clipboard is plain text, whose
 * labels the writer and the reader share.
 */
#include "backend/cloud_save.h"

#include <algorithm>
#include <sstream>

#include "backend/sign_in.h"
#include "core/log_sink.h"
#include "engine/log.h"
#include "engine/world.h"
#include "records/christmas_mission_data.h"
#include "records/cloud_copy.h"
#include "records/menu_data.h"
#include "records/others_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

constexpr size_t shortestCode = 8, longestCode = 24;
constexpr int daysBetweenUploads = 2, daysBetweenBackups = 3;
constexpr const char* noteLabels[] = {"ユーザーID:", "パスワード:", "引継ぎコード:"};

// Place and text are copied into the call and not moved, so that the lambda can run again with the
// same contents.
Task<Result<>> upload(CloudPlace place, std::string text) {
  co_return co_await asPlayer([&](BackendService& service, GameSession session) {
    return service.upload(place.namespaceName, std::move(session), place.objectName, text);
  });
}

Task<bool> UploadToGS2(CloudPlace place) {
  const auto& [space, name] = place;
  const Result<> done = co_await upload(place, CreateAllSaveDataInstance());
  if (done) {
    logInfo("Upload Success: [" + space + "] " + name);
  } else {
    BacktraceLogger::LogWithRCValue("[ALERT][BackupFail] Upload Failed (" + space + "/" + name +
                                    "): " + done.message());
  }
  co_return static_cast<bool>(done);
}

// A game that looks damaged must not replace the last good backup. It is set aside for support.
Task<> ExecuteAutoSaveSequence() {
  const DataHealth health = CheckSaveDataHealth();
  const std::string user = "User:" + saved<ShopData>().gs2AccountUserID, reason = " Reason:" + health.reason;
  if (health.state == DataHealthState::Corrupted) {
    logError("[AutoSave FAILURE] データ異常を検知! " + user + reason);
    // The time in the name keeps copies from different seconds apart. The waiting days stay as
    // they are, whatever comes of this upload.
    co_await UploadToGS2({damagedGames, localText(World::current().clock.now(), "Corrupted_%Y%m%d_%H%M%S")});
  } else if (health.state == DataHealthState::NewUser) {
    logInfo("[AutoSave Skip] 新規ユーザー(日数不足)のためスキップ。" + user + reason);
  } else if (saved<OthersData>().autoBackUpWaitingDays >= daysBetweenBackups) {
    logInfo("[AutoSave] 正常データを保存します。" + user);
    const auto& [space, name] = automaticCopies;
    // A failed upload leaves the waiting days alone, so that the next login tries again: 2 is too
    // early, 3 uploads, and success brings them to 0.
    if (!co_await UploadToGS2({space, name + "_" + saved<ShopData>().installation})) co_return;
    saved<OthersData>().autoBackUpWaitingDays = 0;
    saveSoon();
  }
}

const bool backsUp = onLogin(LoginTurn::CloudSave, [](const Login&) { launch(ExecuteAutoSaveSequence()); });

}  // namespace

CloudPlace placeOfCode(const std::string& code) {
  constexpr std::string_view digits = "0123456789abcdef";
  std::string name;
  // Two hex digits stand for each byte: "A/" is 0x41 0x2f and becomes "412f", so no slash gets
  // into the name. The byte must be unsigned, because a negative char from Japanese text would
  // index in front of the digits.
  for (const unsigned char byte : code) name += {digits[byte / 16], digits[byte % 16]};
  return {"TakeOverCode", name};
}

size_t countCharacters(const std::string& text) {
  // Counts the UTF-8 bytes that begin a character: あ is e3 81 82, and only e3 is not of the form
  // 10xxxxxx, so three bytes count as 1.
  return static_cast<size_t>(std::ranges::count_if(text, [](char byte) { return (byte & 0xc0) != 0x80; }));
}

bool isTakeOverCode(const std::string& code) {
  return countCharacters(code) >= shortestCode && countCharacters(code) <= longestCode;
}

Task<bool> isUploadedCode(std::string code) {
  const auto [space, name] = placeOfCode(code);
  const auto found = co_await asPlayer(
      [&](BackendService& service, GameSession session) { return service.download(space, std::move(session), name); });
  co_return static_cast<bool>(found);
}

int daysUntilUpload() { return std::max(0, saved<MenuData>().daysLeftForUpload); }

Task<bool> UploadAllDataTogether(std::string code) {
  if (!co_await UploadToGS2(manualCopy)) co_return false;
  // The save goes first, so that a new code does not stand before its save does. If the code
  // fails, the manual copy is already replaced, but no waiting time begins and the player can try
  // again at once.
  if (const Result<> done = co_await upload(placeOfCode(code), R"({"pw_Certification":true})"); !done) {
    logError(saved<ShopData>().gs2AccountUserID + " アップロード失敗: " + done.message());
    co_return false;
  }
  // These follow the upload, so the copy in the cloud still holds the values from before it.
  saved<MenuData>().daysLeftForUpload = daysBetweenUploads;
  saved<MenuData>().daysSinceTakeOverDataCreation = 0;
  saved<ChristmasMissionData>().thisSeason().mission(ChristmasMission::DataBackUp).cleared = true;
  saveSoon();
  co_return true;
}

std::string textOf(const TakeOverNote& note) {
  const auto& [id, password, code] = noteLabels;
  return std::string(id) + "\n" + note.account.userId + "\n" + password + "\n" + note.account.password + "\n" + code +
         "\n" + note.code;
}

std::optional<TakeOverNote> readTakeOverNote(const std::string& text) {
  std::istringstream lines(text);
  const auto nextLine = [&] {
    std::string line;
    // Past the end of the text the line stays empty: a missing label then fails the comparison,
    // while a missing last value passes as an empty code.
    std::getline(lines, line);
    if (line.ends_with('\r')) line.pop_back();
    return line;
  };
  std::vector<std::string> values;
  for (const char* label : noteLabels) {
    if (nextLine() != label) return std::nullopt;
    values.push_back(nextLine());
  }
  return TakeOverNote{{values[0], values[1]}, values[2]};
}

}  // namespace mirewell
