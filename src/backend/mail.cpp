/*
 * Packs a mail into one text with fixed columns, takes such a text apart again, and words the time
 * left before a mail expires.
 */
#include "backend/mail.h"

#include <algorithm>
#include <charconv>

#include "engine/log.h"

namespace mirewell {
namespace {

constexpr size_t codeLength = 2, amountLength = 5;
constexpr int64_t dayInMinutes = 24 * 60;
constexpr int64_t longestCountdown = 99;  // days

}  // namespace

std::string writeMail(const Mail& mail) {
  std::string amount = std::to_string(mail.amount);
  // Blanks fill the five places: "RC", 12 and "Hi" become "RC12   Hi".
  amount.resize(std::max(amount.size(), amountLength), ' ');
  return mail.item + amount + mail.text;
}

std::optional<Mail> readMail(const std::string& metadata) {
  if (metadata.size() < codeLength + amountLength) return std::nullopt;
  Mail mail{.item = metadata.substr(0, codeLength), .text = metadata.substr(codeLength + amountLength)};
  const std::string amount = metadata.substr(codeLength, amountLength);
  // With all five places filled, find gives npos and min puts the end after the fifth digit.
  const char* const end = amount.data() + std::min(amount.find(' '), amount.size());
  const auto [read, failure] = std::from_chars(amount.data(), end, mail.amount);
  // from_chars accepts a minus sign, so the sign is checked here; five blanks fail as no number.
  const bool onlyDigits = failure == std::errc() && read == end && mail.amount >= 0;
  const bool blanksFollow = std::all_of(end, amount.data() + amount.size(), [](char letter) { return letter == ' '; });
  if (!onlyDigits || !blanksFollow) return std::nullopt;
  return mail;
}

std::string expiryText(Moment expiry, Moment now) {
  const int64_t minutes = std::max<int64_t>(0, expiry - now) / (60 * msPerSecond);
  const int64_t days = minutes / dayInMinutes;
  // 99 days and 23 hours still read as 99 days; 100 full days read as no expiry.
  if (days > longestCountdown) return "受取期限なし";
  if (days > 0) return fill("受取期限あと{0}日", {std::to_string(days)});
  return fill("受取期限あと{0}時間{1}分", {std::to_string(minutes / 60), std::to_string(minutes % 60)});
}

}  // namespace mirewell
