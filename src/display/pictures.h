// The game's pictures by name, drawn at the size that is needed: NAME.svg anywhere in art/, and the people of
// art/people/.
#pragma once

#include <string>
#include <unordered_map>

#include "display/people.h"
#include "display/surface.h"
#include "engine/geometry.h"

namespace mirewell {

class Pictures {
 public:
  explicit Pictures(const std::string& folder);

  bool has(const std::string& name) const { return files_.contains(name) || people_.has(name); }
  std::vector<std::string> names() const;  // in the order of the alphabet
  // Width and height as drawn by the artist; a square for a missing picture.
  Vec naturalSize(const std::string& name);
  // Nothing when there is no such picture or it cannot be read.
  Surface draw(const std::string& name, int width, int height);

 private:
  struct File {
    std::string path;
    Vec size;
  };
  std::unordered_map<std::string, File> files_;
  People people_;
};

}  // namespace mirewell
