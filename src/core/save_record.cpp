/*
 * Keeps each record on the disk as a main, a temporary and a backup file, and reads it back from
 * the first of them that proves good. A save passes from SaveWithLockAsync through a task of its
 * own to SaveWithRetryAsync, which exports the json and has a CopyWriter write it on a pool
 * thread. What the writer has to report travels back in an Outcome and is logged after it. Records
 * reach the files through SaveRecords::current(), so a SaveRecords must exist before one is loaded
 * or saved.
 */
#include "core/save_record.h"

#include <algorithm>
#include <map>

#include "core/log_sink.h"
#include "engine/log.h"

namespace mirewell {
namespace {

constexpr int mostTries = 3;
constexpr double secondsBetweenTries = 0.1;

// Sorted by number, so the records are made, loaded and saved in that order, whatever the order of
// registration.
std::map<int, RecordMaker>& makers() {
  static std::map<int, RecordMaker> all;
  return all;
}

SaveRecords* currentRecords = nullptr;

// How an attempt to write ended, with what it has to say on the main thread.
struct Outcome {
  bool written = false;
  std::string failure;
  // `errors` end where the player's id is to be added; `sinkLines` go through BacktraceLogger,
  // which adds it itself.
  std::vector<std::string> errors, sinkLines;
};

// Writes one record's copies on a pool thread. Whenever it is cut short, one good copy of the newest or the second
// newest state is left.
class CopyWriter {
 public:
  CopyWriter(SaveFiles files, std::string key, std::string main, std::string temp)
      : files_(std::move(files)), key_(std::move(key)), main_(std::move(main)), temp_(std::move(temp)) {}

  // With state 5 in the main file and 6 to be written, the temporary file gets 6, the backup gets
  // 5, and then the temporary file becomes the main one. If the first step fails, the main file
  // and the backup are not touched.
  Outcome write(const std::string& json) {
    // Asked once, before anything is written: it decides whether a failed temporary file may be
    // removed and whether the main file may become the backup.
    const bool mainIsGood = holdsKey(main_);
    if (writeTemp(json, mainIsGood)) {
      keepOldMain(mainIsGood);
      replaceMain();
    }
    return std::move(outcome_);
  }

 private:
  bool holdsKey(const std::string& file) const {
    try {
      return files_.hasKey(file, key_);
    } catch (const std::exception&) {
      // A file that cannot be read counts as one without the key; keepOldMain tells it from a
      // missing one by exists().
      return false;
    }
  }

  bool writeTemp(const std::string& json, bool mainIsGood) {
    try {
      files_.store(temp_, key_, json);
      return true;
    } catch (const std::exception& error) {
      outcome_.failure = error.what();
      outcome_.errors.push_back(key_ + "の仮セーブが失敗しました。" + temp_ + "を削除します。エラーメッセージは" +
                                error.what() + "ユーザーIDは");
      // Without a good main file an older temporary one may be the best copy there is.
      if (mainIsGood) remove(temp_);
      return false;
    }
  }

  // An unreadable main file must not replace the backup, which may be the last good copy. Trouble
  // here is only reported, and replaceMain still follows.
  void keepOldMain(bool isGood) {
    try {
      if (isGood) {
        files_.backUpReplaced(main_);
      } else if (files_.exists(main_)) {
        outcome_.sinkLines.push_back(
            "[ALERT][SaveCorruption][BackupSkipped] " + key_ +
            " の既存本セーブが復号失敗のため、書き込み前 .bac 上書きをスキップ（前世代 .bac を温存）");
      }
    } catch (const std::exception& error) {
      outcome_.sinkLines.push_back("[Save] " + key_ +
                                   " の書き込み前 .bac コピー処理に失敗。Save自体は続行: " + error.what());
    }
  }

  // After a failed rename `written` stays false and the caller tries again. If the main file was
  // removed here, the next try finds no good one, so writeTemp then leaves the temporary file in
  // place even when it fails.
  void replaceMain() {
    try {
      files_.rename(temp_, main_);
      outcome_.written = true;
    } catch (const std::exception& error) {
      outcome_.failure = error.what();
      outcome_.sinkLines.push_back("[Save] " + key_ + " の本セーブが失敗しました。" + main_ +
                                   "を削除します。エラーメッセージは" + error.what());
      // The next start then takes the temporary file, which is newer.
      if (holdsKey(temp_)) remove(main_);
    }
  }

  void remove(const std::string& file) const {
    try {
      files_.remove(file);
    } catch (const std::exception&) {
      // What stands in the way has been reported already.
    }
  }

  SaveFiles files_;
  std::string key_, main_, temp_;
  Outcome outcome_;
};

// Work that others may wait for, but that does not depend on them.
struct End {
  bool reached = false;
  std::coroutine_handle<> waiter;
  void come() {
    reached = true;
    // The waiter goes on through the task runner, not inside this call.
    if (waiter) Tasks::current().resume(waiter);
  }
};
class WaitForEnd {
 public:
  explicit WaitForEnd(std::shared_ptr<End> end) : end_(std::move(end)) {}
  // A copy's destructor would take the waiter off the shared End while the original still waits.
  WaitForEnd(const WaitForEnd&) = delete;
  // When the waiting coroutine is destroyed first, its handle must go too, or come() would resume
  // a frame that no longer exists.
  ~WaitForEnd() { end_->waiter = nullptr; }
  bool await_ready() const { return end_->reached; }
  void await_suspend(std::coroutine_handle<> waiter) { end_->waiter = waiter; }
  void await_resume() const {}

 private:
  std::shared_ptr<End> end_;
};

// Takes everything by value, as it outlives the call that launches it. A save that throws is
// logged here and still reaches come(), so the waiter is not left hanging.
Task<> finish(Task<> save, std::string key, std::shared_ptr<End> end) {
  std::string failure;
  try {
    co_await save;
  } catch (const std::exception& error) {
    failure = error.what();
  }
  if (!failure.empty()) {
    BacktraceLogger::LogWithRCValue(fill("セーブ処理でエラーが発生しました（キー：{0}）: {1}", {key, failure}));
  }
  end->come();
}

std::string userId() { return logIdentity().userId; }

}  // namespace

// False when the number is already taken; the first maker then stays.
bool registerRecord(int number, RecordMaker make) { return makers().emplace(number, make).second; }

SaveRecords::SaveRecords(const std::string& folder) : files(folder) {
  for (const auto& [number, make] : makers()) {
    records_.push_back(make());
    // These pointers lead to the records themselves, not into `records_`, so they hold while that
    // list grows.
    numbered_.at(static_cast<size_t>(number)) = records_.back().get();
  }
  currentRecords = this;
}

SaveRecords::~SaveRecords() { currentRecords = nullptr; }

SaveRecords& SaveRecords::current() { return *currentRecords; }

PlayerDataBase& SaveRecords::named(const std::string& name) const {
  const auto found = std::ranges::find(records_, name, &PlayerDataBase::name);
  if (found == records_.end()) throw std::runtime_error("no save record is called \"" + name + "\"");
  return **found;
}

bool SaveRecords::saving() const { return std::ranges::any_of(records_, &PlayerDataBase::saving); }

// --- saving ----------------------------------------------------------------------------------------------------------

// The save goes on when whoever asked for it is gone, as a screen that the player closes at once.
Task<> PlayerDataBase::SaveWithLockAsync() {
  // Asked only on entry: a save already launched goes on, so whoever sets the flag must also wait
  // until saving() is false.
  if (SaveRecords::current().writingStopped) co_return;
  // Shared by the save and its waiter, as either may end first.
  const auto end = std::make_shared<End>();
  launch(finish(SaveWithRetryAsync(), key_, end));
  co_await WaitForEnd(end);
}

Task<> PlayerDataBase::SaveWithRetryAsync() {
  // Keeps the record alive across the waits below, even when SaveRecords has let go of it.
  const auto self = shared_from_this();
  // Made before the first wait, with its own copy of the files and names, so the rest of the save
  // does not need SaveRecords::current().
  CopyWriter writer(SaveRecords::current().files, key_, path_, GetPathTemp());
  // Held until this coroutine ends. Two saves of one record would otherwise write the same
  // temporary file at once.
  const auto turn = co_await lock_.take();
  for (int number = 1; number <= mostTries; ++number) {
    // Exported after the turn has come, and again for each try, so a save that had to wait writes
    // the newest state.
    std::string json = ExportJson();
    // The lambda copies the writer, so each try starts with an empty Outcome.
    const Outcome outcome = co_await onPool([writer, json]() mutable { return writer.write(json); });
    for (const std::string& line : outcome.errors) logError(line + userId());
    for (const std::string& line : outcome.sinkLines) BacktraceLogger::LogWithRCValue(line);
    if (outcome.written) {
      // Takes the text that was written, not the present state: the record may have changed while
      // the pool thread was writing.
      onDisk_ = std::move(json);
      co_return;
    }
    BacktraceLogger::LogWithRCValue(fill("【{0}】セーブ失敗 ({1}/{2}) : {3}",
                                         {key_, std::to_string(number), std::to_string(mostTries), outcome.failure}));
    if (number < mostTries) co_await realSeconds(secondsBetweenTries);
  }
  // Giving up throws nothing. The caller goes on as after a success, and `onDisk_` keeps the older
  // text.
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
  // The first match wins and case counts: "Access to the disk failed" is AccessDenied, as "Access"
  // stands before "disk".
  for (const auto& [word, kind] : signs) {
    if (message.find(word) != std::string::npos) return kind;
  }
  return "Other";
}

bool PlayerDataBase::holdsKey(const std::string& file, const char* check, const char* what) const {
  try {
    return SaveRecords::current().files.hasKey(file, key_);
  } catch (const std::exception& error) {
    // An exception counts as "not there", so load() goes on to the next copy, but its kind is put
    // into the log line.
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
  return std::ranges::any_of(copies(), [&](const std::string& file) { return files.exists(file); });
}

bool PlayerDataBase::readFrom(const std::string& file, const char* failure) {
  try {
    onDisk_ = SaveRecords::current().files.load(file, key_);
    // A text that can be read but makes take() throw is a failure too, and load() tries the next
    // copy.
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
    // With `onDisk_` empty the record no longer matches what it read, which lets
    // saveChangedRecords write it.
    onDisk_.clear();  // the main file is still to be written
    return Loaded::Yes;
  }
  // The backup takes the main file's place only once it has proved good.
  if (ExistsBackupData() && readFrom(GetPathBackup(), "本セーブからのロード時に次のエラーが発生しました : ")) {
    // The record is already filled from the backup, so a restore that fails is logged and loading
    // still succeeds.
    RestoreBackup();
    return Loaded::Yes;
  }
  // No copy was good. If a file exists all the same, the record must not pass for a new player's,
  // whose empty data would be written over it.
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
      // A main file without a readable key is not copied, so it cannot replace a good backup.
      if (files.hasKey(file, key)) files.backUp(file);
    });
  } catch (const std::exception& error) {
    failure = error.what();
  }
  if (!failure.empty()) logError("ユーザーIDは" + userId() + "さんのバックアップの作成に失敗しました: " + failure);
}

void saveChangedRecords() {
  for (const auto& record : SaveRecords::current()) {
    // Launched without waiting: different records save side by side, and each record's lock keeps
    // its own saves in line.
    if (record->changed()) launch(record->SaveWithLockAsync());
  }
}

}  // namespace mirewell
