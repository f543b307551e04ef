// The seven skins that have levels: their names, what each level looks like, and which building it helps.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "records/skin_data.h"

namespace mirewell {

// One picture of a skin's scene, there from one level to another.
struct SkinPiece {
  std::string picture;
  std::array<float, 4> at{};  // x, y, width and height, as it stands on the home screen
  int from = 1, to = highestSkinLevel;
  bool blinks = false;
};

struct SkinRow {
  std::string key;   // as in `Skin`
  std::string name;  // as it is stored and shown
  std::string logName;
  std::string face;                           // its picture in lists
  std::string building, bonus;                // the building's key, and what a level does there
  std::string boxTitle, boxPicture, boxText;  // its page in the shop's item box
  std::string sound;                          // when a level is won
  int decoratedFrom = 0;                      // a win over a lower level shows the new look without stars
  std::vector<SkinPiece> pieces;
};
const std::vector<SkinRow>& skinTable();  // in the order of `Skin`
inline const SkinRow& skinRow(Skin skin) { return skinTable()[static_cast<size_t>(skin)]; }
std::optional<Skin> skinNamed(const std::string& name);
std::vector<Skin> ownedSkins(const SkinData& skins);

}  // namespace mirewell
