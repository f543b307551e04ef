// How several records reach the disk as one. Each is written to its temporary file; then one small commit file names
// them, and from that moment they count; then they take the places of their main files. All of it works on any thread.
#pragma once

#include <string>
#include <vector>

#include "engine/save_files.h"

namespace mirewell {

constexpr const char* commitFile = "Commit";
constexpr const char* savedRecordsFile = "SavedRecords";  // names every record that was ever saved here

inline std::string tempOf(const std::string& file) { return file + "Temp"; }

struct RecordFile {
  std::string key, file, json;
};

// How an attempt to write ended, with what it has to say on the main thread.
struct CommitOutcome {
  std::string failedKey, failure;  // empty when all is in its place
  std::vector<std::string> errors, sinkLines;
  bool written() const { return failedKey.empty(); }
};

CommitOutcome commit(const SaveFiles& files, const std::vector<RecordFile>& records);
// At a start, with all records that there are. Puts in place what a commit file promises, and removes the temporary
// files that none has promised. Gives the files that could not be put in place.
std::vector<std::string> finishCommit(const SaveFiles& files, const std::vector<RecordFile>& all);

bool wasSavedBefore(const SaveFiles& files, const std::string& key);

}  // namespace mirewell
