#include "frame/volume.h"

#include <algorithm>
#include <stdexcept>

#include "core/master_data.h"
#include "engine/world.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

float chosenLevel(const SoundGroup& group) {
  const MenuData& menu = saved<MenuData>();
  if (group.volume == "BGMVolume") return static_cast<float>(menu.BGMVolume);
  if (group.volume == "SEVolume") return static_cast<float>(menu.SEVolume);
  if (group.volume == "voiceVolume") return static_cast<float>(menu.voiceVolume);
  throw std::runtime_error("data/sounds.json: \"" + group.name + "\" follows none of the menu's volumes");
}

}  // namespace

void LoadVolumeSet() {
  for (const SoundGroup& group : soundGroups()) setVolumeLevel(group.name, chosenLevel(group));
}

void setVolumeShare(const std::string& name, float share) {
  const auto group = std::ranges::find(soundGroups(), name, &SoundGroup::name);
  if (group == soundGroups().end()) return World::current().report({"no sound group is called \"" + name + "\""});
  setVolumeLevel(name, chosenLevel(*group) * share);
}

void setVolumeLevel(const std::string& group, float level) { World::current().sounds->setVolume(group, level / 100); }

const std::vector<SoundGroup>& soundGroups() {
  static const auto table = readSoundGroups(World::current().dataFolder);
  return table;
}

}  // namespace mirewell
