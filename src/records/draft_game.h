// A game that is put together beside the one being played, from a cloud copy or an old save. Whatever goes wrong while
// it is read, the player's own records have not been touched.
#pragma once

#include <functional>
#include <map>
#include <memory>

#include "records/artifact_data.h"
#include "records/save_record.h"

namespace mirewell {

class DraftGame {
 public:
  // As in a new game, until it is changed.
  template <class Data>
  Data& of() {
    auto& record = records_[Declared<Data>::names.number];
    if (!record) {
      record = std::make_unique<SaveRecord<Data>>(Declared<Data>::names);
      record->startNewGame();
    }
    return static_cast<SaveRecord<Data>&>(*record).data;
  }
  // Artifacts are told by their names; one that nobody knows is dropped.
  void addArtifacts(const std::vector<ArtifactModel>& artifacts);
  // Completes and repairs every record as loading does. Throws when one is beyond repair.
  void complete();

  // The draft of this record, if there is one.
  const PlayerDataBase* find(const PlayerDataBase& record) const;

 private:
  std::map<int, std::unique_ptr<PlayerDataBase>> records_;
};

// An object of a stored text that no struct stands for: its fields are whatever `walk` names.
struct LooseFields {
  std::function<void(Fields&)> walk;
};
inline void fields(Fields& f, LooseFields& loose) { loose.walk(f); }

}  // namespace mirewell
