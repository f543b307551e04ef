// The device as far as it needs no window: preferences in a file, free space, and a record of what the game asked for.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/phone.h"

namespace mirewell {

class LocalPhone : public Phone {
 public:
  explicit LocalPhone(std::string folder);

  std::string preference(const std::string& key) const override;
  void setPreference(const std::string& key, const std::string& value) override;
  int64_t freeBytes() const override;
  void keepAwake(bool on) override { awake = on; }
  void copyToClipboard(const std::string& text) override { copied = text; }
  std::string clipboard() const override { return copied; }
  void openLink(const std::string& address) override { opened.push_back(address); }
  void notify(int id, const std::string& title, const std::string& text, Moment when) override;
  void cancelNotification(int id) override { notifications.erase(id); }
  void askForReview() override { ++reviewsAsked; }
  DeviceTexts texts() const override;

  struct Notification {
    std::string title, text;
    Moment when;
  };
  bool awake = false;
  std::string copied;
  std::vector<std::string> opened;
  std::map<int, Notification> notifications;
  int reviewsAsked = 0;
  int64_t freeBytesForTests = -1;  // takes the place of the disk's own figure

 private:
  std::string folder_;
  std::map<std::string, std::string> preferences_;
};

}  // namespace mirewell
