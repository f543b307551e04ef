// What a mail carries. The back end keeps it as one text: the item's code, five places for the amount, the words.
#pragma once

#include <optional>
#include <string>

#include "engine/clock.h"

namespace mirewell {

constexpr const char* mailNamespace = "Mail_Box";
// So far ahead that the player reads that the mail does not expire.
constexpr Moment mailThatStays = 3650 * 86'400 * msPerSecond;

struct Mail {
  std::string item;  // a code of the table of currencies: "RC" for rainbow crystals
  int amount = 0;    // gold and stones are counted in tens of thousands
  std::string text;
};

std::string writeMail(const Mail& mail);
// None for a text that names no amount.
std::optional<Mail> readMail(const std::string& metadata);

std::string expiryText(Moment expiry, Moment now);

}  // namespace mirewell
