// The desktop as the game's phone.
#pragma once

#include "engine/local_phone.h"

namespace mirewell {

// Nothing here runs on a timer: reminders appear only when showDueNotifications() is called, so
// the caller must keep doing so with the current time.
class DesktopPhone final : public LocalPhone {
 public:
  using LocalPhone::LocalPhone;
  void keepAwake(bool on) override;
  void copyToClipboard(const std::string& text) override;
  std::string clipboard() const override;
  void openLink(const std::string& address) override;
  void showDueNotifications(Moment now) override;
  DeviceTexts texts() const override;
};

}  // namespace mirewell
