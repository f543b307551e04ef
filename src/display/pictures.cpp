#include "display/pictures.h"

#include <SDL_image.h>

#include <cstdio>
#include <filesystem>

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
  if (start == std::string::npos ||
      std::sscanf(text.c_str() + start + 9, "%f %f %f %f", &left, &top, &size.x, &size.y) != 4) {
    logError(path + " has no viewBox");
    return {1, 1};
  }
  return size;
}

}  // namespace

Pictures::Pictures(const std::string& folder) {
  if (!std::filesystem::exists(folder)) return;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (entry.path().extension() == ".svg") files_[entry.path().stem()] = {entry.path(), {}};
  }
}

Vec Pictures::naturalSize(const std::string& name) {
  const auto found = files_.find(name);
  if (found == files_.end()) return {1, 1};
  if (found->second.size.x == 0) found->second.size = sheetSize(found->second.path);
  return found->second.size;
}

Surface Pictures::draw(const std::string& name, int width, int height) const {
  const auto found = files_.find(name);
  if (found == files_.end()) return nullptr;
  SDL_RWops* file = SDL_RWFromFile(found->second.path.c_str(), "rb");
  if (!file) return nullptr;
  Surface drawn(IMG_LoadSizedSVG_RW(file, width, height));
  SDL_RWclose(file);
  if (!drawn) {
    logError(found->second.path + ": " + IMG_GetError());
    return nullptr;
  }
  return Surface(SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_ARGB8888, 0));
}

}  // namespace mirewell
