// What things look like. Screens name a look ("paper", "quiet"); data/theme.json says what it means.
#pragma once

#include <string>
#include <unordered_map>

#include "engine/geometry.h"

namespace mirewell {

struct Look {
  // The plate behind the content: a colour that may run into a second one from top to bottom.
  Colour top{0, 0, 0, 0}, bottom{0, 0, 0, 0}, border{0, 0, 0, 0}, shadow{0, 0, 0, 0};
  float radius = 0, borderWidth = 0;
  // The writing on it.
  Colour ink{60, 50, 70, 255}, outline{0, 0, 0, 0};
  float size = 40, outlineWidth = 0;
  bool bold = false;

  bool hasPlate() const { return top.a || bottom.a || border.a; }
};

class Theme {
 public:
  // Reads the theme file; throws with the name of what is wrong in it.
  static Theme load(const std::string& file);

  const Look* look(const std::string& name) const;
  // A colour by its name in the theme or as "#rrggbb"; nothing for an unknown name.
  const Colour* colour(const std::string& name) const;

 private:
  std::unordered_map<std::string, Look> looks_;
  mutable std::unordered_map<std::string, Colour> colours_;
};

}  // namespace mirewell
