// Loads every save record at the start, and keeps the game from writing when one of them is damaged.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene_singleton.h"
#include "records/save_record.h"

namespace mirewell {

class DraftGame;

class PlayerDataManager : public SceneSingleton<PlayerDataManager> {
 public:
  // Set when a record has files but none of them can be read. Nothing is written then, so that nothing is lost.
  bool IsSaveCorruptionDetected() const { return corrupted_; }

  // Lets saves under way end, deletes every save file and starts a new game. False when a file could not be deleted;
  // the game then stays as it is. To be launched. A deletion that is cut off is finished at the next start.
  Task<bool> startAnew();
  // Puts another game in the place of this one, also of a damaged one, in one save. False when it could not be written;
  // the game then stays as it is. To be launched.
  Task<bool> replaceWith(DraftGame game);

  void awake() override;
  void onDestroy() override;

 private:
  bool loadAll();
  bool loadEach();
  void startMissing(const std::vector<PlayerDataBase*>& missing);
  void ShowSaveCorruptionErrorAndStop(const std::string& dataTypeName);
  Task<> probeSaveLibrary();
  std::vector<std::string> mainFiles() const;

  std::unique_ptr<SaveRecords> records_;
  bool corrupted_ = false;
};

// A repair that needs several records or a feature's rules runs after all records are loaded or taken over, and again
// after a new game has begun. Repairs run in any order, so none may count on another. What they change is saved.
bool repairAtStart(std::function<void()> repair);
void runRepairs();

}  // namespace mirewell
