// data/sounds.json: every sound group by its name.
#pragma once

#include <string>
#include <vector>

namespace mirewell {

struct SoundGroup {
  std::string name;
  std::string sound;       // the piece in sound/ that it plays
  std::string volume;      // the field of the menu record that says how loud it is
  std::string operation;   // what scene files call to play it
  bool loop = false;       // goes on until it is faded out, and never sounds twice at once
  bool continues = false;  // music that goes on where it stopped

  bool isMusic() const { return volume == "BGMVolume"; }
};
std::vector<SoundGroup> readSoundGroups(const std::string& dataFolder);

}  // namespace mirewell
