// A folder for the saves of a test or a tool, which is gone afterwards.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

namespace mirewell {

class ScratchFolder {
 public:
  ScratchFolder() {
    const std::filesystem::path memory = "/dev/shm";  // spares the disk thousands of saves
    path_ = (std::filesystem::exists(memory) ? memory : std::filesystem::temp_directory_path()) / "mirewell-XXXXXX";
    if (!mkdtemp(path_.data())) throw std::runtime_error("no folder for the saves: " + path_);
  }
  ScratchFolder(const ScratchFolder&) = delete;
  ~ScratchFolder() { std::filesystem::remove_all(path_); }
  const std::string& path() const { return path_; }

 private:
  std::string path_;
};

}  // namespace mirewell
