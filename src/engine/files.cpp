/*
 * Reads and replaces whole files through a descriptor that closes itself, and turns failed system
 * calls into exceptions that carry the path. New content goes into a second file beside the old
 * one, so a failure while writing leaves the old content in place. The new name is sure to outlast
 * a power cut only once flushFolder() has flushed the folder too.
 */
#include "engine/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <system_error>

namespace mirewell {
namespace {

// Reads errno, so no other call may come between the failure and this one.
[[noreturn]] void fail(const std::string& path) { throw std::system_error(errno, std::generic_category(), path); }

class OpenFile {
 public:
  OpenFile(const std::string& path, int how) : path_(path), number_(::open(path.c_str(), how | O_CLOEXEC, 0600)) {
    if (number_ < 0) fail(path);
  }
  OpenFile(const OpenFile&) = delete;
  ~OpenFile() { ::close(number_); }

  size_t read(char* to, size_t size) const {
    const ssize_t count = ::read(number_, to, size);
    if (count < 0) fail(path_);
    return static_cast<size_t>(count);
  }
  void write(const std::string& content) const {
    // The system may take only part of the content at a time.
    for (size_t done = 0; done < content.size();) {
      const ssize_t count = ::write(number_, content.data() + done, content.size() - done);
      if (count < 0) fail(path_);
      done += static_cast<size_t>(count);
    }
  }
  void flush() const {
    if (::fsync(number_) != 0 && errno != EINVAL) fail(path_);  // some file systems cannot flush a folder
  }
  // Locks the file. False when another process has the lock; true on file systems that have no locks.
  bool claim() const { return ::flock(number_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK; }

 private:
  std::string path_;
  int number_;
};

}  // namespace

std::string readFile(const std::string& path) {
  const OpenFile file(path, O_RDONLY);
  std::error_code none;
  const auto expected = std::filesystem::file_size(path, none);
  // The extra byte leaves room for the read that finds the end, so a file of the expected size
  // needs no growing.
  std::string content(none ? 0 : expected + 1, '\0');
  size_t done = 0;
  while (true) {
    // A read into no space would give 0 and look like the end of the file.
    if (done == content.size()) content.resize(done + 4096);
    const size_t count = file.read(content.data() + done, content.size() - done);
    if (count == 0) break;
    done += count;
  }
  content.resize(done);
  return content;
}

void replaceFile(const std::string& path, const std::string& content) {
  const std::string fresh = path + unfinishedEnding;
  try {
    const OpenFile file(fresh, O_WRONLY | O_CREAT | O_TRUNC);
    file.write(content);
    // Must come before the rename, or a power cut could leave the name on a file whose content
    // never reached the disk.
    file.flush();
    if (std::rename(fresh.c_str(), path.c_str()) != 0) fail(path);
  } catch (...) {
    std::remove(fresh.c_str());  // on a full disk the piece would only take space
    throw;
  }
}

void flushFolder(const std::string& folder) { OpenFile(folder, O_RDONLY | O_DIRECTORY).flush(); }

std::shared_ptr<void> claimFolder(const std::string& folder) {
  auto opened = std::make_shared<OpenFile>(folder, O_RDONLY | O_DIRECTORY);
  // The lock lasts as long as the returned pointer: dropping the last copy closes the folder and
  // so frees it.
  return opened->claim() ? opened : nullptr;
}

}  // namespace mirewell
