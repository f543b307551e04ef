// How loud each sound group plays: as the player has chosen in the menu, or a share of that for a while.
//
//   setVolumeShare("BGM_BattleDungeon", 0.1f);   // the music steps back
//   setVolumeShare("BGM_BattleDungeon", 1);      // and returns
#pragma once

#include <string>
#include <vector>

#include "engine/sound_groups.h"

namespace mirewell {

struct MenuData;

// Makes every group as loud as the menu record wants it.
void LoadVolumeSet();
// The same for the groups of one slider. The others may have a level of their own for now, as the home's music has.
void followSlider(int MenuData::*slider);

void setVolumeShare(const std::string& group, float share);

// For a control of its own, which takes the place of the menu's slider: 0 to 100.
void setVolumeLevel(const std::string& group, float level);

const std::vector<SoundGroup>& soundGroups();

}  // namespace mirewell
