#include "core/save_record.h"

#include <map>

#include "core/log_sink.h"
#include "engine/log.h"

namespace mirewell {
namespace {

constexpr int mostTries = 3;
constexpr double secondsBetweenTries = 0.1;

std::map<int, RecordMaker>& makers() {
  static std::map<int, RecordMaker> all;
  return all;
}

SaveRecords* currentRecords = nullptr;

// What an attempt to write has to say. It is said on the main thread.
struct Attempt {
  bool written = false;
  std::string failure;
  std::vector<std::string> errors, sinkLines;
};

struct CopyNames {
  std::string key, main, temp;
};

Attempt writeCopies(const SaveFiles& files, const CopyNames& names, const std::string& json) {
  Attempt attempt;
  try {
    files.store(names.temp, names.key, json);
  } catch (const std::exception& error) {
    attempt.failure = error.what();
    attempt.errors.push_back(names.key + "の仮セーブが失敗しました。" + names.temp +
                             "を削除します。エラーメッセージは" + attempt.failure + "ユーザーIDは");
    files.remove(names.temp);
    return attempt;
  }
  bool readable = false;
  try {
    readable = files.hasKey(names.main, names.key);
  } catch (const std::exception&) {
  }
  if (readable) {
    try {
      files.backUp(names.main);
    } catch (const std::exception& error) {
      attempt.sinkLines.push_back("[Save] " + names.key +
                                  " の書き込み前 .bac コピー処理に失敗。Save自体は続行: " + error.what());
    }
  } else if (files.exists(names.main)) {
    attempt.sinkLines.push_back(
        "[ALERT][SaveCorruption][BackupSkipped] " + names.key +
        " の既存本セーブが復号失敗のため、書き込み前 .bac 上書きをスキップ（前世代 .bac を温存）");
  }
  try {
    files.rename(names.temp, names.main);
    attempt.written = true;
  } catch (const std::exception& error) {
    attempt.failure = error.what();
    attempt.sinkLines.push_back("[Save] " + names.key + " の本セーブが失敗しました。エラーメッセージは" +
                                attempt.failure);
  }
  return attempt;
}

std::string userId() { return logIdentity().userId; }

}  // namespace

bool registerRecord(int number, RecordMaker make) { return makers().emplace(number, make).second; }

SaveRecords::SaveRecords(const std::string& folder) : files(folder) {
  for (const auto& [number, make] : makers()) {
    records_.push_back(make());
    numbered_.at(static_cast<size_t>(number)) = records_.back().get();
  }
  currentRecords = this;
}

SaveRecords::~SaveRecords() { currentRecords = nullptr; }

SaveRecords& SaveRecords::current() { return *currentRecords; }

// --- saving ----------------------------------------------------------------------------------------------------------

Task<> PlayerDataBase::SaveWithLockAsync() {
  SaveRecords& records = SaveRecords::current();
  if (records.writingStopped) co_return;
  ++records.savesUnderWay;
  const std::shared_ptr<void> underWay(&records, [](SaveRecords* all) { --all->savesUnderWay; });
  const auto turn = co_await lock_.take();
  co_await SaveWithRetryAsync();
}

Task<> PlayerDataBase::SaveWithRetryAsync() {
  const SaveFiles files = SaveRecords::current().files;
  for (int number = 1; number <= mostTries; ++number) {
    const std::string json = ExportJson();
    const Attempt attempt = co_await onPool(
        [files, names = CopyNames{key_, path_, GetPathTemp()}, json] { return writeCopies(files, names, json); });
    for (const std::string& line : attempt.errors) logError(line + userId());
    for (const std::string& line : attempt.sinkLines) BacktraceLogger::LogWithRCValue(line);
    if (attempt.written) {
      onDisk_ = json;
      co_return;
    }
    BacktraceLogger::LogWithRCValue(fill("【{0}】セーブ失敗 ({1}/{2}) : {3}",
                                         {key_, std::to_string(number), std::to_string(mostTries), attempt.failure}));
    if (number < mostTries) co_await realSeconds(secondsBetweenTries);
  }
  BacktraceLogger::LogWithRCValue(
      fill("【{0}】セーブ失敗：最大リトライ回数 ({1}) を超えました", {key_, std::to_string(mostTries)}));
}

// --- what is on the disk ---------------------------------------------------------------------------------------------

std::string PlayerDataBase::ClassifyExistsError(const std::string& message) {
  struct Sign {
    const char* word;
    const char* kind;
  };
  constexpr Sign signs[] = {{"decrypt", "DecryptFailed"},
                            {"Sharing violation", "SharingViolation"},
                            {"Offset and length", "BinaryFormat"},
                            {"out of bounds", "BinaryFormat"},
                            {"Access", "AccessDenied"},
                            {"Permission", "AccessDenied"},
                            {"disk", "DiskFull"},
                            {"space", "DiskFull"}};
  if (message.empty()) return "Unknown";
  for (const auto& [word, kind] : signs) {
    if (message.find(word) != std::string::npos) return kind;
  }
  return "Other";
}

bool PlayerDataBase::holdsKey(const std::string& file, const char* check, const char* what) const {
  try {
    return SaveRecords::current().files.hasKey(file, key_);
  } catch (const std::exception& error) {
    BacktraceLogger::LogWithRCValue("[ALERT][SaveCorruption][" + std::string(check) + "][" +
                                    ClassifyExistsError(error.what()) + "] " + key_ + what + error.what());
    return false;
  }
}

bool PlayerDataBase::ExistsData() const {
  return holdsKey(path_, "ExistsData", " の本セーブ確認中に例外発生。仮セーブへフォールバックします。エラー: ");
}

bool PlayerDataBase::ExistsTempData() const {
  return holdsKey(GetPathTemp(), "ExistsTempData",
                  " の仮セーブ確認中に例外発生。バックアップへフォールバックします。エラー: ");
}

bool PlayerDataBase::ExistsBackupData() const {
  return holdsKey(GetPathBackup(), "ExistsBackupData", " のバックアップ確認中に例外発生。エラー: ");
}

bool PlayerDataBase::AnySaveFileExistsPhysically() const {
  const SaveFiles& files = SaveRecords::current().files;
  return files.exists(path_) || files.exists(GetPathTemp()) || files.exists(GetPathBackup());
}

bool PlayerDataBase::readFrom(const std::string& file, const char* failure) {
  try {
    onDisk_ = SaveRecords::current().files.load(file, key_);
    take(onDisk_);
    return true;
  } catch (const std::exception& error) {
    onDisk_.clear();
    logError(failure + std::string(error.what()) + "ユーザーIDは" + userId());
    return false;
  }
}

PlayerDataBase::Loaded PlayerDataBase::load() {
  if (ExistsData() && readFrom(path_, "本セーブからのロード時に次のエラーが発生しました : ")) return Loaded::Yes;
  if (ExistsTempData() && readFrom(GetPathTemp(), "仮セーブからのロード時に次のエラーが発生しました : ")) {
    logError(key_ + "の本セーブが存在しなかったため、仮セーブからロードしました。ユーザーIDは" + userId());
    onDisk_.clear();  // the main file is still to be written
    return Loaded::Yes;
  }
  // The backup takes the main file's place only once it has proved good.
  if (ExistsBackupData() && readFrom(GetPathBackup(), "本セーブからのロード時に次のエラーが発生しました : ")) {
    RestoreBackup();
    return Loaded::Yes;
  }
  return AnySaveFileExistsPhysically() ? Loaded::Damaged : Loaded::Missing;
}

void PlayerDataBase::RestoreBackup() {
  try {
    if (SaveRecords::current().files.restore(path_)) {
      logError(path_ + "の本セーブと仮セーブの破損を検知したため、バックアップから復元を行いました。ユーザーIDは" +
               userId());
    } else {
      logError("バックアップが存在しません。ユーザーIDは" + userId());
    }
  } catch (const std::exception& error) {
    logError("バックアップの復元に失敗しました: " + std::string(error.what()) + " ユーザーIDは" + userId());
  }
}

Task<> PlayerDataBase::CreateBackup() {
  std::string failure;
  try {
    co_await onPool([files = SaveRecords::current().files, file = path_, key = key_] {
      if (files.hasKey(file, key)) files.backUp(file);
    });
  } catch (const std::exception& error) {
    failure = error.what();
  }
  if (!failure.empty()) logError("ユーザーIDは" + userId() + "さんのバックアップの作成に失敗しました: " + failure);
}

void PlayerDataBase::deleteFiles() {
  for (const auto& file : {path_, GetPathTemp(), GetPathBackup()}) SaveRecords::current().files.remove(file);
  onDisk_.clear();
}

}  // namespace mirewell
