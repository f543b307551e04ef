#include "backend/mail.h"

#include <algorithm>
#include <charconv>

#include "engine/log.h"

namespace mirewell {
namespace {

constexpr size_t codeLength = 2, amountLength = 5;
constexpr int64_t dayInMinutes = 24 * 60;
constexpr int64_t longestCountdown = 99;  // days

struct ItemRow {
  std::string_view code;
  const char* picture;
  bool inTenThousands = false;
};
constexpr ItemRow itemRows[] = {
    {"RC", "icon_rainbowCrystal"}, {"ST", "icon_stamina"},          {"GD", "icon_gold", true},
    {"SN", "icon_stone", true},    {"RH", "icon_rokkahoju"},        {"PS", "icon_protectionStone"},
    {"DS", "icon_dragonSand"},     {"OM", "icon_oblivionMushroom"}, {"BS", "icon_blueSpiritStone"},
};

const ItemRow* itemRow(std::string_view code) {
  const auto found = std::ranges::find(itemRows, code, &ItemRow::code);
  return found == std::end(itemRows) ? nullptr : found;
}

}  // namespace

std::string writeMail(const Mail& mail) {
  std::string amount = std::to_string(mail.amount);
  amount.resize(std::max(amount.size(), amountLength), ' ');
  return mail.item + amount + mail.text;
}

std::optional<Mail> readMail(const std::string& metadata) {
  if (metadata.size() < codeLength + amountLength) return std::nullopt;
  Mail mail{.item = metadata.substr(0, codeLength), .text = metadata.substr(codeLength + amountLength)};
  const std::string amount = metadata.substr(codeLength, amountLength);
  const char* const end = amount.data() + std::min(amount.find(' '), amount.size());
  const auto [read, failure] = std::from_chars(amount.data(), end, mail.amount);
  const bool onlyDigits = failure == std::errc() && read == end && mail.amount >= 0;
  const bool blanksFollow = std::all_of(end, amount.data() + amount.size(), [](char letter) { return letter == ' '; });
  if (!itemRow(mail.item) || !onlyDigits || !blanksFollow) return std::nullopt;
  return mail;
}

int64_t reward(const Mail& mail) { return int64_t{mail.amount} * (itemRow(mail.item)->inTenThousands ? 10'000 : 1); }

std::string mailPicture(const Mail& mail) { return itemRow(mail.item)->picture; }

std::string amountText(const Mail& mail) {
  return std::to_string(mail.amount) + (itemRow(mail.item)->inTenThousands ? "万" : "");
}

std::string expiryText(Moment expiry, Moment now) {
  const int64_t minutes = std::max<int64_t>(0, expiry - now) / (60 * msPerSecond);
  const int64_t days = minutes / dayInMinutes;
  if (days > longestCountdown) return "受取期限なし";
  if (days > 0) return fill("受取期限あと{0}日", {std::to_string(days)});
  return fill("受取期限あと{0}時間{1}分", {std::to_string(minutes / 60), std::to_string(minutes % 60)});
}

}  // namespace mirewell
