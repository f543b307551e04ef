// The game's people: art/people/KEY.xml says what someone looks like, and one skeleton lets them all stand and fight.
//   stand_KEY, face_KEY, figure_KEY, figure_KEY_walk, _strike, _heal and _fall
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "display/surface.h"
#include "engine/geometry.h"

namespace mirewell {

class Mask;

class People {
 public:
  explicit People(std::string folder);
  ~People();

  std::vector<std::string> names() const;  // of all pictures
  bool has(const std::string& name) const { return pictures_.contains(name); }
  static Vec size(const std::string& name);
  // Throws when the picture's sheet cannot be read.
  Surface draw(const std::string& name, int width, int height);

 private:
  struct Sheet;
  struct Entry {
    std::string key, pose;
  };
  const Sheet& sheet(const std::string& name);

  std::string folder_;
  std::unique_ptr<Mask> mask_;
  std::unordered_map<std::string, Entry> pictures_;
  std::unordered_map<std::string, std::unique_ptr<Sheet>> sheets_;
};

}  // namespace mirewell
