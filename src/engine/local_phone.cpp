/*
 * Holds preferences in a map with a copy in one JSON file, and asks the system about disk and
 * machine. The file is read once, in the constructor; later lookups use the map, and each change
 * writes the whole file anew.
 */
#include "engine/local_phone.h"

#include <sys/utsname.h>

#include <filesystem>
#include <fstream>

#include "engine/files.h"
#include "engine/json.h"
#include "engine/log.h"

namespace mirewell {
namespace {

constexpr const char* preferencesFile = "/preferences.json";

struct Preference {
  std::string key, value;
};
void fields(Fields& f, Preference& preference) {
  f("key", preference.key);
  f("value", preference.value);
}

int64_t memoryMegabytes() {
  // The first line reads like "MemTotal: 16384000 kB", so a word and a number are enough; that
  // example gives 16000. Without the file the result is 0.
  std::ifstream info("/proc/meminfo");
  std::string name;
  int64_t kilobytes = 0;
  info >> name >> kilobytes;
  return kilobytes / 1024;
}

}  // namespace

LocalPhone::LocalPhone(std::string folder) : folder_(std::move(folder)) {
  std::filesystem::create_directories(folder_);
  if (!std::filesystem::exists(folder_ + preferencesFile)) return;
  try {
    std::vector<Preference> stored;
    // The map is filled only after the whole list was read, so a fault in the text leaves no half
    // of it behind.
    fromJson(readFile(folder_ + preferencesFile), stored);
    for (const auto& [key, value] : stored) preferences_[key] = value;
  } catch (const std::exception& error) {
    logError(std::string("The preferences cannot be read and start empty: ") + error.what());
  }
}

std::string LocalPhone::preference(const std::string& key) const {
  const auto found = preferences_.find(key);
  return found == preferences_.end() ? "" : found->second;
}

void LocalPhone::setPreference(const std::string& key, const std::string& value) {
  preferences_[key] = value;
  std::vector<Preference> stored;
  for (const auto& [name, text] : preferences_) stored.push_back({name, text});
  replaceFile(folder_ + preferencesFile, toJson(stored));
}

int64_t LocalPhone::freeBytes() const {
  // 0 counts as a figure too, which lets a test play a full disk.
  if (freeBytesForTests >= 0) return freeBytesForTests;
  return static_cast<int64_t>(std::filesystem::space(folder_).available);
}

void LocalPhone::notify(int id, const std::string& title, const std::string& text, Moment when) {
  // A second call with the same id replaces the first.
  notifications[id] = {title, text, when};
}

DeviceTexts LocalPhone::texts() const {
  // Starts zeroed, so the texts are empty should uname fail.
  utsname system{};
  uname(&system);
  DeviceTexts texts;
  texts.graphics = "none";
  texts.model = system.machine;
  texts.system = std::string(system.sysname) + " " + system.release;
  texts.version = gameVersion;
  texts.memoryMegabytes = memoryMegabytes();
  return texts;
}

}  // namespace mirewell
