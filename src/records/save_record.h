// Save records: the player's progress on the device. A record is a plain struct with one field list; this is how it is
// declared, reached and saved:
//
//   struct ShopData { int lastLoginDate = 0; };
//   void fields(Fields& f, ShopData& shop);
//   SAVE_RECORD(ShopData, 10, "ShopKey", "ShopSavePath", "shopDataModel", "shopData");
//
//   saved<ShopData>().lastLoginDate = today;
//   co_await save();
//
// Two functions may stand beside the struct:
//   void newGame(ShopData&)    what a new player owns, where the struct's own values are not enough
//   void afterLoad(ShopData&)  completes and repairs what was read; throws when it is beyond repair, and the copy then
//                              counts as damaged. It also runs for a new game.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/json.h"
#include "engine/save_files.h"
#include "engine/task.h"

namespace mirewell {

// Writes all records that have changed, as one: after a kill at any moment the next start finds all of them or none.
// The records are taken when what runs now has come to its next wait, so whatever is changed without a wait in between
// stays together. False when it could not be written; the player is told, and it is tried again by itself.
Task<bool> save();
// The same for whoever need not wait for it.
void saveSoon();

template <class Data>
Data& saved();

struct RecordNames {
  const char* type;
  int number;  // its place in the order of loading
  const char *key, *file;
  const char *outer = nullptr, *cloudOuter = nullptr;  // the one member that holds its fields in the stored text
};

// What every record can do. Each has three copies: the main file, a temporary one that a save writes first, and a
// backup.
class PlayerDataBase {
 public:
  explicit PlayerDataBase(const RecordNames& names) : names_(names) {}
  PlayerDataBase(const PlayerDataBase&) = delete;
  virtual ~PlayerDataBase() = default;

  const RecordNames& names() const { return names_; }
  std::string name() const { return names_.type; }

  // Takes the best copy there is. `Missing` when there is no file at all; `Damaged` when none is good, or when the best
  // one cannot be read for now: then nothing was changed.
  enum class Loaded { Yes, Missing, Damaged };
  Loaded load();
  // Puts the starting values of a new game in place of what is there.
  virtual void startNewGame() = 0;

  virtual std::string ExportJson(Names names = Names::Device) const = 0;
  // Reads a text into the record; leaves the record alone and throws when that fails.
  virtual void take(const std::string& json, Names names = Names::Device) = 0;
  // Whether the record differs from what its file held when it was last read or written.
  bool changed() const { return ExportJson() != onDisk_; }
  void forgetFile() { onDisk_.clear(); }  // the next save writes it, changed or not

  // The kind of an error of the existence checks, for the alerts.
  static std::string ClassifyExistsError(const std::string& message);

 private:
  friend class SaveRecords;
  struct Copy;
  enum class Read { Yes, No, NotNow };
  Read read(const Copy& copy);
  void RestoreBackup();

  RecordNames names_;
  std::string onDisk_;
};

template <class Data>
class SaveRecord final : public PlayerDataBase {
 public:
  using PlayerDataBase::PlayerDataBase;
  Data data;

  std::string ExportJson(Names form = Names::Device) const override {
    return writeJson([&](Fields& f) { walk(f, const_cast<Data&>(data)); }, form);  // writing changes nothing
  }
  void take(const std::string& json, Names form = Names::Device) override {
    Data read{};
    readJson(
        json, [&](Fields& f) { walk(f, read); }, form);
    complete(std::move(read));
  }
  void startNewGame() override {
    Data fresh{};
    if constexpr (requires { newGame(fresh); }) newGame(fresh);
    complete(std::move(fresh));
  }

 private:
  void walk(Fields& f, Data& record) const {
    const char* outer = f.cloud() ? names().cloudOuter : names().outer;
    outer ? f.visitMember(outer, record) : f.visit(record);
  }
  void complete(Data&& fresh) {
    if constexpr (requires { afterLoad(fresh); }) afterLoad(fresh);
    data = std::move(fresh);
  }
};

// --- declaring and reaching ------------------------------------------------------------------------------------------

using RecordMaker = std::unique_ptr<PlayerDataBase> (*)();
bool registerRecord(const RecordNames& names, RecordMaker make);

// For whoever tells the player, at the program's start. Called once until a save has worked again.
bool whenSavingFails(std::function<void()> listener);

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
  // Before the records are loaded: completes a save that was cut off after it had come to count.
  void finishLastSave();
  // While this is set no save writes anything.
  bool writingStopped = false;
  bool saving() const { return turns_->taken(); }

 private:
  friend class PlayerDataBase;
  friend Task<bool> save();
  friend void saveSoon();
  Task<> write();
  Task<bool> writeChanged(int attempt);
  Task<> tryAgainLater();

  std::vector<std::unique_ptr<PlayerDataBase>> records_;
  std::array<PlayerDataBase*, 32> numbered_{};
  std::vector<std::string> promised_;  // files whose temporary copy is the true one
  const std::shared_ptr<AsyncLock> turns_ = std::make_shared<AsyncLock>();
  bool asked_ = false, failing_ = false;
  Task<> retrying_;
};

template <class Data>
struct Declared;

#define SAVE_RECORD(Data, ...)                              \
  template <>                                               \
  struct Declared<Data> {                                   \
    static constexpr RecordNames names{#Data, __VA_ARGS__}; \
  };                                                        \
  extern template class SaveRecord<Data>

// Stands once for each record, in records/all_records.cpp, so that its reading and writing is compiled once.
#define DEFINE_RECORD(Data)                                                                                     \
  template class SaveRecord<Data>;                                                                              \
  const bool registered##Data = registerRecord(Declared<Data>::names, []() -> std::unique_ptr<PlayerDataBase> { \
    return std::make_unique<SaveRecord<Data>>(Declared<Data>::names);                                           \
  })

template <class Data>
SaveRecord<Data>& record() {
  return static_cast<SaveRecord<Data>&>(SaveRecords::current().numbered(Declared<Data>::names.number));
}
template <class Data>
Data& saved() {
  return record<Data>().data;
}

}  // namespace mirewell
