// The save library: texts under keys in named files. Each entry carries its length and a checksum, so a file that was
// cut or damaged is told from a good one. All of it works on any thread; what fails throws with a message.
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

namespace mirewell {

// A save file whose content is broken. One that cannot be read for now (rights, the disk, a newer form) throws others.
struct DamagedFile : std::runtime_error {
  using std::runtime_error::runtime_error;
};

constexpr const char* backupEnding = ".bac";
constexpr const char* asideEnding = ".damaged";

class SaveFiles {
 public:
  explicit SaveFiles(std::string folder);

  void store(const std::string& file, const std::string& key, const std::string& text) const;
  std::string load(const std::string& file, const std::string& key) const;
  bool hasKey(const std::string& file, const std::string& key) const;  // false for a missing file

  bool exists(const std::string& file) const;  // whatever it holds
  void remove(const std::string& file) const;  // a missing file is no failure
  void rename(const std::string& from, const std::string& to) const;
  void setAside(const std::string& file) const;  // as F.damaged, for whoever may still get something out of it
  void flush() const;                            // what was renamed or removed survives a power cut
  // The copy of F is called F.bac. Restoring tells whether there was one.
  void backUp(const std::string& file, const std::string& source) const;
  bool restore(const std::string& file) const;
  // The same as backUp at no cost, for a file that is replaced right after. Until then both are one file.
  void backUpReplaced(const std::string& file) const;

 private:
  struct Entry {
    std::string key, text;
  };
  std::string path(const std::string& file) const { return folder_ + "/" + file; }
  std::vector<Entry> read(const std::string& file) const;
  void write(const std::string& file, const std::vector<Entry>& entries) const;

  std::string folder_;
};

}  // namespace mirewell
