/*
 * Ties the volume sliders to the saved volumes and to the sound itself. A move of a menu slider
 * writes its field in MenuData, calls followSlider and asks for a save, which is held back so that
 * a long drag does not save at every step. The home screen's knob reads the chosen music volume
 * from the same record when it is enabled, but writes nothing there and only sets the level of
 * BGM_Home.
 */
#include "menu/volume_settings.h"

#include "engine/world.h"
#include "frame/volume.h"

namespace mirewell {
namespace {

constexpr double saveInterval = 2;  // real seconds between two saves while a slider moves

void SoundVolumeControll(int level) { setVolumeLevel("BGM_Home", static_cast<float>(level)); }

}  // namespace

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
      followSlider(volume);
      saveInAWhile();
    });
  }
  world().listen(*this, {.background = [this](bool) { saveNow(); }, .quit = [this] { saveNow(); }});
}

void BGMSEVolumeSetting::onEnable() {
  for (Setting& setting : settings_) setting.control.set(saved<MenuData>().*setting.volume);
}

void BGMSEVolumeSetting::saveInAWhile() {
  // While a change is unsaved its routine is already waiting, so further changes just join it and
  // no second routine starts.
  if (std::exchange(unsaved_, true)) return;
  routine(saveAfterInterval());
}

Task<> BGMSEVolumeSetting::saveAfterInterval() {
  // Saved at 100 s and changed at 100.5 s, this waits 1.5 s; changed at 105 s, the wait is already
  // over at -3 s.
  co_await realSeconds(savedAt_ + saveInterval - world().clock.realSeconds());
  saveNow();
}

void BGMSEVolumeSetting::saveNow() {
  // The routine, onDisable, background and quit may all come here; whoever finds the flag already
  // down has nothing to do.
  if (!std::exchange(unsaved_, false)) return;
  savedAt_ = world().clock.realSeconds();
  saveSoon();
}

// --- the home screen's knob ------------------------------------------------------------------------------------------

void TotalAudioVolumeDirector::awake() { control_.onChange(SoundVolumeControll); }

void TotalAudioVolumeDirector::onEnable() {
  const int chosen = saved<MenuData>().BGMVolume;
  // The knob moves only if the menu's choice differs from the one seen last, so a level set here
  // by hand outlasts a visit elsewhere.
  if (chosen != std::exchange(chosenInMenu_, chosen)) control_.set(chosen);
  SoundVolumeControll(control_.value());
}

}  // namespace mirewell
