// Plain files: reading them whole, and replacing them so that a crash leaves the old or the new one.
#pragma once

#include <memory>
#include <string>

namespace mirewell {

// Throws with the system's message when the file cannot be read.
std::string readFile(const std::string& path);

// Writes a new file beside the old one, flushes it to disk and puts it in the old one's place. Only the owner may read
// it. Throws with the system's message; the old file is then untouched. A power cut right after may still bring the old
// one back, unless the folder is flushed too.
void replaceFile(const std::string& path, const std::string& content);
// The new file is called so until it is whole. A crash can leave one behind.
constexpr const char* unfinishedEnding = ".new";

// Makes what was replaced, renamed or deleted in this folder survive a power cut.
void flushFolder(const std::string& folder);

// Keeps a folder for this process until the result is gone. Gives nothing when another process has it.
std::shared_ptr<void> claimFolder(const std::string& folder);

}  // namespace mirewell
