// Save records: the player's progress on the device. A record is a plain struct with one field list; this is how it is
// declared, reached and saved:
//
//   struct ShopData { ShopDataModel shopDataModel; };
//   void fields(Fields& f, ShopData& shop);
//   SAVE_RECORD(ShopData, 10, "ShopKey", "ShopSavePath");
//
//   saved<ShopData>().shopDataModel.lastLoginDate = today;
//   co_await save<ShopData>();
//
// Two functions may stand beside the struct:
//   void newGame(ShopData&)    what a new player owns, where the struct's own values are not enough
//   void afterLoad(ShopData&)  completes and repairs what was read; throws when it is beyond repair, and the copy then
//                              counts as unreadable. It also runs for a new game.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/json.h"
#include "engine/save_files.h"
#include "engine/task.h"

namespace mirewell {

// What every record can do. Each has three copies: the main file, a temporary one that a save writes first, and a
// backup.
class PlayerDataBase : public std::enable_shared_from_this<PlayerDataBase> {
 public:
  PlayerDataBase(int number, std::string name, std::string key, std::string path)
      : number_(number), name_(std::move(name)), key_(std::move(key)), path_(std::move(path)) {}
  PlayerDataBase(const PlayerDataBase&) = delete;
  virtual ~PlayerDataBase() = default;

  int number() const { return number_; }  // its place in the order of loading
  const std::string& name() const { return name_; }
  std::string GetPathTemp() const { return path_ + "Temp"; }
  std::string GetPathBackup() const { return path_ + backupEnding; }
  std::vector<std::string> copies() const { return {path_, GetPathTemp(), GetPathBackup()}; }

  // The one way a record is written: one save of a key at a time, each with the state it finds when its turn comes.
  // Done when the save is written, has failed after its tries, or was skipped since damaged saves must not be
  // overwritten. Nobody has to wait for it: once asked for, a save is made.
  Task<> SaveWithLockAsync();
  bool saving() const { return lock_.taken(); }

  // Takes the best copy there is. `Missing` when there is no file at all, `Damaged` when none can be read: then nothing
  // was changed.
  enum class Loaded { Yes, Missing, Damaged };
  Loaded load();
  // Puts the starting values of a new game in place of what is there.
  virtual void startNewGame() = 0;

  virtual std::string ExportJson() const = 0;
  // Whether the record differs from what its file held when it was last read or written.
  bool changed() const { return ExportJson() != onDisk_; }

  // All three look for the record's key; a file that cannot be read counts as having none and is logged.
  bool ExistsData() const;
  bool ExistsTempData() const;
  bool ExistsBackupData() const;
  bool AnySaveFileExistsPhysically() const;
  void RestoreBackup();
  Task<> CreateBackup();  // of a main file that can be read

  // The kind of an error of the existence checks, for the alerts.
  static std::string ClassifyExistsError(const std::string& message);

 protected:
  // Reads a text into the record; leaves the record alone and throws when that fails.
  virtual void take(const std::string& json) = 0;

 private:
  bool holdsKey(const std::string& file, const char* check, const char* what) const;
  bool readFrom(const std::string& file, const char* failure);
  Task<> SaveWithRetryAsync();

  int number_;
  std::string name_, key_, path_;
  std::string onDisk_;
  AsyncLock lock_;
};

template <class Data>
class SaveRecord final : public PlayerDataBase {
 public:
  using PlayerDataBase::PlayerDataBase;
  Data data;

  std::string ExportJson() const override { return toJson(data); }
  void startNewGame() override {
    Data fresh{};
    if constexpr (requires { newGame(fresh); }) newGame(fresh);
    complete(std::move(fresh));
  }

 private:
  void take(const std::string& json) override {
    Data read{};
    fromJson(json, read);
    complete(std::move(read));
  }
  void complete(Data&& fresh) {
    if constexpr (requires { afterLoad(fresh); }) afterLoad(fresh);
    data = std::move(fresh);
  }
};

// --- declaring and reaching ------------------------------------------------------------------------------------------

using RecordMaker = std::unique_ptr<PlayerDataBase> (*)();
bool registerRecord(int number, RecordMaker make);

// All records of one game, in the order of loading. Making it makes them the ones that `saved` and `record` give.
class SaveRecords {
 public:
  explicit SaveRecords(const std::string& folder);
  SaveRecords(const SaveRecords&) = delete;
  ~SaveRecords();
  static SaveRecords& current();

  auto begin() const { return records_.begin(); }
  auto end() const { return records_.end(); }
  PlayerDataBase& numbered(int number) const { return *numbered_.at(static_cast<size_t>(number)); }
  PlayerDataBase& named(const std::string& name) const;  // for those who must not know the struct

  const SaveFiles files;
  // While this is set no save writes anything.
  bool writingStopped = false;
  bool saving() const;  // whether any record is being written

 private:
  std::vector<std::shared_ptr<PlayerDataBase>> records_;
  std::array<PlayerDataBase*, 32> numbered_{};
};

template <class Data>
struct RecordNames;

#define SAVE_RECORD(Data, place, recordKey, file)                               \
  template <>                                                                   \
  struct RecordNames<Data> {                                                    \
    static std::unique_ptr<PlayerDataBase> make() {                             \
      return std::make_unique<SaveRecord<Data>>(place, #Data, recordKey, file); \
    }                                                                           \
    static constexpr int number = place;                                        \
  };                                                                            \
  [[maybe_unused]] inline const bool registered##Data = registerRecord(place, RecordNames<Data>::make)

template <class Data>
SaveRecord<Data>& record() {
  return static_cast<SaveRecord<Data>&>(SaveRecords::current().numbered(RecordNames<Data>::number));
}
template <class Data>
Data& saved() {
  return record<Data>().data;
}
// Saves every record that differs from its file, for what touches many at once. Nobody needs to wait for it.
void saveChangedRecords();

template <class Data>
Task<> save() {
  return record<Data>().SaveWithLockAsync();
}

}  // namespace mirewell
