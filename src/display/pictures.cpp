/*
 * Finds pictures by name in two sources, SVG files and the people's sheets, and draws them as
 * 32-bit surfaces. The constructor only collects paths; sizes are read on first request, and
 * draw() reads the file anew each time, keeping no result. Where both sources know a name, the
 * people win in naturalSize() and draw() alike, so size and picture belong together.
 */
#include "display/pictures.h"

#include <SDL_image.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <stdexcept>

#include "engine/files.h"
#include "engine/log.h"

namespace mirewell {
namespace {

// An artist's sheet is as large as its viewBox says.
Vec sheetSize(const std::string& path) {
  const std::string text = readFile(path);
  const size_t start = text.find("viewBox=\"");
  Vec size;
  float left = 0, top = 0;
  // The 9 skips the search text itself. Four numbers parted by white space must follow: "0 0 300
  // 200" gives 300 x 200, while commas count as no viewBox.
  if (start == std::string::npos ||
      std::sscanf(text.c_str() + start + 9, "%f %f %f %f", &left, &top, &size.x, &size.y) != 4) {
    logError(path + " has no viewBox");
    return {1, 1};
  }
  return size;
}

}  // namespace

Pictures::Pictures(const std::string& folder) : people_(folder + "/people") {
  if (!std::filesystem::exists(folder)) return;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    // The empty size marks a file not yet measured. Of two files with the same stem in different
    // folders, the one visited later replaces the other.
    if (entry.path().extension() == ".svg") files_[entry.path().stem()] = {entry.path(), {}};
  }
}

std::vector<std::string> Pictures::names() const {
  std::vector<std::string> all = people_.names();
  for (const auto& [name, file] : files_) all.push_back(name);
  std::ranges::sort(all);
  return all;
}

Vec Pictures::naturalSize(const std::string& name) {
  if (people_.has(name)) return people_.size(name);
  const auto found = files_.find(name);
  if (found == files_.end()) return {1, 1};
  // A width of zero means not yet measured. The fallback of 1 x 1 is stored too, so a sheet
  // without a viewBox is logged once.
  if (found->second.size.x == 0) found->second.size = sheetSize(found->second.path);
  return found->second.size;
}

Surface Pictures::draw(const std::string& name, int width, int height) {
  try {
    if (!has(name)) return nullptr;
    if (people_.has(name)) return people_.draw(name, width, height);
    std::string text = readFile(files_.at(name).path);
    // Drawn at just this size, also where that stretches it: nothing is left to do at each showing.
    constexpr std::string_view opening = "<svg ";
    if (const size_t sheet = text.find(opening); sheet != std::string::npos)
      text.insert(sheet + opening.size(), "width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(height) +
                                              "\" preserveAspectRatio=\"none\" ");
    // SDL does not copy the text, so `text` must live until the stream is closed. The loader
    // leaves closing to the caller, and it happens before the check so that a failure does not
    // leak the stream.
    SDL_RWops* memory = SDL_RWFromConstMem(text.c_str(), static_cast<int>(text.size()));
    const Surface drawn(IMG_LoadSizedSVG_RW(memory, width, height));
    SDL_RWclose(memory);
    if (!drawn) throw std::runtime_error(IMG_GetError());
    return Surface(SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_ARGB8888, 0));
  } catch (const std::exception& fault) {
    // Also catches what People throws for a faulty sheet, so one bad picture costs a log entry and
    // not the game.
    logError("Picture " + name + ": " + fault.what());
    return nullptr;
  }
}

}  // namespace mirewell
