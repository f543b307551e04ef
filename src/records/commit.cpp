#include "records/commit.h"

#include <algorithm>
#include <sstream>

#include "records/shop_data.h"

namespace mirewell {
namespace {

constexpr const char* listKey = "records";

bool isWhole(const SaveFiles& files, const std::string& file, const std::string& key) {
  try {
    return files.hasKey(file, key);
  } catch (const DamagedFile&) {
    return false;
  }
}

// Both files hold a line "key file" for each record. One that is broken names nothing.
std::vector<RecordFile> readList(const SaveFiles& files, const char* list) {
  std::vector<RecordFile> records;
  std::istringstream lines(isWhole(files, list, listKey) ? files.load(list, listKey) : "");
  for (RecordFile record; lines >> record.key >> record.file;) records.push_back(record);
  return records;
}

void writeList(const SaveFiles& files, const char* list, const std::vector<RecordFile>& records) {
  std::string lines;
  for (const RecordFile& record : records) lines += record.key + ' ' + record.file + '\n';
  files.store(list, listKey, lines);
}

class Committer {
 public:
  explicit Committer(const SaveFiles& files) : files_(files) {}
  CommitOutcome outcome;

  bool writeTemp(const RecordFile& record) {
    try {
      files_.store(tempOf(record.file), record.key, record.json);
      return true;
    } catch (const std::exception& error) {
      outcome.errors.push_back(record.key + "の仮セーブが失敗しました。" + tempOf(record.file) +
                               "を削除します。エラーメッセージは" + error.what() + "ユーザーIDは");
      return fail(record, error);
    }
  }

  // Without a good main file an older temporary one may be the best copy there is.
  void dropTemp(const RecordFile& record) const {
    try {
      if (files_.hasKey(record.file, record.key)) files_.remove(tempOf(record.file));
    } catch (const std::exception&) {
      // What stands in the way has been reported already.
    }
  }

  // Gives the files that are still to be put in place.
  std::vector<std::string> keepPromise(const std::vector<RecordFile>& promised) {
    std::vector<std::string> left;
    for (const RecordFile& record : promised) {
      if (files_.exists(tempOf(record.file)) && !putInPlace(record)) left.push_back(record.file);
    }
    if (!left.empty() || !files_.exists(commitFile)) return left;
    noteSaved(promised);
    files_.flush();
    files_.remove(commitFile);
    files_.flush();  // before the next save writes temporary files that it never promised
    return left;
  }

  bool fail(const RecordFile& record, const std::exception& error) {
    outcome.failedKey = record.key;
    outcome.failure = error.what();
    return false;
  }

 private:
  bool putInPlace(const RecordFile& record) {
    keepOldMain(record);
    try {
      if (!files_.exists(record.file + backupEnding) || backupMustBeNew(record))
        files_.backUp(record.file, tempOf(record.file));
      files_.rename(tempOf(record.file), record.file);
      return true;
    } catch (const std::exception& error) {
      outcome.sinkLines.push_back("[Save] " + record.key + " の本セーブが失敗しました。" + record.file +
                                  "を削除します。エラーメッセージは" + error.what());
      return fail(record, error);
    }
  }

  // The shop's record holds the receipts for what the other records were given. With those of the save before, the back
  // end would return the price of goods that were delivered, and offer a mail again.
  bool backupMustBeNew(const RecordFile& record) const {
    return record.file == Declared<ShopData>::names.file && isWhole(files_, tempOf(record.file), record.key);
  }

  void keepOldMain(const RecordFile& record) {
    try {
      try {
        if (files_.hasKey(record.file, record.key)) files_.backUpReplaced(record.file);
      } catch (const DamagedFile&) {
        outcome.sinkLines.push_back(
            "[ALERT][SaveCorruption][BackupSkipped] " + record.key +
            " の既存本セーブが復号失敗のため、書き込み前 .bac 上書きをスキップ（前世代 .bac を温存）");
        files_.setAside(record.file);
      }
    } catch (const std::exception& error) {
      outcome.sinkLines.push_back("[Save] " + record.key +
                                  " の書き込み前 .bac コピー処理に失敗。Save自体は続行: " + error.what());
    }
  }

  void noteSaved(const std::vector<RecordFile>& records) const {
    std::vector<RecordFile> known = readList(files_, savedRecordsFile);
    const size_t before = known.size();
    for (const RecordFile& record : records) {
      if (std::ranges::count(known, record.key, &RecordFile::key) == 0) known.push_back({record.key, record.file, ""});
    }
    if (known.size() > before) writeList(files_, savedRecordsFile, known);
  }

  const SaveFiles& files_;
};

}  // namespace

CommitOutcome commit(const SaveFiles& files, const std::vector<RecordFile>& records) {
  Committer committer(files);
  try {
    // An older promise comes first: its temporary files must not be written over.
    if (!committer.keepPromise(readList(files, commitFile)).empty()) return committer.outcome;
    if (!std::ranges::all_of(records, [&](const RecordFile& record) { return committer.writeTemp(record); })) {
      for (const RecordFile& record : records) committer.dropTemp(record);
      return committer.outcome;
    }
    files.flush();
    writeList(files, commitFile, records);
    files.flush();
    committer.keepPromise(records);
  } catch (const std::exception& error) {
    committer.fail(records.front(), error);
  }
  return committer.outcome;
}

std::vector<std::string> finishCommit(const SaveFiles& files, const std::vector<RecordFile>& all) {
  // A commit file appears only after all its temporary files, and those of older saves are removed here. So even one
  // that cannot be read tells enough: what is there counts.
  if (files.exists(commitFile) && !isWhole(files, commitFile, listKey)) {
    std::vector<RecordFile> waiting = all;
    std::erase_if(waiting, [&](const RecordFile& record) { return !files.exists(tempOf(record.file)); });
    writeList(files, commitFile, waiting);
  }
  Committer committer(files);
  const std::vector<std::string> left = committer.keepPromise(readList(files, commitFile));
  for (const RecordFile& record : all) {
    if (left.empty() && files.exists(tempOf(record.file))) committer.dropTemp(record);
  }
  return left;
}

bool wasSavedBefore(const SaveFiles& files, const std::string& key) {
  return std::ranges::count(readList(files, savedRecordsFile), key, &RecordFile::key) > 0;
}

}  // namespace mirewell
