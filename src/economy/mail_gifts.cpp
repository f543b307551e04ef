/*
 * Turns a mail's item code and amount into a reward and a text, both using the same unit for each
 * item.
 */
#include "economy/mail_gifts.h"

#include <algorithm>

namespace mirewell {
namespace {

bool inTenThousands(const Mail& mail) { return mail.item == "GD" || mail.item == "SN"; }

}  // namespace

std::optional<Reward> giftOf(const Mail& mail) {
  const auto table = currencyTable();
  const auto row = std::ranges::find_if(table, [&](const CurrencyRow& entry) { return mail.item == entry.mailCode; });
  // Rows that cannot be mailed have an empty code, which an empty item would match.
  if (mail.item.empty() || row == table.end()) return std::nullopt;
  // Widened before multiplying: 300000 units of gold make 3000000000, too many for an int.
  return Reward{row->currency, int64_t{mail.amount} * (inTenThousands(mail) ? 10'000 : 1)};
}

std::string amountText(const Mail& mail) { return std::to_string(mail.amount) + (inTenThousands(mail) ? "万" : ""); }

}  // namespace mirewell
