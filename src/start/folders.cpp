/*
 * Walks up from the folder of the running program, which Linux names in /proc/self/exe, until a
 * folder holds the title scene.
 */
#include "start/folders.h"

#include <filesystem>
#include <stdexcept>

namespace mirewell {
namespace {

namespace fs = std::filesystem;

fs::path programFolder() { return fs::read_symlink("/proc/self/exe").parent_path(); }

std::string findGameFolder() {
  for (fs::path folder = programFolder();; folder = folder.parent_path()) {
    if (fs::exists(folder / "scenes/TitleScene.xml")) return folder;
    // The root is its own parent, so without this stop the walk would never end.
    if (!folder.has_relative_path()) break;
  }
  throw std::runtime_error("art/, data/ and scenes/ lie neither in " + programFolder().string() + " nor above it");
}

}  // namespace

std::string gameFolder() {
  static const std::string folder = findGameFolder();
  return folder;
}

std::string soundFolder() { return programFolder() / "sound"; }

}  // namespace mirewell
