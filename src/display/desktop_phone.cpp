#include "display/desktop_phone.h"

#include <SDL.h>

#include "engine/log.h"

namespace mirewell {

void DesktopPhone::keepAwake(bool on) { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

void DesktopPhone::copyToClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

std::string DesktopPhone::clipboard() const {
  char* text = SDL_GetClipboardText();
  std::string copy = text;
  SDL_free(text);
  return copy;
}

void DesktopPhone::openLink(const std::string& address) {
  if (SDL_OpenURL(address.c_str()) != 0) logError(address + ": " + SDL_GetError());
}

DeviceTexts DesktopPhone::texts() const {
  DeviceTexts texts = LocalPhone::texts();
  const char* driver = SDL_GetCurrentVideoDriver();
  texts.graphics = driver ? driver : "none";
  int percent = -1;
  constexpr const char* states[] = {"Unknown", "Discharging", "NoBattery", "Charging", "Full"};
  texts.batteryState = states[SDL_GetPowerInfo(nullptr, &percent)];
  if (percent >= 0) texts.battery = static_cast<float>(percent) / 100;
  return texts;
}

}  // namespace mirewell
