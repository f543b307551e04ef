/*
 * Keeps the list of record types, saves the records that changed and loads each from the best of
 * its three files. Types register themselves by number, and the SaveRecords constructor makes one
 * record of each. saveSoon() starts a write that exports all records, compares them with the text
 * last known to be on disk and commits the differences in one go on the pool. Loading tries the
 * main file, then the temporary one, then the backup, and tells a record that was never saved from
 * one that is damaged. The compared text, onDisk_, links the two halves: loading sets it and
 * saving updates it.
 */
#include "records/save_record.h"

#include <algorithm>
#include <map>

#include "core/log_sink.h"
#include "core/tables.h"
#include "engine/log.h"
#include "records/commit.h"
#include "records/told_values.h"

namespace mirewell {
namespace {

constexpr int mostTries = 3;
constexpr double secondsBetweenTries = 0.1, secondsToNextRound = 10;

struct Listed {
  const char* type;
  RecordMaker make;
};

// A multimap keeps two types with the same number, so that the check below can name both. Its
// order also makes the records stand by number.
std::multimap<int, Listed>& listed() {
  static std::multimap<int, Listed> all;
  return all;
}

// Equal numbers are neighbours in the multimap, so comparing each entry with the next finds any
// clash.
const bool everyRecordHasItsNumber = checkWithTheTables([] {
  const auto sameNumber = [](const auto& one, const auto& next) { return one.first == next.first; };
  const auto one = std::ranges::adjacent_find(listed(), sameNumber);
  if (one == listed().end()) return;
  throw std::logic_error(fill("{0} and {1} are both record {2}",
                              {one->second.type, std::next(one)->second.type, std::to_string(one->first)}));
});

// Set by the constructor and cleared by the destructor of SaveRecords; current() may be called
// only in between, since it dereferences this without a check.
SaveRecords* currentRecords = nullptr;

std::vector<std::function<void()>>& failureListeners() {
  static std::vector<std::function<void()>> all;
  return all;
}

std::string userId() { return logIdentity().userId; }

}  // namespace

bool registerRecord(const RecordNames& names, RecordMaker make) {
  listed().emplace(names.number, Listed{names.type, make});
  return true;
}

bool whenSavingFails(std::function<void()> listener) {
  failureListeners().push_back(std::move(listener));
  return true;
}

SaveRecords::SaveRecords(const std::string& folder) : files(folder) {
  for (const auto& [number, record] : listed()) {
    records_.push_back(record.make());
    // at() throws for a number outside the array instead of writing past its end.
    numbered_.at(static_cast<size_t>(number)) = records_.back().get();
  }
  currentRecords = this;
}

// Only keys and files are passed, without texts. load() passes over the main file of each record
// that the result names and begins with its temporary file.
void SaveRecords::finishLastSave() {
  std::vector<RecordFile> all;
  for (const auto& record : records_) all.push_back({record->names_.key, record->names_.file, ""});
  promised_ = finishCommit(files, all);
}

SaveRecords::~SaveRecords() { currentRecords = nullptr; }

SaveRecords& SaveRecords::current() { return *currentRecords; }

PlayerDataBase& SaveRecords::named(const std::string& name) const {
  const auto found = std::ranges::find(records_, name, &PlayerDataBase::name);
  if (found == records_.end()) throw std::runtime_error("no save record is called \"" + name + "\"");
  return **found;
}

// --- saving ----------------------------------------------------------------------------------------------------------

// The save goes on when whoever asked for it is gone, as a screen that the player closes at once.
void saveSoon() {
  SaveRecords& records = SaveRecords::current();
  // asked_ stays true until the write begins its work, so many calls in a row lead to one write.
  // writingStopped is tested first; otherwise asked_ would be set with no write to clear it, and
  // later saves would never start.
  if (!records.writingStopped && !std::exchange(records.asked_, true)) launch(records.write());
}

Task<bool> save() {
  saveSoon();
  const auto turns = SaveRecords::current().turns_;
  const auto afterTheWriting = co_await turns->take();
  // The answer is about the latest round of writing. It is also false while writing is stopped,
  // although writeChanged() itself reports true then.
  co_return !SaveRecords::current().failing_ && !SaveRecords::current().writingStopped;
}

Task<> SaveRecords::write() {
  const auto turns = turns_;
  const auto turn = co_await turns->take();
  co_await afterThis();
  // Cleared before the records are exported: a change made while the files are being written can
  // then ask for another write, as this one no longer includes it.
  asked_ = false;
  for (int attempt = 1; attempt <= mostTries; ++attempt) {
    if (attempt > 1) co_await realSeconds(secondsBetweenTries);
    if (co_await writeChanged(attempt)) {
      failing_ = false;
      co_return;
    }
  }
  // At most one delayed round waits at a time, even if further writes fail meanwhile.
  if (retrying_.done()) retrying_ = tryAgainLater();
  // Listeners hear of the first failed round only; failing_ has to be reset by a successful write
  // before they are called again.
  if (std::exchange(failing_, true)) co_return;
  for (const auto& listener : failureListeners()) listener();
}

Task<bool> SaveRecords::writeChanged(int attempt) {
  // Reported as success so that write() neither retries nor calls the failure listeners.
  if (writingStopped) co_return true;
  fillToldValues();
  std::vector<PlayerDataBase*> changed;
  const auto texts = std::make_shared<std::vector<RecordFile>>();
  for (const auto& record : records_) {
    std::string json = record->ExportJson();
    if (json == record->onDisk_) continue;
    changed.push_back(record.get());
    texts->push_back({record->names_.key, record->names_.file, std::move(json)});
  }
  if (changed.empty()) co_return true;

  // The pool works on the exported texts, so the game may go on changing records. onDisk_ then
  // receives the text that was written, not the present values, and a later change still shows as
  // a difference.
  const CommitOutcome outcome = co_await onPool([to = files, texts] { return commit(to, *texts); });
  for (const std::string& line : outcome.errors) logError(line + userId());
  for (const std::string& line : outcome.sinkLines) BacktraceLogger::LogWithRCValue(line);
  // After a failure nobody knows what the files hold.
  for (size_t i = 0; i < changed.size(); ++i)
    changed[i]->onDisk_ = outcome.written() ? std::move((*texts)[i].json) : "";
  if (outcome.written()) co_return true;

  const std::string key = outcome.failedKey, most = std::to_string(mostTries);
  BacktraceLogger::LogWithRCValue(
      fill("【{0}】セーブ失敗 ({1}/{2}) : {3}", {key, std::to_string(attempt), most, outcome.failure}));
  if (attempt == mostTries) {
    BacktraceLogger::LogWithRCValue(fill("【{0}】セーブ失敗：最大リトライ回数 ({1}) を超えました", {key, most}));
  }
  co_return false;
}

Task<> SaveRecords::tryAgainLater() {
  co_await realSeconds(secondsToNextRound);
  saveSoon();
}

// --- loading ---------------------------------------------------------------------------------------------------------

std::string PlayerDataBase::ClassifyExistsError(const std::string& message) {
  struct Sign {
    const char* word;
    const char* kind;
  };
  // The first sign found decides, and case matters: a message with both "Access" and "disk" is
  // AccessDenied, because that row comes earlier.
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

// One of a record's three files, with the words in which the log speaks of it.
struct PlayerDataBase::Copy {
  std::string file;
  const char *check, *checkFailed, *loadFailed;
};

PlayerDataBase::Read PlayerDataBase::read(const Copy& copy) {
  const SaveFiles& files = SaveRecords::current().files;
  std::string json;
  try {
    if (!files.hasKey(copy.file, names_.key)) return Read::No;
    json = files.load(copy.file, names_.key);
  } catch (const std::exception& error) {
    BacktraceLogger::LogWithRCValue(
        fill("[ALERT][SaveCorruption][{0}][{1}] {2}{3}{4}",
             {copy.check, ClassifyExistsError(error.what()), names_.key, copy.checkFailed, error.what()}));
    // A file damaged for good gives No, and load() goes on to an older copy. Any other error, such
    // as a file in use, gives NotNow: the main file may be fine later, and falling back would
    // replace newer progress with older.
    return dynamic_cast<const DamagedFile*>(&error) ? Read::No : Read::NotNow;
  }
  try {
    take(json);
  } catch (const std::exception& error) {
    logError(copy.loadFailed + std::string(error.what()) + "ユーザーIDは" + userId());
    return Read::No;
  }
  // Set only after take() has accepted the text, so the next save compares against what was really
  // loaded.
  onDisk_ = std::move(json);
  return Read::Yes;
}

// An older copy is taken only in place of one that is broken for good.
PlayerDataBase::Loaded PlayerDataBase::load() {
  const SaveRecords& records = SaveRecords::current();
  const Copy main{names_.file, "ExistsData", " の本セーブ確認中に例外発生。仮セーブへフォールバックします。エラー: ",
                  "本セーブからのロード時に次のエラーが発生しました : "};
  const Copy temp{tempOf(main.file), "ExistsTempData",
                  " の仮セーブ確認中に例外発生。バックアップへフォールバックします。エラー: ",
                  "仮セーブからのロード時に次のエラーが発生しました : "};
  const Copy backup{main.file + backupEnding, "ExistsBackupData",
                    " のバックアップ確認中に例外発生。エラー: ", main.loadFailed};

  // For a promised file the temporary copy holds the newer text, so the main file is not even
  // tried.
  const bool promised = std::ranges::count(records.promised_, main.file) > 0;
  Read result = promised ? Read::No : read(main);
  if (result == Read::No && (result = read(temp)) == Read::Yes) {
    logError(std::string(names_.key) + "の本セーブが存在しなかったため、仮セーブからロードしました。ユーザーIDは" +
             userId());
    // A promised main file was not read and is not known to be broken, so it stays in place.
    if (!promised) records.files.setAside(main.file);
    onDisk_.clear();  // the main file is still to be written
  }
  if (result == Read::No && (result = read(backup)) == Read::Yes) RestoreBackup();
  // NotNow also ends as Damaged, which stops writing instead of starting a new game over files
  // that exist.
  if (result != Read::No) return result == Read::Yes ? Loaded::Yes : Loaded::Damaged;

  const SaveFiles& files = records.files;
  const bool anyFile = files.exists(main.file) || files.exists(temp.file) || files.exists(backup.file);
  // Missing needs both: none of the three files is there and the record was never saved. If all
  // three have vanished after an earlier save, the record counts as damaged.
  return anyFile || wasSavedBefore(files, names_.key) ? Loaded::Damaged : Loaded::Missing;
}

// The record already holds the backup's values when this runs, so a failure is only logged and
// loading still succeeds.
void PlayerDataBase::RestoreBackup() {
  const SaveFiles& files = SaveRecords::current().files;
  const std::string file = names_.file;
  try {
    files.setAside(file);
    files.restore(file);
    logError(file + "の本セーブと仮セーブの破損を検知したため、バックアップから復元を行いました。ユーザーIDは" +
             userId());
  } catch (const std::exception& error) {
    logError("バックアップの復元に失敗しました: " + std::string(error.what()) + " ユーザーIDは" + userId());
  }
}

}  // namespace mirewell
