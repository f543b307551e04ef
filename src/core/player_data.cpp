/*
 * Carries the save records through the life of the game. At the start it reads them all, runs the
 * registered repairs and saves what these changed; a damaged record breaks this off, stops all
 * writing and shows the error panel. startAnew is the way out of that state: it deletes the files
 * and fills the records as for a new player. Deleting and probing run on pool threads with their
 * own copy of `files`, and their failures come back as text to be logged.
 */
#include "core/player_data.h"

#include <algorithm>
#include <iterator>
#include <map>

#include "core/log_sink.h"
#include "engine/log.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr const char* probeKey = "AccelerationKey";
constexpr const char* probeFile = "Acceleration";
constexpr const char* probeText = "acceleration";

// Being made at its first use, the list is there for whoever registers first. Repairs of the same
// order run in the order they were added.
std::multimap<int, std::function<void()>>& repairs() {
  static std::multimap<int, std::function<void()>> all;
  return all;
}

void runRepairs() {
  for (const auto& [order, repair] : repairs()) {
    // One failing repair is logged and does not keep the later ones from running.
    try {
      repair();
    } catch (const std::exception& error) {
      BacktraceLogger::LogWithRCValue("エラー詳細：" + std::string(error.what()));
    }
  }
}

}  // namespace

bool repairAtStart(int order, std::function<void()> repair) {
  repairs().emplace(order, std::move(repair));
  return true;
}

void PlayerDataManager::firstAwake() {
  records_ = std::make_unique<SaveRecords>(world().saveFolder);
  world().listen(*this, {.background = [this](bool background) { world().phone->keepAwake(!background); },
                         .quit = [this] { world().phone->keepAwake(false); },
                         .busy = [this] { return records_->saving(); }});
  world().phone->keepAwake(true);
  launch(probeSaveLibrary());
  // Loading ends at the first damaged record and leaves those after it unread, so repairs must not
  // work on them.
  if (!loadAll()) return;
  runRepairs();
  saveChangedRecords();
}

void PlayerDataManager::onDestroy() {
  SceneSingleton::onDestroy();
  // From here on SaveRecords::current() has nothing to return.
  records_.reset();
}

// A record without any file is a new player's, or one that this version of the game brought along.
bool PlayerDataManager::loadAll() {
  for (const auto& record : *records_) {
    switch (record->load()) {
      case PlayerDataBase::Loaded::Yes:
        break;
      case PlayerDataBase::Loaded::Missing:
        record->startNewGame();
        break;
      case PlayerDataBase::Loaded::Damaged:
        ShowSaveCorruptionErrorAndStop(record->name());
        return false;
    }
  }
  return true;
}

void PlayerDataManager::ShowSaveCorruptionErrorAndStop(const std::string& dataTypeName) {
  corrupted_ = records_->writingStopped = true;
  BacktraceLogger::LogWithRCValue(
      "[ALERT][SaveCorruption][CriticalLoss] " + dataTypeName +
      " の3段階フォールバック全滅・物理ファイル存在・空データ上書き回避。アプリ再起動を促す。");
  showCorruption();
}

void PlayerDataManager::showCorruption() {
  Object* canvas = world().find("TitleCanvas");
  if (Object* panel = canvas ? canvas->find("TitleSomeError") : nullptr) panel->show();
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

// After an ordinary start there is nothing to write.
Task<> PlayerDataManager::AllSave() {
  // The records go one after another, and each backup is made after its save, so that it copies
  // the new main file.
  for (const auto& record : *records_) {
    co_await record->SaveWithLockAsync();
    co_await record->CreateBackup();
  }
}

Task<bool> PlayerDataManager::startAnew() {
  // This keeps new saves from starting, and the loop below waits for those under way; otherwise
  // one could put a file back after its deletion.
  records_->writingStopped = true;
  while (records_->saving()) co_await nextStep();
  const auto failures = co_await onPool([files = records_->files, names = everyFile()] {
    std::vector<std::string> all;
    for (const std::string& name : names) {
      // Each file is tried on its own, so one that cannot be deleted does not spare the rest.
      try {
        files.remove(name);
      } catch (const std::exception& error) {
        all.push_back(error.what());
      }
    }
    return all;
  });
  for (const std::string& failure : failures) logError("セーブデータを削除できませんでした: " + failure);
  // If a file is left, the records keep what they hold in memory and no new game begins.
  if (failures.empty()) {
    corrupted_ = false;
    for (const auto& record : *records_) record->startNewGame();
    runRepairs();
  }
  // After a failure a corrupted save stays closed to writing, while a good one opens again and
  // AllSave writes back from memory what was deleted.
  records_->writingStopped = corrupted_;
  co_await AllSave();
  co_return failures.empty();
}

std::vector<std::string> PlayerDataManager::everyFile() const {
  std::vector<std::string> names;
  for (const std::string file : {"SaveFile.es3", "LimitedTimeEventSavePath"}) {  // of earlier versions of the game
    names.insert(names.end(), {file, file + "Temp", file + backupEnding});
  }
  for (const auto& record : *records_) std::ranges::copy(record->copies(), std::back_inserter(names));
  return names;
}

}  // namespace mirewell
