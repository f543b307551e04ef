/*
 * Answers the game's requests to its phone with SDL and the desktop's notifier. Reminders wait in
 * `notifications` until showDueNotifications() is called with a moment at or past theirs, which
 * sends each one off and forgets it.
 */
#include "display/desktop_phone.h"

#include <SDL.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "engine/log.h"

namespace mirewell {
namespace {

// Through the desktop's own notifier, which any free desktop answers to.
void announce(LocalPhone::Notification notification) {
  char program[] = "notify-send", app[] = "--app-name=Mirewell", noMoreOptions[] = "--";
  // The "--" ends the options, so a title that starts with a dash is still read as text.
  char* words[] = {program, app, noMoreOptions, notification.title.data(), notification.text.data(), nullptr};
  pid_t child = 0;
  if (posix_spawnp(&child, program, nullptr, nullptr, words, environ) != 0)
    return logInfo("Reminders need notify-send.");
  // Waiting in a thread of its own clears away the finished child without holding up the game.
  std::thread([child] { waitpid(child, nullptr, 0); }).detach();
}

}  // namespace

void DesktopPhone::showDueNotifications(Moment now) {
  std::erase_if(notifications, [&](const auto& entry) {
    if (entry.second.when <= now) announce(entry.second);
    return entry.second.when <= now;
  });
}

void DesktopPhone::keepAwake(bool on) { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

void DesktopPhone::copyToClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

std::string DesktopPhone::clipboard() const {
  char* text = SDL_GetClipboardText();
  std::string copy = text;
  // SDL hands over the text's memory, so it is freed once copied.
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
  // In the order of SDL_PowerState, whose value is the index. An unknown charge leaves percent at
  // -1, and `battery` then keeps its value from LocalPhone.
  constexpr const char* states[] = {"Unknown", "Discharging", "NoBattery", "Charging", "Full"};
  texts.batteryState = states[SDL_GetPowerInfo(nullptr, &percent)];
  if (percent >= 0) texts.battery = static_cast<float>(percent) / 100;
  return texts;
}

}  // namespace mirewell
