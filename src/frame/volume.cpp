/*
 * Turns the menu's sliders into levels for the sound groups. A group names the slider it follows,
 * sliderOf finds the MenuData field for that name, and the level reaches the sound player through
 * setVolumeLevel.
 */
#include "frame/volume.h"

#include <algorithm>
#include <stdexcept>

#include "core/master_data.h"
#include "engine/world.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

// A pointer to the member serves both uses: reading the value from the record and comparing one
// slider with another.
int MenuData::*sliderOf(const SoundGroup& group) {
  if (group.volume == "BGMVolume") return &MenuData::BGMVolume;
  if (group.volume == "SEVolume") return &MenuData::SEVolume;
  if (group.volume == "voiceVolume") return &MenuData::voiceVolume;
  throw std::runtime_error("data/sounds.json: \"" + group.name + "\" follows none of the menu's volumes");
}

float chosenLevel(const SoundGroup& group) { return static_cast<float>(saved<MenuData>().*sliderOf(group)); }

}  // namespace

void LoadVolumeSet() {
  for (const SoundGroup& group : soundGroups()) setVolumeLevel(group.name, chosenLevel(group));
}

void followSlider(int MenuData::*slider) {
  for (const SoundGroup& group : soundGroups()) {
    if (sliderOf(group) == slider) setVolumeLevel(group.name, chosenLevel(group));
  }
}

void setVolumeShare(const std::string& name, float share) {
  const auto group = std::ranges::find(soundGroups(), name, &SoundGroup::name);
  if (group == soundGroups().end()) return World::current().report({"no sound group is called \"" + name + "\""});
  // With the slider at 80, a share of 0.1 gives level 8, which the player gets as 0.08.
  setVolumeLevel(name, chosenLevel(*group) * share);
}

void setVolumeLevel(const std::string& group, float level) { World::current().sounds->setVolume(group, level / 100); }

const std::vector<SoundGroup>& soundGroups() {
  // Read at the first call and kept, so a World with its dataFolder must exist by then.
  static const auto table = readSoundGroups(World::current().dataFolder);
  return table;
}

}  // namespace mirewell
