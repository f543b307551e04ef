// data/sounds.json: every sound group by its name.
#pragma once

#include <string>
#include <vector>

namespace mirewell {

struct SoundGroup {
  std::string name;
  std::string sound;  // the piece in sound/ that it plays
  bool loop = false;  // music: goes on until it is faded out, and never sounds twice at once
};
std::vector<SoundGroup> readSoundGroups(const std::string& dataFolder);

}  // namespace mirewell
