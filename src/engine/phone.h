// What the game asks of the device it runs on.
#pragma once

#include <cstdint>
#include <string>

#include "engine/clock.h"

namespace mirewell {

constexpr const char* gameVersion = "1.0.0";

struct DeviceTexts {
  std::string graphics, model, system, version;
  int64_t memoryMegabytes = 0;
  float battery = -1;  // 0 to 1, negative when the device cannot tell
  std::string batteryState = "Unknown";
};

class Phone {
 public:
  virtual ~Phone() = default;

  // Small settings that outlive the save files.
  virtual std::string preference(const std::string& key) const = 0;
  virtual void setPreference(const std::string& key, const std::string& value) = 0;

  virtual int64_t freeBytes() const = 0;
  virtual void keepAwake(bool awake) = 0;
  virtual void copyToClipboard(const std::string& text) = 0;
  virtual std::string clipboard() const = 0;
  virtual void openLink(const std::string& address) = 0;
  // A notification with the same id takes the place of the earlier one.
  virtual void notify(int id, const std::string& title, const std::string& text, Moment when) = 0;
  virtual void cancelNotification(int id) = 0;
  virtual void showDueNotifications(Moment) {}  // a phone does it by itself; a desktop only while the game runs
  virtual void askForReview() = 0;
  virtual DeviceTexts texts() const = 0;
};

}  // namespace mirewell
