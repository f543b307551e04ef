// The names that the game's files ask for, found by how they are written there.
#pragma once

#include <filesystem>
#include <regex>
#include <set>
#include <string>

#include "engine/files.h"
#include "start/folders.h"

namespace mirewell {

// What the first group of `pattern` holds, anywhere in the files of one of the game's folders.
inline std::set<std::string> namesWritten(const std::string& folder, const char* pattern) {
  std::set<std::string> names;
  const std::regex written(pattern);
  for (const auto& entry : std::filesystem::recursive_directory_iterator(gameFolder() + "/" + folder)) {
    if (!entry.is_regular_file()) continue;
    const std::string text = readFile(entry.path());
    for (std::sregex_iterator found(text.begin(), text.end(), written), end; found != end; ++found) {
      names.insert((*found)[1]);
    }
  }
  return names;
}

}  // namespace mirewell
