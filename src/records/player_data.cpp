/*
 * Brings the save records into memory at the start and swaps the whole game for a new or another
 * one on request. At the start an interrupted deletion is finished first, then an interrupted
 * save, and only then are the records read; repairs and a save follow if none is damaged.
 * startAnew and replaceWith both stop writing, wait for the save under way, change the files on
 * the pool and then bring memory and files together again. The writingStopped flag of the records
 * keeps other saves out meanwhile, and it stays set for a damaged game.
 */
#include "records/player_data.h"

#include <algorithm>
#include <filesystem>

#include "core/log_sink.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/world.h"
#include "records/commit.h"
#include "records/draft_game.h"
#include "records/old_save.h"

namespace mirewell {
namespace {

constexpr const char* probeKey = "AccelerationKey";
constexpr const char* probeFile = "Acceleration";
constexpr const char* probeText = "acceleration";
constexpr const char* deletionMark = "DeleteAll";
constexpr const char* filesOfEarlierVersions[] = {oldSaveFile, "LimitedTimeEventSavePath"};

// A static inside a function exists from its first use, so repairAtStart may be called while the
// globals of other files are still being set up, in whatever order that happens.
std::vector<std::function<void()>>& repairs() {
  static std::vector<std::function<void()>> all;
  return all;
}

// The spare copies go first, so that what stands in the way is mostly met while the save is still whole. Throws.
void deleteSaves(const SaveFiles& files, const std::vector<std::string>& mainFiles) {
  // The mark is flushed before anything is removed and is itself removed last. A deletion that is
  // cut off therefore leaves it behind, and loadAll runs the whole deletion again.
  files.store(deletionMark, deletionMark, "");
  files.flush();
  files.remove(commitFile);
  for (const std::string& file : mainFiles) {
    for (const std::string& spare : {tempOf(file), file + backupEnding, file + asideEnding}) files.remove(spare);
  }
  files.remove(savedRecordsFile);
  for (const std::string& file : mainFiles) files.remove(file);
  files.flush();
  files.remove(deletionMark);
}

// No spare copy may bring a piece of the game before back. Throws.
void forgetGameBefore(const SaveFiles& files, const std::vector<RecordFile>& records) {
  for (const RecordFile& record : records) files.backUp(record.file, record.file);
  for (const std::string file : filesOfEarlierVersions) {
    for (const std::string& copy : {file, tempOf(file), file + backupEnding}) files.remove(copy);
  }
}

CommitOutcome commitAnotherGame(const SaveFiles& files, const std::vector<RecordFile>& records) {
  CommitOutcome outcome = commit(files, records);
  try {
    // After a failed commit the old copies are still needed to load the game before. If clearing
    // them fails, that only adds a log line, and the outcome still counts as written.
    if (outcome.written()) forgetGameBefore(files, records);
  } catch (const std::exception& error) {
    outcome.sinkLines.push_back("エラー詳細：" + std::string(error.what()));
  }
  return outcome;
}

}  // namespace

bool repairAtStart(std::function<void()> repair) {
  repairs().push_back(std::move(repair));
  return true;
}

void runRepairs() {
  for (const auto& repair : repairs()) {
    // Each repair has its own try, so one that throws does not keep the others from running.
    try {
      repair();
    } catch (const std::exception& error) {
      BacktraceLogger::LogWithRCValue("エラー詳細：" + std::string(error.what()));
    }
  }
}

void PlayerDataManager::awake() {
  // Must come first: the busy callback below uses records_, and each record's load() reaches it
  // through SaveRecords::current().
  records_ = std::make_unique<SaveRecords>(world().saveFolder);
  world().listen(*this,
                 {.quit = [this] { world().phone->keepAwake(false); }, .busy = [this] { return records_->saving(); }});
  world().phone->keepAwake(true);
  // With a damaged record nothing more happens here: repairs would work on a game that is only
  // partly loaded.
  if (!loadAll()) return;
  launch(probeSaveLibrary());
  runRepairs();
  saveSoon();
}

void PlayerDataManager::onDestroy() { records_.reset(); }

bool PlayerDataManager::loadAll() {
  try {
    if (records_->files.exists(deletionMark)) deleteSaves(records_->files, mainFiles());
    // Has to run before loadEach, because load() asks the list it fills which main files to pass
    // over.
    records_->finishLastSave();
    return loadEach();
  } catch (const std::exception& error) {
    ShowSaveCorruptionErrorAndStop(error.what());
    return false;
  }
}

bool PlayerDataManager::loadEach() {
  std::vector<PlayerDataBase*> missing;
  for (const auto& record : *records_) {
    switch (record->load()) {
      case PlayerDataBase::Loaded::Yes:
        break;
      case PlayerDataBase::Loaded::Missing:
        // Gives the record valid values at once; startMissing replaces them only if the old single
        // file has something for it.
        record->startNewGame();
        missing.push_back(record.get());
        break;
      case PlayerDataBase::Loaded::Damaged:
        ShowSaveCorruptionErrorAndStop(record->name());
        return false;
    }
  }
  startMissing(missing);
  return true;
}

// A record that was never saved is a new player's, one that this version of the game brought along, or still part of
// the first version's single file.
void PlayerDataManager::startMissing(const std::vector<PlayerDataBase*>& missing) {
  // Records with a higher number were never in the single file, so it is not opened when only
  // those are missing.
  const auto wasInOldFile = [](PlayerDataBase* record) { return record->names().number <= lastRecordOfOldSave; };
  if (std::ranges::none_of(missing, wasInOldFile) || !records_->files.exists(oldSaveFile)) return;
  const auto game = readOldSave(readFile(world().saveFolder + "/" + oldSaveFile));
  for (PlayerDataBase* record : missing) {
    if (const PlayerDataBase* old = game ? game->find(*record) : nullptr) record->take(old->ExportJson());
  }
}

void PlayerDataManager::ShowSaveCorruptionErrorAndStop(const std::string& dataTypeName) {
  // corrupted_ is what other code can ask about; writingStopped is what makes saveSoon() and
  // writeChanged() leave the files alone.
  corrupted_ = records_->writingStopped = true;
  BacktraceLogger::LogWithRCValue(
      "[ALERT][SaveCorruption][CriticalLoss] " + dataTypeName +
      " の3段階フォールバック全滅・物理ファイル存在・空データ上書き回避。アプリ再起動を促す。");
}

// Writes one value and reads it back, so that a folder that takes no saves is known from the log.
Task<> PlayerDataManager::probeSaveLibrary() {
  const std::string failure = co_await onPool([files = records_->files]() -> std::string {
    try {
      files.store(probeFile, probeKey, probeText);
      return files.load(probeFile, probeKey) == probeText ? "" : "read back something else";
    } catch (const std::exception& error) {
      return error.what();
    }
  });
  if (failure.empty()) co_return;
  logError("PlayerDataManagerのAccelerationでエラーが発生したため、削除します。エラーログは" + failure +
           "ユーザーIDは" + logIdentity().userId);
  co_await onPool([files = records_->files] { files.remove(probeFile); });
}

Task<bool> PlayerDataManager::startAnew() {
  // Set before the wait, so that no new write can start while the one under way comes to its end.
  records_->writingStopped = true;
  while (records_->saving()) co_await nextStep();
  const std::string failure =
      co_await onPool([files = records_->files, folder = world().saveFolder, names = mainFiles()]() -> std::string {
        try {
          deleteSaves(files, names);
          return "";
        } catch (const std::exception& error) {
          std::error_code ignored;
          // Without this the next start would find the mark and delete the game that the player
          // was told is kept. The error code keeps a second failure from throwing inside the
          // handler.
          std::filesystem::remove(folder + "/" + deletionMark, ignored);
          return error.what();
        }
      });
  if (failure.empty()) {
    corrupted_ = false;
    for (const auto& record : *records_) record->startNewGame();
    runRepairs();
  } else {
    logError("セーブデータを削除できませんでした: " + failure);
  }
  // After a successful deletion this allows writing again; after a failed one a damaged game stays
  // locked.
  records_->writingStopped = corrupted_;
  for (const auto& record : *records_) {
    // A deletion that failed halfway may have taken some files with it. Their records forget them,
    // so that the save below can write them again from memory.
    if (!records_->files.exists(record->names().file)) record->forgetFile();
  }
  co_await save();
  co_return failure.empty();
}

// The files come first and the records are read from them, so that both hold the same game whatever fails.
Task<bool> PlayerDataManager::replaceWith(DraftGame game) {
  // The records are read back from the files below, so the current game has to be in them in case
  // the other one cannot be written.
  co_await save();
  records_->writingStopped = true;
  while (records_->saving()) co_await nextStep();
  std::vector<RecordFile> texts;
  for (const auto& record : *records_) {
    const PlayerDataBase* draft = game.find(*record);
    // A record that the draft lacks starts as in a new game, so nothing of the present game is
    // mixed into the other one.
    if (!draft) record->startNewGame();
    texts.push_back({record->names().key, record->names().file, (draft ? *draft : *record).ExportJson()});
  }
  const CommitOutcome outcome =
      co_await onPool([files = records_->files, texts] { return commitAnotherGame(files, texts); });
  for (const std::string& line : outcome.sinkLines) BacktraceLogger::LogWithRCValue(line);
  if (!outcome.written()) logError("引き継いだデータを保存できませんでした: " + outcome.failure);

  if (!loadAll()) co_return false;
  const auto holds = [](const auto& record, const RecordFile& text) { return record->ExportJson() == text.json; };
  // A commit that reported a failure may still have taken effect once loadAll has finished it. The
  // loaded records are then compared with the intended texts by position, which works because
  // texts was filled in the order of records_.
  const bool replaced = outcome.written() || std::ranges::equal(*records_, texts, holds);  // it may count all the same
  corrupted_ = records_->writingStopped = false;
  runRepairs();
  co_await save();
  co_return replaced;
}

// Includes the files of earlier versions; if the old single file survived a deletion, startMissing
// would bring its game back at the next start.
std::vector<std::string> PlayerDataManager::mainFiles() const {
  std::vector<std::string> names(std::begin(filesOfEarlierVersions), std::end(filesOfEarlierVersions));
  for (const auto& record : *records_) names.push_back(record->names().file);
  return names;
}

}  // namespace mirewell
