// Where the player chooses how loud music, effects and voices are: three sliders of the menu, kept in its record, and
// the home screen's quick control of its music.
#pragma once

#include <functional>

#include "engine/widgets.h"
#include "records/menu_data.h"

namespace mirewell {

// A slider with its number beside it and two buttons that move it by one.
class VolumeControl {
 public:
  VolumeControl(Component* owner, const char* slider, const char* number, const char* plus, const char* minus)
      : slider_(owner, slider), number_(owner, number), plus_(owner, plus), minus_(owner, minus) {}
  void onChange(std::function<void(int)> listener);
  void set(int value);
  int value() const { return slider_->value(); }

 private:
  Wired<Slider> slider_;
  Wired<Text> number_;
  Wired<Button> plus_, minus_;
};

class BGMSEVolumeSetting : public Component {
 public:
  void awake() override;
  void onEnable() override;
  void onDisable() override { saveNow(); }

 private:
  struct Setting {
    VolumeControl control;
    int MenuData::*volume;
  };
  void saveInAWhile();
  Task<> saveAfterInterval();
  void saveNow();

  Setting settings_[3] = {
      {{this, "BGM_Slider", "BGMVolume_TMP", "Button_BGMVolumePlus", "Button_BGMVolumeMinus"}, &MenuData::BGMVolume},
      {{this, "SE_Slider", "SEVolume_TMP", "Button_SEVolumePlus", "Button_SEVolumeMinus"}, &MenuData::SEVolume},
      {{this, "voice_Slider", "voiceVolume_TMP", "Button_VoiceVolumePlus", "Button_VoiceVolumeMinus"},
       &MenuData::voiceVolume}};
  double savedAt_ = -1e9;  // real seconds; the first change is saved at once
  bool unsaved_ = false;
};
COMPONENT(BGMSEVolumeSetting);

// The home screen's knob: changes its music for now and stores nothing. A new choice in the menu moves it too.
class TotalAudioVolumeDirector : public Component {
 public:
  void awake() override;
  void onEnable() override;

 private:
  VolumeControl control_{this, "totalAudioVolume_Slider", "totalAudioVolume_TMP", "Button_TotalAudioVolumePlus",
                         "Button_TotalAudioVolumeMinus"};
  int chosenInMenu_ = -1;
};
COMPONENT(TotalAudioVolumeDirector);

}  // namespace mirewell
