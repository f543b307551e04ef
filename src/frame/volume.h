// How loud each sound group plays: as the player has chosen in the menu, or a share of that for a while.
//
//   setVolumeShare("BGM_BattleDungeon", shareUnderFanfare);   // the music steps back
//   setVolumeShare("BGM_BattleDungeon", 1);                   // and returns
#pragma once

#include <string>
#include <vector>

namespace mirewell {

// Makes every group as loud as the menu record wants it.
void LoadVolumeSet();

void setVolumeShare(const std::string& group, float share);
constexpr float shareUnderFanfare = 0.1f;

// For a control of its own, which takes the place of the menu's slider: 0 to 100.
void setVolumeLevel(const std::string& group, float level);

// How the game uses a group of data/sounds.json.
struct SoundCue {
  std::string name;
  std::string volume;     // the field of the menu record that says how loud it is
  std::string operation;  // what scene files call to play it
};
const std::vector<SoundCue>& soundCues();

}  // namespace mirewell
