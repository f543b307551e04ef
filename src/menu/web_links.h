// The menu's links. Their addresses are settings in data/menu/links/; one without a web address leads nowhere and pays
// nothing.
#pragma once

#include <optional>
#include <string>

#include "economy/reward.h"
#include "engine/phone.h"
#include "records/menu_data.h"

namespace mirewell {

struct WebLink {
  std::string key, title, note = {}, picture = {};
  std::string address = {};
  std::string field = {};  // of a form: the parameter that is filled in for the player

  bool leadsSomewhere() const;  // only http and https do
};
void fields(Fields& f, WebLink& link);

constexpr Reward linkBonus{Currency::RainbowCrystal, 50};
bool linkBonusWaits(const WebLink& link, const MenuData& menu);

// Opens it, with `filledIn` in its field, and pays its bonus the first time.
void followLink(const WebLink& link, MenuData& menu, Phone& phone, const std::string& filledIn = {});

// What support needs to know to find a player's game. Never the password.
std::string supportNote(const WebLink& form, const std::optional<std::string>& signedInAs, const Phone& phone);

}  // namespace mirewell
