// Who stands on the home screen, at which level, and what they say.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "characters/skins.h"
#include "records/character_data.h"
#include "records/others_data.h"

namespace mirewell {

constexpr const char* christmasSkin2022 = "ユイナクリスマススキン2022";  // it has no levels

struct Standing {
  std::string name;
  std::optional<Skin> skin = {};
  int level = 0;  // of a skin
};
// Yuina, until the player chooses. A skin that stands for the first time begins at its first level.
Standing standingAtHome(OthersData& others, const SkinData& skins);
int nextHomeLevel(int shown, int owned);

struct LineAccent {  // a line that is written or spoken in a way of its own
  int line = 0;      // from 1
  float size = 20, volume = 1;
};

struct LineSet {
  std::string name;
  int level = 0;
  std::string onceJoined;  // takes the place of the set before it when this character has joined
  std::string voice;       // a sound group, which has others beside it for other moods
  std::vector<LineAccent> accents;
  std::vector<std::string> lines;
};
const std::vector<LineSet>& lineSets();
const LineSet* linesOf(const Standing& standing, CharacterData& characters);  // none for one who cannot stand at home
bool canStandAtHome(const CharacterModel& character);

// Goes through lines in their order, and then begins again.
class LineWalker {
 public:
  struct Line {
    std::string text;
    LineAccent accent;
    std::string voice;  // the sound that goes with it, if any
  };
  Line next(const LineSet& set);
  void restart() { next_ = 0; }

 private:
  size_t next_ = 0;
};

}  // namespace mirewell
