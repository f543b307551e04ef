#include "menu/volume_settings.h"

#include <map>

#include "core/master_data.h"
#include "engine/world.h"

namespace mirewell {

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

namespace {

constexpr double saveInterval = 2;  // real seconds between two saves while a slider moves

float share(int volume) { return static_cast<float>(volume) / 100; }

}  // namespace

void LoadVolumeSet() {
  const MenuData& menu = saved<MenuData>();
  const std::map<std::string, int> volumes{
      {"BGMVolume", menu.BGMVolume}, {"SEVolume", menu.SEVolume}, {"voiceVolume", menu.voiceVolume}};
  for (const SoundCue& cue : soundCues()) {
    const auto volume = volumes.find(cue.volume);
    if (volume != volumes.end()) World::current().sounds->setVolume(cue.name, share(volume->second));
  }
}

// --- one slider ------------------------------------------------------------------------------------------------------

void VolumeControl::onChange(std::function<void(int)> listener) {
  slider_->onChange([this, listener = std::move(listener)](int value) {
    number_->set(std::to_string(value));
    listener(value);
  });
  plus_->onTap([this] { slider_->slideTo(value() + 1); });
  minus_->onTap([this] { slider_->slideTo(value() - 1); });
}

void VolumeControl::set(int value) {
  slider_->set(value);
  number_->set(std::to_string(value));
}

// --- the menu's three ------------------------------------------------------------------------------------------------

void BGMSEVolumeSetting::awake() {
  for (Setting& setting : settings_) {
    setting.control.onChange([this, volume = setting.volume](int value) {
      saved<MenuData>().*volume = value;
      LoadVolumeSet();
      saveInAWhile();
    });
  }
  world().listen(*this, {.background = [this](bool) { saveNow(); }, .quit = [this] { saveNow(); }});
}

void BGMSEVolumeSetting::onEnable() {
  for (Setting& setting : settings_) setting.control.set(saved<MenuData>().*setting.volume);
}

void BGMSEVolumeSetting::saveInAWhile() {
  if (std::exchange(unsaved_, true)) return;
  routine(saveAfterInterval());
}

Task<> BGMSEVolumeSetting::saveAfterInterval() {
  co_await realSeconds(savedAt_ + saveInterval - world().clock.realSeconds());
  saveNow();
}

void BGMSEVolumeSetting::saveNow() {
  if (!std::exchange(unsaved_, false)) return;
  savedAt_ = world().clock.realSeconds();
  saveSoon();
}

// --- the home screen's knob ------------------------------------------------------------------------------------------

void TotalAudioVolumeDirector::awake() {
  control_.onChange([this](int value) { SoundVolumeControll(value); });
}

void TotalAudioVolumeDirector::onEnable() {
  const int chosen = saved<MenuData>().BGMVolume;
  if (chosen != std::exchange(chosenInMenu_, chosen)) control_.set(chosen);
  SoundVolumeControll(control_.value());
}

void TotalAudioVolumeDirector::SoundVolumeControll(int volume) { world().sounds->setVolume("BGM_Home", share(volume)); }

}  // namespace mirewell
