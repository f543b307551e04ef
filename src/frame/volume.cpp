#include "frame/volume.h"

#include <algorithm>
#include <stdexcept>

#include "core/master_data.h"
#include "engine/world.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

float chosenLevel(const SoundCue& cue) {
  const MenuData& menu = saved<MenuData>();
  if (cue.volume == "BGMVolume") return static_cast<float>(menu.BGMVolume);
  if (cue.volume == "SEVolume") return static_cast<float>(menu.SEVolume);
  if (cue.volume == "voiceVolume") return static_cast<float>(menu.voiceVolume);
  throw std::runtime_error("data/sounds.json: \"" + cue.name + "\" follows none of the menu's volumes");
}

}  // namespace

void LoadVolumeSet() {
  for (const SoundCue& cue : soundCues()) setVolumeLevel(cue.name, chosenLevel(cue));
}

void setVolumeShare(const std::string& group, float share) {
  const auto cue = std::ranges::find(soundCues(), group, &SoundCue::name);
  if (cue == soundCues().end()) return World::current().report({"no sound group is called \"" + group + "\""});
  setVolumeLevel(group, chosenLevel(*cue) * share);
}

void setVolumeLevel(const std::string& group, float level) { World::current().sounds->setVolume(group, level / 100); }

void fields(Fields& f, SoundCue& cue) {
  f("name", cue.name);
  f("volume", cue.volume);
  f("operation", cue.operation);
}

const std::vector<SoundCue>& soundCues() {
  static const auto table = [] {
    std::vector<SoundCue> cues;
    fromJson(readFile(World::current().dataFolder + "/data/sounds.json"), cues);
    for (SoundCue& cue : cues) {
      if (cue.operation.empty()) cue.operation = "Run_" + cue.name;
    }
    return cues;
  }();
  return table;
}

}  // namespace mirewell
