// The mail that waits for the player: fetched at every start of the game, received one by one.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "backend/mail.h"
#include "economy/reward.h"
#include "engine/scene_singleton.h"

namespace mirewell {

struct WaitingMail {
  std::string name;  // the back end's name for it
  Mail mail;
  bool isRead = false;
  Moment expiry = 0;
};

// Lasts as long as the game, since a mail that was taken must be credited whatever screen is shown.
class InboxDirector : public SceneSingleton<InboxDirector> {
 public:
  const std::vector<WaitingMail>& mails() const { return mails_; }
  int changes() const { return changes_; }  // for screens that follow the list

  Task<> Get_Global_Mail();
  // The gift and the mail's name are saved together, and only then is the mail deleted: it is given once, whatever
  // fails. `given` hears of it at that moment, `gone` when another device has taken the mail.
  Task<> ExecuteReceiveMailGift(std::string name, std::function<void(const Reward&)> given = {},
                                std::function<void()> gone = {});

 private:
  std::vector<WaitingMail> mails_;
  int changes_ = 0;
};

}  // namespace mirewell
