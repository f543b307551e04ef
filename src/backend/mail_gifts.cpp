/*
 * Credits what a mail brings: stamina goes to its own recovery, other items are looked up by code
 * and earned into the purse.
 */
#include "backend/mail_gifts.h"

#include <algorithm>
#include <string_view>

#include "core/currency.h"
#include "economy/purse.h"
#include "economy/stamina.h"

namespace mirewell {
namespace {

constexpr struct {
  std::string_view item;
  Currency currency;
} currencies[] = {
    {"RC", Currency::RainbowCrystal},
    {"GD", Currency::Gold},
    {"SN", Currency::Stone},
    {"RH", Currency::Rokkahoju},
    {"PS", Currency::ProtectionStone},
    {"DS", Currency::DragonSand},
    {"OM", Currency::OblivionMushroom},
    {"BS", Currency::BlueSpriteStone},
};

}  // namespace

Task<> give(Mail mail) {
  // Stamina is no currency and has no row in the table, so it must leave before the lookup.
  if (mail.item == "ST") {
    Run_StaminaRecoveryWithGift(mail.amount);
    co_return;
  }
  const auto* const row = std::ranges::find(currencies, mail.item, [](const auto& entry) { return entry.item; });
  purse().earn(row->currency, reward(mail));
  co_await save<CurrencyExpData>();
}

}  // namespace mirewell
