#include "engine/save_files.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <cstring>
#include <filesystem>

#include "engine/files.h"

namespace mirewell {
namespace {

namespace fs = std::filesystem;

// Each entry: "entry KEY LENGTH CHECKSUM\n", the text, "\n". A later form will call itself "entry2".
constexpr std::string_view entryMark = "entry";

// Each step of the mixing is reversible, so a change within one 8-byte piece always changes the sum.
uint64_t checksum(std::string_view text) {
  uint64_t sum = text.size();
  while (!text.empty()) {
    uint64_t piece = 0;
    const size_t length = std::min(text.size(), sizeof piece);
    std::memcpy(&piece, text.data(), length);
    text.remove_prefix(length);
    sum = (sum ^ piece) * 0x9e3779b97f4a7c15;
    sum ^= sum >> 32;
  }
  return sum;
}

// Takes the next word off a header line.
std::string_view nextWord(std::string_view& line) {
  const size_t end = std::min(line.find(' '), line.size());
  const std::string_view word = line.substr(0, end);
  line.remove_prefix(std::min(end + 1, line.size()));
  return word;
}

template <class Number>
bool parse(std::string_view word, Number& number) {
  const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  return error == std::errc() && end == word.data() + word.size();
}

}  // namespace

SaveFiles::SaveFiles(std::string folder) : folder_(std::move(folder)) { fs::create_directories(folder_); }

std::vector<SaveFiles::Entry> SaveFiles::read(const std::string& file) const {
  const std::string content = readFile(path(file));
  std::string_view rest = content;
  std::vector<Entry> entries;
  const auto need = [&](bool good) {
    if (!good) throw DamagedFile(file + " is damaged: entry " + std::to_string(entries.size() + 1) + " out of bounds");
  };
  need(!rest.empty());
  while (!rest.empty()) {
    const size_t lineEnd = rest.find('\n');
    need(lineEnd != std::string_view::npos);
    std::string_view header = rest.substr(0, lineEnd);
    rest.remove_prefix(lineEnd + 1);
    const std::string_view mark = nextWord(header);
    if (int form = 0; mark.starts_with(entryMark) && parse(mark.substr(entryMark.size()), form)) {
      throw std::runtime_error(file + " was written by a newer version of the game");
    }
    need(mark == entryMark);
    const std::string key(nextWord(header));
    size_t length = 0;
    uint64_t sum = 0;
    need(parse(nextWord(header), length) && parse(nextWord(header), sum) && length < rest.size());
    const std::string_view text = rest.substr(0, length);
    need(checksum(text) == sum);
    entries.push_back({key, std::string(text)});
    rest.remove_prefix(length + 1);
  }
  return entries;
}

void SaveFiles::write(const std::string& file, const std::vector<Entry>& entries) const {
  std::string content;
  for (const auto& [key, text] : entries) {
    content += std::string(entryMark) + ' ' + key + ' ' + std::to_string(text.size()) + ' ' +
               std::to_string(checksum(text)) + '\n' + text + '\n';
  }
  replaceFile(path(file), content);
}

void SaveFiles::store(const std::string& file, const std::string& key, const std::string& text) const {
  std::vector<Entry> entries;
  try {
    if (exists(file)) entries = read(file);
  } catch (const DamagedFile&) {
    entries.clear();  // nothing in it can be saved any more
  }
  std::erase_if(entries, [&](const Entry& entry) { return entry.key == key; });
  entries.push_back({key, text});
  write(file, entries);
}

std::string SaveFiles::load(const std::string& file, const std::string& key) const {
  for (Entry& entry : read(file)) {
    if (entry.key == key) return std::move(entry.text);
  }
  throw std::runtime_error(file + " holds no \"" + key + "\"");
}

bool SaveFiles::hasKey(const std::string& file, const std::string& key) const {
  return exists(file) && std::ranges::any_of(read(file), [&](const Entry& entry) { return entry.key == key; });
}

// What cannot be looked at counts as there: it must never be taken for a file that was not written yet.
bool SaveFiles::exists(const std::string& file) const {
  std::error_code failed;
  return fs::symlink_status(path(file), failed).type() != fs::file_type::not_found;
}

void SaveFiles::remove(const std::string& file) const {
  fs::remove(path(file) + unfinishedEnding);
  fs::remove(path(file));
}

void SaveFiles::rename(const std::string& from, const std::string& to) const { fs::rename(path(from), path(to)); }

void SaveFiles::setAside(const std::string& file) const {
  if (exists(file)) rename(file, file + asideEnding);
}

void SaveFiles::flush() const { flushFolder(folder_); }

void SaveFiles::backUp(const std::string& file, const std::string& source) const {
  replaceFile(path(file) + backupEnding, readFile(path(source)));
}

// The backup is a hard link. That is safe because save files are only ever replaced, never written into.
void SaveFiles::backUpReplaced(const std::string& file) const {
  const std::string backup = path(file) + backupEnding, fresh = backup + unfinishedEnding;
  fs::remove(fresh);
  std::error_code failed;
  fs::create_hard_link(path(file), fresh, failed);
  if (failed) return backUp(file, file);  // the file system has no hard links
  fs::rename(fresh, backup);
  fs::remove(fresh);  // still there when both were one file already
}

bool SaveFiles::restore(const std::string& file) const {
  if (!exists(file + backupEnding)) return false;
  replaceFile(path(file), readFile(path(file) + backupEnding));
  return true;
}

}  // namespace mirewell
