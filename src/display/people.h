// The pictures of the game's people, drawn from art/people/KEY.xml at the size that is needed:
//   stand_KEY (and stand_KEY_blink, with the eyes shut), face_KEY, and for the fights figure_KEY, figure_KEY_walk,
//   _step, _strike, _heal and _fall.
// A costume of art/people/costumes.xml gives skin_KEY, skin_KEY_blink and face_KEY.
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
  Vec size(const std::string& name) const;
  // Throws with what is wrong in the person's sheet.
  Surface draw(const std::string& name, int width, int height);

 private:
  enum class Kind { Stand, Face, Figure };
  struct Entry {
    std::string key;
    Kind kind = Kind::Stand;
    std::string pose;
  };
  struct Sheet;
  const Sheet& sheet(const std::string& key);  // read when it is first needed
  void addCostumes();

  std::string folder_;
  std::unordered_map<std::string, Entry> pictures_;
  std::unordered_map<std::string, std::unique_ptr<Sheet>> sheets_;
  std::unique_ptr<Mask> mask_;
};

}  // namespace mirewell
